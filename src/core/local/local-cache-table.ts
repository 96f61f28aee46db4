/*
 * Lets callers read two tables as one and move a record between them. Reads ask both sides and
 * stamp every row with the side it came from. Saves write the record without that stamp to the
 * side chosen by `isStashed`, then delete its id from the other. The `Invoke` variants subscribe
 * on their own and hand a failure to `notSaved`.
 */
import { concatMap, forkJoin, map, of, type Observable, type Subscription } from 'rxjs';
import { notSaved, type LocalTable } from './local-table';
import type { Filter, KeySuffix } from './storage/local-file-store';
import type { RecordId } from './storage/record-id';

/** A record as the joined table reads it: `_cache` tells whether it is stashed. */
export type Marked<Row> = Row & { _cache?: boolean };

/** A working table and its stash as one table: a record is saved into one of them and leaves the other. */
export class LocalCacheTable<Row extends { id: RecordId } = any> {
  constructor(
    readonly local: LocalTable<Row>,
    readonly cache: LocalTable<Row>,
  ) {}

  findAll(test?: Filter<Row> | null, flag?: boolean, suffix?: KeySuffix): Observable<Marked<Row>[]> {
    // Working rows come before stashed ones, and `find` relies on that: it takes the first match,
    // so the working copy wins. `forkJoin` yields once both reads are complete, and an error in
    // either fails the whole read.
    return forkJoin([this.local.findAll(test, flag, suffix), this.cache.findAll(test, flag, suffix)]).pipe(
      map(([working, stashed]) => [...mark(working, false), ...mark(stashed, true)]),
    );
  }

  find(test?: Filter<Row> | null, flag?: boolean, suffix?: KeySuffix): Observable<Marked<Row> | undefined> {
    return this.findAll(test, flag, suffix).pipe(map(([first]) => first));
  }

  get(id: RecordId, flag?: boolean, suffix?: KeySuffix): Observable<Marked<Row> | undefined> {
    // An id found on both sides gives the working copy; found on neither, the result is undefined.
    return forkJoin([this.local.get(id, flag, suffix), this.cache.get(id, flag, suffix)]).pipe(
      map(([working, stashed]) => (working ? mark([working], false)[0] : stashed && mark([stashed], true)[0])),
    );
  }

  delete(id: RecordId, suffix?: KeySuffix): Observable<Row | false> {
    // The stash is asked only when the working table had nothing to delete, so an id on both sides
    // loses just its working copy.
    return this.local
      .delete(id, suffix)
      .pipe(concatMap((record) => (record ? of(record) : this.cache.delete(id, suffix))));
  }

  addOrUpdate<T extends Row>(isStashed: boolean, record: T, suffix?: KeySuffix): Observable<T> {
    const [target, other] = this.sides(isStashed);
    // The write must come before the deletion: if it fails, the other side still has its copy. The
    // caller gets its own object back, with whatever `_cache` it carried.
    return target.addOrUpdate(unmarked(record), suffix).pipe(
      concatMap(() => other.delete(record.id, suffix)),
      map(() => record),
    );
  }

  patch(
    isStashed: boolean,
    initial: Partial<Row> | null,
    record: Partial<Row> & { id: RecordId },
    suffix?: KeySuffix,
  ): Observable<Row> {
    const [target, other] = this.sides(isStashed);
    return target
      .patch(initial, unmarked(record), suffix)
      .pipe(concatMap((patched) => other.delete(record.id, suffix).pipe(map(() => patched))));
  }

  removeAll(test?: Filter<Row> | null, suffix?: KeySuffix): Observable<unknown> {
    return this.local.removeAll(test, suffix).pipe(concatMap(() => this.cache.removeAll(test, suffix)));
  }

  deleteInvoke(id: RecordId, suffix?: KeySuffix): Subscription {
    return this.delete(id, suffix).subscribe({ error: notSaved() });
  }

  addOrUpdateInvoke(isStashed: boolean, record: Row, suffix?: KeySuffix): void {
    this.addOrUpdate(isStashed, record, suffix).subscribe({ error: notSaved() });
  }

  patchInvoke(
    isStashed: boolean,
    initial: Partial<Row> | null,
    record: Partial<Row> & { id: RecordId },
    suffix?: KeySuffix,
  ): void {
    this.patch(isStashed, initial, record, suffix).subscribe({ error: notSaved() });
  }

  removeAllInvoke(test?: Filter<Row> | null, suffix?: KeySuffix): void {
    this.removeAll(test, suffix).subscribe({ error: notSaved() });
  }

  private sides(isStashed: boolean): [LocalTable<Row>, LocalTable<Row>] {
    return isStashed ? [this.cache, this.local] : [this.local, this.cache];
  }
}

function mark<Row>(records: Marked<Row>[], isStashed: boolean): Marked<Row>[] {
  // Sets the mark on the row objects themselves, not on copies.
  for (const record of records) record._cache = isStashed;
  return records;
}

function unmarked<Row extends object>(record: Row): Row {
  // Works on a copy, so the caller's record keeps its mark.
  return { ...record, _cache: undefined };
}
