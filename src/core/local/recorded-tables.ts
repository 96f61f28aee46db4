import { firstValueFrom } from 'rxjs';
import type { MatterRecord, TargetValueRecord } from '@app/api/v2/checks/batch.model';
import { Velmor } from '../velmor';
import { isAnyFormKept } from './kept-forms';
import { isSent, LocalFiles } from './local-files';
import { LocalTable } from './local-table';
import { isFilled } from './modules/measured-matter';
import { idText, type RecordId } from './storage/record-id';
import { Tables } from './storage/tables';

interface Entry {
  /** The table key. */
  id: string;
  isFiles: boolean;
}

const INDEX = 'recorded_tables';
const fresh: Entry[] = [];

/**
 * Writes down that a table holds what users record. Every business module does so for its own, so the question before
 * a wipe knows of them all, whoever lists their packages.
 */
export function noteRecordedTable(table: LocalTable<any>): void {
  if (fresh.push({ id: table.table, isFiles: table instanceof LocalFiles }) > 1) return;
  queueMicrotask(() => new LocalTable<Entry>(INDEX).append(fresh.splice(0)).subscribe({ error: Velmor.error() }));
}

/** Whether there is a record whose text and id pass the test. */
export async function isRecorded(test: (text: string, id: string) => boolean): Promise<boolean> {
  const isMeant = (row: { id: RecordId }) => test(JSON.stringify(row), idText(row.id));
  for (const { id, isFiles } of await firstValueFrom(new LocalTable<Entry>(INDEX).findAll()))
    if (!isFiles && (await firstValueFrom(new LocalTable(id).find(isMeant)))) return true;
  return false;
}

/** Whether any of them holds something that its server lacks. A form that was cut off does, a damaged table may. */
export async function isAnythingRecorded(): Promise<boolean> {
  const tables = await firstValueFrom(new LocalTable<Entry>(INDEX).findAll());
  const chosen = new Set<string>();
  for (const { id, isFiles } of tables)
    for (const check of isFiles ? [] : await firstValueFrom(new LocalTable<MatterRecord>(id).findAll(isOnlyChosen)))
      chosen.add(check.id).add(check.batchId);
  for (const { id, isFiles } of tables) {
    const isLacking = (row: any) =>
      isFiles ? !isSent(row) : !chosen.has(row.id) || (row.libraries && !isOnlyChosen(row));
    if (await firstValueFrom(new LocalTable(id).find(isLacking))) return true;
  }
  return (await isAnyFormKept()) || (await Tables.app.damaged()).length > 0;
}

/** A work area stores its choice before anything is recorded. If the app ends then, the check says nothing. */
function isOnlyChosen({ libraries, remark, description }: Partial<MatterRecord>): boolean {
  const isEmpty = ({ values, result, resultDescribe }: TargetValueRecord) =>
    !values?.length && !result && !resultDescribe;
  return (
    !remark &&
    !description &&
    !!libraries?.length &&
    libraries.every(
      ({ targets, libraryExtends, avgDescribe }) =>
        targets?.length && targets.every(isEmpty) && !libraryExtends?.some(isFilled) && (avgDescribe ?? '') === '',
    )
  );
}
