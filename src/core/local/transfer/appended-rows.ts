import { concat, concatMap, defer, forkJoin, map, of, tap, toArray, type Observable } from 'rxjs';
import { throwIfRefused } from '@app/api/refusal';
import { hashStr } from '../../values/hash-str';
import { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';
import type { Task } from '../task-queue';

/** That the server has taken a row, as it was then. */
interface Receipt {
  id: string;
  digest: string;
}

/** The rows that the server lacks, and how to write down that it has taken some. */
interface Unsent<Row> {
  rows: Row[];
  accept(rows: Row[]): Observable<unknown>;
}

/**
 * The upload of a table whose rows the server appends, so that a row sent twice is there twice. What it has taken is
 * written down at once, in a table beside the rows. A row that is changed afterwards is a new one.
 */
export class AppendedRows<Row extends { id: RecordId }> {
  private readonly receipts: LocalTable<Receipt>;

  constructor(
    private readonly table: LocalTable<Row>,
    private readonly prepared?: Observable<Row[]>,
  ) {
    this.receipts = new LocalTable(`receipts-${table.table}`);
  }

  upload(send: (rows: Row[]) => Observable<unknown>, isOneByOne: boolean): Task {
    const requests = (rows: Row[]) => (isOneByOne || !rows.length ? rows.map((row) => [row]) : [rows]);
    const hand = (rows: Row[], accept: Unsent<Row>['accept']) =>
      confirmed(() => send(rows)).pipe(concatMap(() => accept(rows)));
    return {
      observe: this.unsent().pipe(
        concatMap(({ rows, accept }) => concat(...requests(rows).map((some) => hand(some, accept)))),
      ),
    };
  }

  unsent(): Observable<Unsent<Row>> {
    return forkJoin([this.table.findAll(), this.isTaken()]).pipe(
      concatMap(([stored, isTaken]) => {
        const open = new Map(stored.filter((row) => !isTaken(row)).map((row) => [idText(row.id), receiptOf(row)]));
        const accept = (rows: Row[]) => this.receipts.append(rows.map(({ id }) => open.get(idText(id))!));
        return (this.prepared ?? of(stored)).pipe(
          map((rows) => ({ rows: rows.filter(({ id }) => open.has(idText(id))), accept })),
        );
      }),
    );
  }

  /** Whether the server has taken the row as it is now. */
  has(id: RecordId): Observable<boolean> {
    return forkJoin([this.table.get(id), this.isTaken()]).pipe(map(([row, isTaken]) => !!row && isTaken(row)));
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

  private isTaken(): Observable<(row: Row) => boolean> {
    return this.receipts.findAll().pipe(
      map((receipts) => new Set(receipts.map(({ digest }) => digest))),
      map((digests) => (row) => digests.has(receiptOf(row).digest)),
    );
  }
}

/** Sends the unsent rows of two appending tables in one request, also when there are none. */
export function appendJointly<One extends { id: RecordId }, Other extends { id: RecordId }>(
  one: LocalTable<One>,
  other: LocalTable<Other>,
  send: (ones: One[], others: Other[]) => Observable<unknown>,
): Task {
  const observe = forkJoin([new AppendedRows(one).unsent(), new AppendedRows(other).unsent()]).pipe(
    concatMap(([ones, others]) =>
      confirmed(() => send(ones.rows, others.rows)).pipe(
        concatMap(() => forkJoin([ones.accept(ones.rows), others.accept(others.rows)])),
      ),
    ),
  );
  return { observe };
}

function confirmed(request: () => Observable<unknown>): Observable<unknown> {
  return defer(request).pipe(tap(throwIfRefused), toArray());
}

function receiptOf(row: { id: RecordId }): Receipt {
  return { id: idText(row.id), digest: hashStr(JSON.stringify(row)) };
}
