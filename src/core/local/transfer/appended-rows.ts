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
import type { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';
import type { Task } from '../task-queue';
import { Receipts } from './receipts';
import { isRefusal, type UploadOutcome } from './upload-outcome';
import type { WhyHeld } from './upload-rows';

/** The rows that the server lacks, and how to write down that some go off and what has become of them. */
interface Unsent<Row> {
  /** Those on the phone, and whether the server has any of them. */
  ids: string[];
  hasTaken: boolean;
  rows: Row[];
  /** Those of which it is not known. */
  doubtful: Row[];
  announce(rows: Row[]): Observable<unknown>;
  accept(rows: Row[]): Observable<unknown>;
  withdraw(rows: Row[]): Observable<unknown>;
}

/**
 * The upload of a table whose rows the server appends, so that a row sent twice is there twice. What goes off and what has
 * arrived is written down at once: without room for that nothing goes.
 */
export class AppendedRows<Row extends { id: RecordId }> {
  private readonly receipts: Receipts<Row>;

  constructor(
    private readonly table: LocalTable<Row>,
    private readonly prepared?: Observable<Row[]>,
  ) {
    this.receipts = new Receipts(table);
  }

  /** With `hasArrived`, which asks the server for a row, none of which the answer was lost goes twice. */
  upload(
    send: (rows: Row[]) => Observable<unknown>,
    outcome: UploadOutcome,
    isOneByOne: boolean,
    hasArrived?: (row: Row) => Observable<boolean>,
    whyHeld: WhyHeld<Row> = () => undefined,
  ): Task {
    const doubtsSettled: Observable<unknown> = hasArrived
      ? this.unsent().pipe(
          concatMap(({ doubtful, accept }) =>
            arrivedOf(doubtful, hasArrived).pipe(concatMap((rows) => (rows.length ? accept(rows) : of(null)))),
          ),
        )
      : of(null);
    const deliver = (unsent: Unsent<Row>) => {
      outcome.look(unsent.ids, unsent.hasTaken);
      const rows = unsent.rows.filter((row) => !outcome.hold(row.id, whyHeld(row)));
      if (unsent.rows.length && !rows.length) return of(null);
      const hand = (ids: string[]) => {
        const own = rows.filter(({ id }) => ids.includes(idText(id)));
        return handed([[unsent, own]], () => send(own));
      };
      const ids = rows.map(({ id }) => idText(id));
      return isOneByOne ? concat(...ids.map((id) => outcome.deliver([id], hand))) : outcome.deliver(ids, hand);
    };
    return {
      observe: doubtsSettled.pipe(
        concatMap(() => this.unsent()),
        concatMap(deliver),
      ),
    };
  }

  unsent(): Observable<Unsent<Row>> {
    const { receipts } = this;
    return forkJoin([this.table.findAll(), receipts.noted(), receipts.noted(true)]).pipe(
      concatMap(([stored, isTaken, isOpen]) => {
        const lacking = new Map(stored.filter((row) => !isTaken(row)).map((row) => [idText(row.id), row]));
        const storedOf = (rows: Row[]) => rows.map(({ id }) => lacking.get(idText(id))!);
        return (this.prepared ?? of(stored)).pipe(
          map((rows) => ({
            ids: stored.map(({ id }) => idText(id)),
            hasTaken: lacking.size < stored.length,
            rows: rows.filter(({ id }) => lacking.has(idText(id))),
            doubtful: [...lacking.values()].filter(isOpen),
            announce: (rows: Row[]) => receipts.announce(storedOf(rows)),
            accept: (rows: Row[]) => receipts.accept(storedOf(rows)),
            withdraw: (rows: Row[]) => receipts.withdraw(rows),
          })),
        );
      }),
    );
  }

  /** Whether the server has taken the row as it is now. */
  has(id: RecordId): Observable<boolean> {
    return forkJoin([this.table.get(id), this.receipts.noted()]).pipe(map(([row, isTaken]) => !!row && isTaken(row)));
  }
}

/**
 * Sends the unsent rows of two appending tables in one request, also when there are none. With `hasArrived`, which asks
 * the server for a row of the second table, nothing of which the answer was lost goes twice. With `outcome` a refused
 * request is taken apart: what has the same id in both tables stays together.
 */
export function appendJointly<One extends { id: RecordId }, Other extends { id: RecordId }>(
  one: LocalTable<One>,
  other: LocalTable<Other>,
  send: (ones: One[], others: Other[]) => Observable<unknown>,
  { hasArrived, outcome }: { hasArrived?: (row: Other) => Observable<boolean>; outcome?: UploadOutcome } = {},
): Task {
  const unsent = () => forkJoin([new AppendedRows(one).unsent(), new AppendedRows(other).unsent()]);
  const doubtsSettled: Observable<unknown> = hasArrived
    ? unsent().pipe(concatMap(([ones, others]) => acceptArrived(ones, others, hasArrived)))
    : of(null);
  const deliver = ([ones, others]: [Unsent<One>, Unsent<Other>]) => {
    const hand = (ids?: string[]) => {
      const isChosen = ({ id }: { id: RecordId }) => !ids || ids.includes(idText(id));
      const [first, second] = [ones.rows.filter(isChosen), others.rows.filter(isChosen)];
      return handed(
        [
          [ones, first],
          [others, second],
        ],
        () => send(first, second),
      );
    };
    if (!outcome) return hand();
    outcome.look([...ones.ids, ...others.ids], ones.hasTaken || others.hasTaken);
    return outcome.deliver([...new Set([...ones.rows, ...others.rows].map(({ id }) => idText(id)))], hand);
  };
  return {
    observe: doubtsSettled.pipe(
      concatMap(() => unsent()),
      concatMap(deliver),
    ),
  };
}

/** A refused row is no longer in doubt, or the next upload could take it for arrived. */
function handed(parts: [unsent: Unsent<any>, rows: unknown[]][], request: () => Observable<unknown>) {
  const each = (step: 'announce' | 'accept' | 'withdraw') =>
    forkJoin(parts.map(([unsent, rows]) => (rows.length ? unsent[step](rows) : of(null))));
  return each('announce').pipe(
    concatMap(() => defer(request).pipe(tap(throwIfRefused), toArray())),
    catchError((failure) => {
      const failed = throwError(() => failure);
      return isRefusal(failure) ? each('withdraw').pipe(concatMap(() => failed)) : failed;
    }),
    concatMap(() => each('accept')),
  );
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

export function arrivedOf<Row>(doubtful: Row[], hasArrived: (row: Row) => Observable<boolean>): Observable<Row[]> {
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
