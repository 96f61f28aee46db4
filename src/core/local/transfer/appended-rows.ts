import {
  catchError,
  concat,
  concatMap,
  defer,
  forkJoin,
  map,
  of,
  tap,
  throwError,
  toArray,
  type Observable,
} from 'rxjs';
import { isUnanswered, throwIfRefused } from '@app/api/refusal';
import { isOtherUser } from '../../user/same-user';
import { hashStr } from '../../values/hash-str';
import { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';
import type { Task } from '../task-queue';

/** That the server has taken a row, as it was then. */
interface Receipt {
  id: string;
  digest: string;
  /** The row went off, and no answer has come: the server may have it or not. */
  isOpen?: boolean;
}

/** The rows that the server lacks, and how to write down that some go off and that it has taken them. */
interface Unsent<Row> {
  rows: Row[];
  /** Those of which it is not known. */
  doubtful: Row[];
  announce(rows: Row[]): Observable<unknown>;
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

  /** With `hasArrived`, which asks the server for a row, none of which the answer was lost goes twice. */
  upload(
    send: (rows: Row[]) => Observable<unknown>,
    isOneByOne: boolean,
    hasArrived?: (row: Row) => Observable<boolean>,
  ): Task {
    const requests = (rows: Row[]) => (isOneByOne || !rows.length ? rows.map((row) => [row]) : [rows]);
    const hand = (rows: Row[], { announce, accept }: Unsent<Row>) =>
      (hasArrived ? announce(rows) : of(null)).pipe(
        concatMap(() => confirmed(() => send(rows))),
        concatMap(() => accept(rows)),
      );
    const doubtsSettled: Observable<unknown> = hasArrived
      ? this.unsent().pipe(
          concatMap(({ doubtful, accept }) =>
            arrivedOf(doubtful, hasArrived).pipe(concatMap((rows) => (rows.length ? accept(rows) : of(null)))),
          ),
        )
      : of(null);
    return {
      observe: doubtsSettled.pipe(
        concatMap(() => this.unsent()),
        concatMap((unsent) => concat(...requests(unsent.rows).map((some) => hand(some, unsent)))),
      ),
    };
  }

  unsent(): Observable<Unsent<Row>> {
    return forkJoin([this.table.findAll(), this.isNoted(), this.isNoted(true)]).pipe(
      concatMap(([stored, isTaken, isOpen]) => {
        const lacking = stored.filter((row) => !isTaken(row));
        const receipts = new Map(lacking.map((row) => [idText(row.id), receiptOf(row)]));
        const note = (rows: Row[], isOpen?: boolean) =>
          this.receipts.append(rows.map(({ id }) => ({ ...receipts.get(idText(id))!, isOpen })));
        return (this.prepared ?? of(stored)).pipe(
          map((rows) => ({
            rows: rows.filter(({ id }) => receipts.has(idText(id))),
            doubtful: lacking.filter(isOpen),
            announce: (rows: Row[]) => note(rows, true),
            accept: (rows: Row[]) => note(rows),
          })),
        );
      }),
    );
  }

  /** Whether the server has taken the row as it is now. */
  has(id: RecordId): Observable<boolean> {
    return forkJoin([this.table.get(id), this.isNoted()]).pipe(map(([row, isTaken]) => !!row && isTaken(row)));
  }

  /** Removes the rows that the server has, except those that the test keeps. */
  removeSent(keeps: (row: Row) => unknown): Observable<unknown> {
    return this.isNoted().pipe(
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

  /** Tells the rows that the server has taken, or those that went off without an answer. */
  private isNoted(isOpen = false): Observable<(row: Row) => boolean> {
    return this.receipts
      .findAll((receipt) => !!receipt.isOpen === isOpen)
      .pipe(
        map((receipts) => new Set(receipts.map(({ digest }) => digest))),
        map((digests) => (row) => digests.has(receiptOf(row).digest)),
      );
  }
}

/**
 * Sends the unsent rows of two appending tables in one request, also when there are none. With `hasArrived`, which asks
 * the server for a row of the second table, nothing of which the answer was lost goes twice.
 */
export function appendJointly<One extends { id: RecordId }, Other extends { id: RecordId }>(
  one: LocalTable<One>,
  other: LocalTable<Other>,
  send: (ones: One[], others: Other[]) => Observable<unknown>,
  hasArrived?: (row: Other) => Observable<boolean>,
): Task {
  const unsent = () => forkJoin([new AppendedRows(one).unsent(), new AppendedRows(other).unsent()]);
  const doubtsSettled: Observable<unknown> = hasArrived
    ? unsent().pipe(concatMap(([ones, others]) => acceptArrived(ones, others, hasArrived)))
    : of(null);
  const observe = doubtsSettled.pipe(
    concatMap(() => unsent()),
    concatMap(([ones, others]) => {
      const announced: Observable<unknown> = hasArrived
        ? forkJoin([ones.announce(ones.rows), others.announce(others.rows)])
        : of(null);
      return announced.pipe(
        concatMap(() => confirmed(() => send(ones.rows, others.rows))),
        concatMap(() => forkJoin([ones.accept(ones.rows), others.accept(others.rows)])),
      );
    }),
  );
  return { observe };
}

/** The rows of the first table go ahead in the request: they have arrived when any of the second has. */
function acceptArrived<One, Other>(
  ones: Unsent<One>,
  others: Unsent<Other>,
  hasArrived: (row: Other) => Observable<boolean>,
): Observable<unknown> {
  return arrivedOf(others.doubtful, hasArrived).pipe(
    concatMap((rows) => (rows.length ? forkJoin([ones.accept(ones.doubtful), others.accept(rows)]) : of(null))),
  );
}

function arrivedOf<Row>(doubtful: Row[], hasArrived: (row: Row) => Observable<boolean>): Observable<Row[]> {
  const asked = (row: Row) =>
    hasArrived(row).pipe(
      // Who can't be asked now is asked again later. A server that refuses to tell must not keep the row here for ever.
      catchError((failure) => (isUnanswered(failure) || isOtherUser(failure) ? throwError(() => failure) : of(false))),
      map((isThere) => (isThere ? [row] : [])),
    );
  return concat(...doubtful.map(asked)).pipe(
    toArray(),
    map((rows) => rows.flat()),
  );
}

function confirmed(request: () => Observable<unknown>): Observable<unknown> {
  return defer(request).pipe(tap(throwIfRefused), toArray());
}

function receiptOf(row: { id: RecordId }): Receipt {
  return { id: idText(row.id), digest: hashStr(JSON.stringify(row)) };
}
