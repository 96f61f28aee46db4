import {
  catchError,
  concat,
  concatMap,
  EMPTY,
  map,
  of,
  tap,
  throwIfEmpty,
  type Observable,
  type Subscription,
} from 'rxjs';
import { toast } from '../toast';
import { Velmor } from '../velmor';
import { LocalAsync } from './local-async';
import { LocalFileStore, type Filter, type KeySuffix } from './storage/local-file-store';
import { LocalStoreSettings } from './storage/local-store-settings';
import { idText, type RecordId } from './storage/record-id';

/**
 * A local table and the ways in which its rows meet the server's. The forms ending in "Invoke" begin at once. Nobody
 * waits for them, so they tell the user themselves when a change finds no room on the phone.
 */
export class LocalTable<Row = any> {
  readonly local: LocalFileStore<Row>;
  /** Names the table to the version sync; missing when its class is not registered. */
  id?: string;

  constructor(readonly table: string) {
    this.local = new LocalFileStore(new LocalStoreSettings(table));
  }

  /** Lets the version sync rebuild the table; the first constructor argument is always the REST clients. */
  register(table: object, args: ArrayLike<unknown>): void {
    const name = LocalAsync.toName(table);
    if (!name) return;
    const scope = Array.from(args).slice(1);
    this.id = [name, ...scope].join('$');
    LocalAsync.remember({ id: this.id, name, args: scope });
  }

  /** The test that every read and removal applies; a subclass may narrow it. */
  filter(test?: Filter<Row> | null): Filter<Row> {
    return test ?? (() => true);
  }

  findAll(test?: Filter<Row> | null, flag?: boolean, suffix?: KeySuffix): Observable<Row[]> {
    return this.local.findAll(this.filter(test), flag, suffix);
  }

  find(test?: Filter<Row> | null): Observable<Row | undefined> {
    return this.local.find(this.filter(test));
  }

  get(id: RecordId, flag?: boolean, suffix?: KeySuffix): Observable<Row | undefined> {
    return this.local.get(id, flag, suffix);
  }

  delete(id: RecordId, suffix?: KeySuffix): Observable<Row | false> {
    return this.local.delete(id, suffix);
  }

  addOrUpdate<T extends Row>(record: T, suffix?: KeySuffix): Observable<T> {
    return this.local.addOrUpdate(record, suffix);
  }

  patch(initial: Partial<Row> | null, record: Partial<Row>, suffix?: KeySuffix): Observable<Row> {
    return this.local.patch(initial, record, suffix);
  }

  append<T extends Row>(records: T[], suffix?: KeySuffix): Observable<T[]> {
    return this.local.append(records, suffix);
  }

  set<T extends Row>(records: T[], suffix?: KeySuffix): Observable<T[]> {
    return this.local.set(records, suffix);
  }

  removeAll(test?: Filter<Row> | null, suffix?: KeySuffix): Observable<Row[]> {
    return this.local.removeAll(this.filter(test), suffix);
  }

  /** Begins at once. The version sync forgets the whole table, even when only one suffix is cleared. */
  clear(suffix?: KeySuffix): void {
    if (this.id) LocalAsync.init().delete(this.id).subscribe({ error: Velmor.error() });
    this.local.clear(suffix);
  }

  replaceInvoke(records: Row[], suffix?: KeySuffix): void {
    this.set(records, suffix).subscribe({ error: notSaved() });
  }

  deleteInvoke(id: RecordId, suffix?: KeySuffix): Subscription {
    return this.delete(id, suffix).subscribe({ error: notSaved() });
  }

  addOrUpdateInvoke(record: Row, suffix?: KeySuffix): void {
    this.addOrUpdate(record, suffix).subscribe({ error: notSaved() });
  }

  patchInvoke(initial: Partial<Row> | null, record: Partial<Row>, suffix?: KeySuffix): void {
    this.patch(initial, record, suffix).subscribe({ error: notSaved() });
  }

  appendInvoke(records: Row[], suffix?: KeySuffix): void {
    this.append(records, suffix).subscribe({ error: notSaved() });
  }

  removeAllInvoke(test?: Filter<Row> | null, suffix?: KeySuffix): void {
    this.removeAll(test, suffix).subscribe({ error: notSaved() });
  }

  /** Yields the local rows, then those with the server's behind them; a local row hides the server's. Stores nothing. */
  offlineAndOnline(server: Observable<Row[]>, test?: Filter<Row> | null, suffix?: KeySuffix): Observable<Row[]> {
    return this.offline(test, suffix).pipe(
      concatMap((rows) => {
        const both = rowsOf(server).pipe(map((answer) => this.firstOfEachId([...rows, ...answer])));
        return concat(of(rows), both.pipe(catchError(() => EMPTY)));
      }),
    );
  }

  /** Yields the local rows, then the server's, which take their place. */
  offlineFirst(server: Observable<Row[]>, test?: Filter<Row> | null, suffix?: KeySuffix): Observable<Row[]> {
    const renewed = this.renewed(server, test, suffix).pipe(catchError(() => EMPTY));
    return concat(this.offline(test, suffix), renewed);
  }

  /** Yields the server's rows, which take the place of the local ones, or the local rows when it fails. */
  onlineFirst(server: Observable<Row[]>, test?: Filter<Row> | null): Observable<Row[]> {
    return this.renewed(server, test).pipe(catchError(() => this.offline(test)));
  }

  private offline(test?: Filter<Row> | null, suffix?: KeySuffix): Observable<Row[]> {
    return this.findAll(test, true, suffix).pipe(catchError(() => of([])));
  }

  protected renewed(server: Observable<Row[]>, test?: Filter<Row> | null, suffix?: KeySuffix): Observable<Row[]> {
    // Of the site that is asked for: the user may have gone on to another one when the answer comes.
    const isReplaced = this.filter(test);
    const store = (rows: Row[]) => this.local.exchange(isReplaced, rows, suffix).subscribe({ error: Velmor.error() });
    return rowsOf(server).pipe(tap(store));
  }

  private firstOfEachId(rows: Row[]): Row[] {
    const known = new Set<string>();
    return rows.filter((row: any) => {
      const id = idText(row[this.local.settings.id]);
      return !id || (!known.has(id) && known.add(id));
    });
  }
}

/** For changes that nobody waits for. */
export function notSaved(): (failure?: unknown) => void {
  return Velmor.error(() => toast('未能保存到手机，请检查存储空间'));
}

/** Whatever else answers in the server's place, such as the login page of a wireless network, is a failure. */
export function rowsOf<Row>(server: Observable<Row[]>): Observable<Row[]> {
  return server.pipe(
    throwIfEmpty(),
    tap((answer) => {
      if (!Array.isArray(answer)) throw answer;
    }),
  );
}
