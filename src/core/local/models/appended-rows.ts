import { concat, concatMap, defer, forkJoin, map, of, tap, toArray, type Observable } from 'rxjs';
import { throwIfRefused } from '@app/api/refusal';
import { hashStr } from '../../hash-str';
import { LocalTable } from '../local-table';
import { idText, type RecordId } from '../record-id';
import type { Task } from '../task-queue';

/** That the server has taken a row, as it was then. */
interface Receipt {
  id: string;
  digest: string;
}

/**
 * The upload of a table whose rows the server appends, so that a row sent twice is there twice. What it has taken is
 * written down at once, in a table beside the rows. A row that is changed afterwards is a new one.
 */
export class AppendedRows<Row extends { id: RecordId }> {
  private readonly receipts: LocalTable<Receipt>;

  constructor(
    private readonly table: LocalTable<Row>,
    private readonly send: (rows: Row[]) => Observable<unknown>,
    private readonly isOneByOne: boolean,
    private readonly prepared?: Observable<Row[]>,
  ) {
    this.receipts = new LocalTable(`receipts-${table.table}`);
  }

  upload(): Task {
    const observe = forkJoin([this.table.findAll(), this.isTaken()]).pipe(
      concatMap(([stored, isTaken]) => {
        const open = new Map(stored.filter((row) => !isTaken(row)).map((row) => [idText(row.id), receiptOf(row)]));
        return (this.prepared ?? of(stored)).pipe(
          map((rows) => rows.filter(({ id }) => open.has(idText(id)))),
          concatMap((rows) => concat(...this.requests(rows).map((some) => this.hand(some, open)))),
        );
      }),
    );
    return { observe };
  }

  /** Removes the rows that the server has, except those that the test keeps. */
  removeSent(keeps: (row: Row) => unknown): Observable<unknown> {
    return this.isTaken().pipe(
      concatMap((isTaken) => this.table.removeAll((row) => isTaken(row) && !keeps(row))),
      concatMap(() => this.forgetGone()),
    );
  }

  /** A receipt goes after its row, never before. */
  forgetGone(): Observable<unknown> {
    return this.table.findAll().pipe(
      map((rows) => new Set(rows.map(({ id }) => idText(id)))),
      concatMap((left) => this.receipts.removeAll(({ id }) => !left.has(id))),
    );
  }

  private requests(rows: Row[]): Row[][] {
    return this.isOneByOne || !rows.length ? rows.map((row) => [row]) : [rows];
  }

  private hand(rows: Row[], receipts: Map<string, Receipt>): Observable<unknown> {
    return defer(() => this.send(rows)).pipe(
      tap(throwIfRefused),
      toArray(),
      concatMap(() => this.receipts.append(rows.map(({ id }) => receipts.get(idText(id))!))),
    );
  }

  private isTaken(): Observable<(row: Row) => boolean> {
    return this.receipts.findAll().pipe(
      map((receipts) => new Set(receipts.map(({ digest }) => digest))),
      map((digests) => (row) => digests.has(receiptOf(row).digest)),
    );
  }
}

function receiptOf(row: { id: RecordId }): Receipt {
  return { id: idText(row.id), digest: hashStr(JSON.stringify(row)) };
}
