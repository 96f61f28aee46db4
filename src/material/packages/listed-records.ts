import dayjs from 'dayjs';
import { MaterialResult, type MaterialAcceptanceRecord } from '@app/api/v2/materials/material.model';
import { copyRecord } from '@app/core/local/storage/copy-record';
import { groupsByKey } from '@app/core/values/grouped-by';
import { DAY } from '@app/widgets/dates/date-range';
import type { RoleFields } from '../store/material-config';
import { getStatus, UNFINISHED } from '../store/result-rules';

/** A record as the list has it. When it is opened and saved, it keeps these fields. */
export interface ListedRecord extends MaterialAcceptanceRecord {
  /** Its materials. */
  name: string;
  localType: 'up' | 'dow' | 'staging';
  /** The result with which it was downloaded, 0 for none. A record that was entered here has none. */
  localStatus?: number;
}

export interface DayGroup {
  day: string;
  batchs: ListedRecord[];
}

/** What the phone holds of a region. */
export type RecordTables = Record<ListedRecord['localType'], MaterialAcceptanceRecord[]>;

interface StatusLabel {
  text: string;
  look: 'waiting' | 'review' | 'fail';
  note?: string;
}

const localLabels: Partial<Record<ListedRecord['localType'], StatusLabel>> = {
  up: { text: '未上传', look: 'waiting' },
  staging: { text: '暂存', look: 'waiting' },
};

const resultLabels: Record<number, StatusLabel | undefined> = {
  [MaterialResult.TestPending]: { text: '待送检', look: 'review', note: '待上传取样照片' },
  [MaterialResult.Testing]: { text: '送检中', look: 'review' },
  [MaterialResult.Fail]: { text: '不合格待处理', look: 'fail' },
};

const toConfirm: StatusLabel = { text: '待确认', look: 'review' };

export const statusLabel = ({ localType, localStatus = 0 }: ListedRecord): StatusLabel =>
  localLabels[localType] ?? resultLabels[localStatus] ?? toConfirm;

/** Whether it opens for its entry; else for a review. */
export const isEntered = ({ localType, localStatus }: ListedRecord) => localType !== 'dow' && localStatus === undefined;

/** The records by the day of their acceptance, the newest first. One that two tables hold is listed as the phone has it. */
export function dayGroups(tables: RecordTables, acceptor: RoleFields): DayGroup[] {
  const records = new Map<string, ListedRecord>();
  for (const localType of ['dow', 'staging', 'up'] as const)
    for (const record of tables[localType]) {
      const rows = record.materialAcceptance ?? [];
      const name = [...new Set(rows.map(({ materialName }) => materialName))].join(',');
      const listed = { ...record, materialAcceptance: rows, name, localType };
      records.set(record.id, localType === 'dow' ? asDownloaded(listed, acceptor) : listed);
    }

  const dated = [...records.values()].map((record) => {
    const time = dayjs(record[acceptor.date] || record.approachDate || null);
    return { record, time: +time || 0, day: time.isValid() ? time.format(DAY) : '日期未知' };
  });
  const days = groupsByKey(
    dated.sort((one, other) => other.time - one.time),
    ({ day }) => day,
  );
  return [...days].map(([day, rows]) => ({ day, batchs: rows.map(({ record }) => record) }));
}

/** The marks of an earlier download come back from the server with the record, and no longer hold. */
function asDownloaded(record: ListedRecord, acceptor: RoleFields): ListedRecord {
  const rows = copyRecord(record.materialAcceptance);
  for (const row of rows)
    for (const line of (row.approachDetails ??= [])) {
      const result = Number(line[acceptor.status]);
      line.isHandleStatus = result & UNFINISHED ? result : undefined;
    }
  return { ...record, materialAcceptance: rows, localStatus: getStatus(rows, 'status') ?? 0 };
}
