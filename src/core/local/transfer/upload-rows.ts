import { concatMap, map, of, tap, toArray, type Observable } from 'rxjs';
import { throwIfRefused } from '@app/api/refusal';
import type { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';
import type { Task } from '../task-queue';

type Recorded = { id: RecordId | null };

/** For each table what the server has confirmed of it: every row as it was then, in JSON. */
const confirmed = new Map<string, Map<string, string>>();

/**
 * Sends a table's rows; `prepared` yields them where they are picked or completed first. The task yields what was sent.
 * The rows stay on the phone until `removeSent`.
 */
export function uploadRows<Row extends Recorded>(
  table: LocalTable<Row>,
  send: (rows: Row[]) => Observable<unknown>,
  prepared?: Observable<Row[]>,
): Task<Row[]> {
  const confirm = (stored: Row[], rows: Row[]) => {
    const sent = new Set(rows.map(({ id }) => idText(id)));
    const known = stored.filter(({ id }) => sent.has(idText(id)));
    confirmed.set(table.table, new Map(known.map((row) => [idText(row.id), JSON.stringify(row)])));
    return rows;
  };
  return {
    observe: table.findAll().pipe(
      concatMap((stored) =>
        (prepared ?? of(stored)).pipe(
          concatMap((rows) =>
            send(rows).pipe(
              tap(throwIfRefused),
              toArray(),
              map(() => confirm(stored, rows)),
            ),
          ),
        ),
      ),
    ),
  };
}

/** Whether the server has confirmed the row, and nobody has changed it since. */
export function isConfirmed<Row extends Recorded>({ table }: LocalTable<Row>, row: Row): boolean {
  return confirmed.get(table)?.get(idText(row.id)) === JSON.stringify(row);
}

/** Removes the confirmed rows, except those that the test keeps. */
export function removeSent<Row extends Recorded>(
  table: LocalTable<Row>,
  keeps?: (row: Row) => unknown,
): Observable<Row[]> {
  return table
    .removeAll((row) => isConfirmed(table, row) && !keeps?.(row))
    .pipe(tap(() => confirmed.delete(table.table)));
}
