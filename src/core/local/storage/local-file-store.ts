import { defer, map, Observable, type Subscriber } from 'rxjs';
import type { AppFile } from '@app/platform/files/app-files';
import { Velmor } from '../../velmor';
import { copyRecord } from './copy-record';
import { contentPath } from './file-name';
import { LocalStoreSettings } from './local-store-settings';
import { idText, type RecordId } from './record-id';
import { isSame, type Rows } from './table-text';
import { Tables } from './tables';

export type Filter<Row> = (record: Row, index: number, records: readonly Row[]) => unknown;

/** Added to the table name: one store then serves a family of keys, such as one for each building. */
export type KeySuffix = string | (() => string) | null;

/**
 * The record operations on the local tables. A store is only a prefix: all stores of one key share its rows. What a
 * read hands out is the reader's own copy, and editing it changes nothing until it is saved. A stream does its work
 * when it is subscribed, yields once, and has yielded a change only when the change is on the disk.
 */
export class LocalFileStore<Row = any> {
  constructor(
    public settings = new LocalStoreSettings(''),
    protected readonly tables = Tables.app,
  ) {}

  get isLite(): boolean {
    return this.tables.files.isLite ?? false;
  }

  key(suffix?: KeySuffix): string {
    return this.settings.table + ((typeof suffix === 'function' ? suffix() : suffix) || '');
  }

  fetch(suffix?: KeySuffix): Observable<Row[]> {
    return this.findAll(null, false, suffix);
  }

  /** The flag of the reads has no meaning: memory and file never differ. */
  findAll(filter?: Filter<Row> | null, _flag?: boolean, suffix?: KeySuffix): Observable<Row[]> {
    return this.read(suffix, (rows) => (filter ? rows.filter(filter) : rows).map((row) => copyRecord(row)));
  }

  find(filter?: Filter<Row> | null, _flag?: boolean, suffix?: KeySuffix): Observable<Row | undefined> {
    return this.read(suffix, (rows) => copyRecord(filter ? rows.find(filter) : rows[0]));
  }

  get(id: RecordId, _flag?: boolean, suffix?: KeySuffix): Observable<Row | undefined> {
    return this.read(suffix, (rows) => copyRecord(rows[this.indexOf(rows, id)]));
  }

  addOrUpdate<T extends Row>(record: T, suffix?: KeySuffix): Observable<T> {
    return this.append([record], suffix).pipe(map(() => record));
  }

  /** A record takes the place of the stored one with its id, or comes last. */
  append<T extends Row>(records: T[], suffix?: KeySuffix): Observable<T[]> {
    return defer(() => {
      const copies = copyRecord(records);
      return this.table(suffix).change((rows) => ({ rows: this.merge(rows, copies), result: records }));
    });
  }

  /** Updates the fields that the record has; a record that is not there yet starts from `initial`. */
  patch(initial: Partial<Row> | null, record: Partial<Row>, suffix?: KeySuffix): Observable<Row> {
    return defer(() => {
      const changes = copyRecord(record);
      return this.table(suffix).change((rows) => {
        const stored = rows[this.indexOf(rows, this.idOf(record))] ?? initial;
        const result = { ...stored, ...changes } as Row;
        return { rows: this.merge(rows, [result]), result: copyRecord(result) };
      });
    });
  }

  delete(id: RecordId, suffix?: KeySuffix): Observable<Row | false> {
    return defer(() =>
      this.table(suffix).change<Row | false>((rows) => {
        const index = this.indexOf(rows, id);
        if (index < 0) return { rows, result: false };
        return { rows: rows.filter((_, place) => place !== index), result: copyRecord(rows[index]) };
      }),
    );
  }

  /** Yields what it removed. */
  removeAll(filter?: Filter<Row> | null, suffix?: KeySuffix): Observable<Row[]> {
    return this.exchange(filter, [], suffix);
  }

  /** Removes what the filter accepts and appends the records, in one step; yields what it removed. */
  exchange(filter: Filter<Row> | null | undefined, records: Row[], suffix?: KeySuffix): Observable<Row[]> {
    return defer(() => {
      const copies = copyRecord(records);
      return this.table(suffix).change<Row[]>((rows) => {
        const removed = new Set(filter ? rows.filter(filter) : rows);
        if (!removed.size && !copies.length) return { rows, result: [] };
        const kept = rows.filter((row) => !removed.has(row));
        return { rows: this.merge(kept, copies), result: copyRecord([...removed]) };
      });
    });
  }

  /** Replaces the rows by what the function makes of them, in one step; yields them. */
  edit(change: (rows: Row[]) => Row[], suffix?: KeySuffix): Observable<Row[]> {
    return defer(() =>
      this.table(suffix).change((rows) => {
        const stored = new Map<Row, Row>(rows.map((row) => [copyRecord(row), row]));
        const result = change([...stored.keys()]);
        // A row that says what it did is not written anew.
        const renewed = (row: Row) => (isSame(row, stored.get(row)) ? stored.get(row) : copyRecord(row));
        return { rows: result.map(renewed), result };
      }),
    );
  }

  set<T extends Row>(records: T[], suffix?: KeySuffix): Observable<T[]> {
    return defer(() =>
      this.table(suffix)
        .replace(records)
        .then(() => records),
    );
  }

  /** Begins at once, without a subscriber. */
  replace(records: Row[], suffix?: KeySuffix): void {
    this.set(records, suffix).subscribe({ error: Velmor.error() });
  }

  /** Begins at once, without a subscriber. */
  clear(suffix?: KeySuffix): void {
    this.replace([], suffix);
  }

  listDir(name: 'data' | 'file'): Promise<AppFile[]> {
    return this.tables.files.list(name);
  }

  /** The local address of a file of the directory "file". */
  toLocalPath(key: string): string {
    return this.tables.files.url(contentPath(key));
  }

  /** Tells how far it is and then the size of all local data. */
  checkSpace(): Observable<string> {
    return new Observable((subscriber) => {
      if (this.isLite) {
        subscriber.next('浏览器不支持');
        subscriber.complete();
      } else this.measure(subscriber).catch((error) => subscriber.error(error));
    });
  }

  danger_clear_all_local_data(): Promise<void> {
    // When all that was last brought up to date.
    localStorage.removeItem('lastAsync');
    return this.tables.clear();
  }

  private async measure(subscriber: Subscriber<string>): Promise<void> {
    subscriber.next('扫描中');
    const files = [...(await this.listDir('data')), ...(await this.listDir('file'))];
    const bytes = files.reduce((sum, { size }) => sum + size, 0);
    subscriber.next(`${(bytes / 1e6).toFixed(1)} MB`);
    subscriber.complete();
  }

  private table(suffix?: KeySuffix) {
    return this.tables.get(this.key(suffix), this.settings.clearTimeout);
  }

  private read<T>(suffix: KeySuffix | undefined, look: (rows: Rows) => T): Observable<T> {
    return defer(() => this.table(suffix).read(look));
  }

  private idOf(record: any): RecordId | undefined {
    return record?.[this.settings.id];
  }

  private indexOf(rows: Rows, id: RecordId | undefined): number {
    const text = idText(id);
    return text ? rows.findIndex((row) => idText(this.idOf(row)) === text) : -1;
  }

  private merge(rows: Rows, records: Rows): Rows {
    const waiting = new Map<unknown, unknown>(records.map((record) => [idText(this.idOf(record)) || record, record]));
    const merged = rows.map((row) => {
      const id = idText(this.idOf(row));
      const record = waiting.get(id);
      return record && waiting.delete(id) ? record : row;
    });
    return merged.concat([...waiting.values()]);
  }
}
