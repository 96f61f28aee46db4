import { concatMap, forkJoin, map, of, type Observable } from 'rxjs';
import type { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';
import type { Task } from '../task-queue';
import { AppendedRows } from './appended-rows';
import { Receipts } from './receipts';
import type { UploadOutcome } from './upload-outcome';
import { removeSent, uploadRows } from './upload-rows';

export interface Recording<Row> {
  /**
   * Yields the rows to send, with their ids, where not all go as they are. What it leaves out is not ready: it stays
   * with its photos. It is read whenever somebody asks what waits, so it only reads the phone's tables.
   */
  prepared?: Observable<Row[]>;
  /** The server appends what it gets instead of replacing it by its id: no row that it has taken is sent again. */
  appends?: 'as a list' | 'one by one';
  /** Asks an appending server for a row whose answer was lost. Without it such a row may be there twice. */
  hasArrived?: (row: Row) => Observable<boolean>;
  /** The groups of a row's photos, or what they contain, where that is not its id. */
  groups?: (row: Row) => (string | undefined)[];
  /** The id of another record, without which the server can't take the row. */
  partOf?: (row: Row) => string | undefined;
}

/** A table of what is recorded on the phone, and its way to the server. */
export class RecordedRows<Row extends { id: RecordId }> {
  constructor(
    readonly table: LocalTable<Row>,
    /** None where the rows travel with those of another table. */
    private readonly send: ((rows: Row[]) => Observable<unknown>) | undefined,
    private readonly how: Recording<Row>,
  ) {}

  /** A row waits when a photo of it, which its keys tell, or what it is part of was refused. */
  uploads(outcome: UploadOutcome, whyFileRefused: (keys: string[]) => string | undefined): Task[] {
    const { table, send } = this;
    const { prepared, appends, hasArrived, partOf } = this.how;
    if (!send) return [];
    const reason = (row: Row) => outcome.of(partOf?.(row)) ?? whyFileRefused(this.keysOf(row));
    return appends
      ? [new AppendedRows(table, prepared).upload(send, outcome, appends === 'one by one', hasArrived, reason)]
      : [uploadRows(table, send, outcome, { prepared, reasons: of(reason) })];
  }

  /** What tells the photos of a row. */
  keysOf(row: Row): string[] {
    return (this.how.groups?.(row) ?? [idText(row.id)]).flatMap((key) => key || []);
  }

  rows(): Observable<Readiness<Row>> {
    return readiness(this.table, this.how.prepared);
  }

  removeSent(keeps: (row: Row) => unknown): Observable<unknown> {
    return removeSent(this.table, keeps);
  }

  removeAll(): Observable<unknown> {
    return this.table.removeAll().pipe(concatMap(() => new Receipts(this.table).forgetGone()));
  }
}

export interface Readiness<Row> {
  /** What an upload takes. */
  ready: Row[];
  held: Row[];
}

export function readiness<Row extends { id: RecordId }>(
  table: LocalTable<Row>,
  prepared?: Observable<Row[]>,
): Observable<Readiness<Row>> {
  if (!prepared) return table.findAll().pipe(map((ready) => ({ ready, held: [] })));
  return forkJoin([table.findAll(), prepared]).pipe(
    map(([stored, rows]) => {
      const ids = new Set(rows.map(({ id }) => idText(id)));
      const isReady = ({ id }: Row) => ids.has(idText(id));
      return { ready: stored.filter(isReady), held: stored.filter((row) => !isReady(row)) };
    }),
  );
}
