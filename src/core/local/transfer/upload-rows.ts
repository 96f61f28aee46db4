import { concat, concatMap, forkJoin, map, of, tap, toArray, type Observable } from 'rxjs';
import { throwIfRefused } from '@app/api/refusal';
import type { LocalTable } from '../local-table';
import { idText, type RecordId } from '../storage/record-id';
import type { Task } from '../task-queue';
import { Receipts } from './receipts';
import type { UploadOutcome } from './upload-outcome';

type Recorded = { id: RecordId | null };

/** Tells why a row must wait for something else that was refused. */
export type WhyHeld<Row> = (row: Row) => string | undefined;

export interface Sending<Row> {
  /** Yields the rows where they are picked or completed first. */
  prepared?: Observable<Row[]>;
  reasons?: Observable<WhyHeld<Row>>;
  /** What the server replaces by itself, where that is not a row. */
  pieceOf?: (row: Row) => string;
}

/**
 * Sends the rows of a table that the server lacks; it replaces them by their ids. The task yields what it has taken. The
 * rows stay on the phone until `removeSent`.
 */
export function uploadRows<Row extends Recorded>(
  table: LocalTable<Row>,
  send: (rows: Row[]) => Observable<unknown>,
  outcome: UploadOutcome,
  { prepared, reasons = of(() => undefined), pieceOf = ({ id }) => idText(id) }: Sending<Row> = {},
): Task<Row[]> {
  const receipts = new Receipts(table);
  const deliver = (stored: Row[], rows: Row[], isTaken: (row: Row) => boolean, whyHeld: WhyHeld<Row>) => {
    const taken = new Set(stored.filter(isTaken).map(({ id }) => idText(id)));
    outcome.look(
      stored.map(({ id }) => idText(id)),
      taken.size > 0,
    );
    const waiting = rows.filter((row) => taken.has(idText(row.id)) || !outcome.hold(row.id, whyHeld(row)));
    // A piece goes by the id of one of its rows.
    const ids = new Map(waiting.map((row) => [pieceOf(row), idText(row.id)]));
    const idOfPiece = (row: Row) => ids.get(pieceOf(row))!;
    const open = waiting.filter(({ id }) => !taken.has(idText(id)) && !outcome.isLeftOut(id ?? ''));
    const pieces = [...new Set(open.map(idOfPiece))];
    if (rows.length && !pieces.length) return of([]);
    const storedOf = (some: Row[]) => {
      const ids = new Set(some.map(({ id }) => idText(id)));
      return stored.filter(({ id }) => ids.has(idText(id)));
    };
    const sent: Row[] = [];
    const hand = (some: string[]) => {
      const chosen = new Set(some);
      const own = waiting.filter((row) => chosen.has(idOfPiece(row)));
      return send(own).pipe(
        tap(throwIfRefused),
        toArray(),
        tap(() => sent.push(...own)),
        concatMap(() => receipts.accept(storedOf(own), own)),
      );
    };
    // Written once for all, not for each request. What the server has not taken in the end, it has refused.
    return receipts.announce(storedOf(open), false, open).pipe(
      concatMap(() => concat(outcome.deliver(pieces, hand), receipts.withdraw(open))),
      map(() => sent),
    );
  };
  return {
    observe: forkJoin([table.findAll(), receipts.noted(), reasons]).pipe(
      concatMap(([stored, isTaken, whyHeld]) =>
        (prepared ?? of(stored)).pipe(concatMap((rows) => deliver(stored, rows, isTaken, whyHeld))),
      ),
    ),
  };
}

/** Tells the rows that the server has as they are now. */
export function confirmedRows<Row extends Recorded>(table: LocalTable<Row>): Observable<(row: Row) => boolean> {
  return new Receipts(table).noted();
}

/** Removes the confirmed rows, except those that the test keeps. */
export function removeSent<Row extends Recorded>(
  table: LocalTable<Row>,
  keeps?: (row: Row) => unknown,
): Observable<unknown> {
  const receipts = new Receipts(table);
  return receipts.noted().pipe(
    concatMap((isTaken) => table.removeAll((row) => isTaken(row) && !keeps?.(row))),
    concatMap((removed) => receipts.forgetGone().pipe(map(() => removed))),
  );
}
