/*
 * Stores files as blobs in IndexedDB under their full paths, and keeps an index in memory of those
 * in "file/" so that `url` and `find` can answer without waiting. The first operation opens the
 * database and fills the index from it. Reads and changes then go through `run`, and a change
 * reaches the index only after its transaction has completed, so a failed write leaves the old
 * address working.
 */
import type { AppFile, AppFiles } from './app-files';
import { PathMap } from './path-map';

const STORE = 'files';

/** Files in the browser's database: one record a file, one transaction a change. */
export class BrowserFiles implements AppFiles {
  private opening?: Promise<IDBDatabase>;
  /** Handles of the files that pages show: an address must be there at once, and the database answers later. */
  private readonly shown = new PathMap<{ content: Blob; url?: string }>();

  constructor(private readonly name = 'app-files') {}

  async list(directory: string): Promise<AppFile[]> {
    const files = await this.entries(directory);
    // Files outside "file/" get an empty `url`, since `show` keeps no handle for them.
    return files.map(([path, content]) => ({
      name: path.slice(directory.length + 1),
      size: content.size,
      url: this.url(path),
    }));
  }

  read(path: string): Promise<Blob | undefined> {
    return this.transact('readonly', (store) => store.get(path));
  }

  async write(path: string, content: Blob): Promise<void> {
    await this.transact('readwrite', (store) => store.put(content, path));
    this.show(path, content);
  }

  async move(path: string, target: string): Promise<void> {
    const content = await this.read(path);
    if (!content) throw new Error(`no file ${path}`);
    // Both requests share one transaction, so a failure of either leaves the store as it was.
    await this.transact('readwrite', (store) => {
      store.put(content, target);
      return store.delete(path);
    });
    this.show(path, undefined);
    this.show(target, content);
  }

  async remove(path: string): Promise<void> {
    await this.transact('readwrite', (store) => store.delete(path));
    this.show(path, undefined);
  }

  url(path: string): string {
    const file = this.shown.get(path);
    // The address is made when first asked for and then kept, so repeated calls give the same one
    // until `show` replaces the file.
    return file ? (file.url ??= URL.createObjectURL(file.content)) : '';
  }

  find(path: string): string | undefined {
    return this.shown.find(path);
  }

  private async transact<T>(mode: IDBTransactionMode, work: (store: IDBObjectStore) => IDBRequest<T>): Promise<T> {
    return run(await this.open(), mode, work);
  }

  private async entries(directory: string, database?: IDBDatabase): Promise<[string, Blob][]> {
    database ??= await this.open();
    // "0" is the character right after "/", so the range from "file/" up to but without "file0"
    // holds just the keys that begin with "file/".
    const range = IDBKeyRange.bound(`${directory}/`, `${directory}0`, false, true);
    let paths!: IDBRequest<IDBValidKey[]>;
    const contents = await run<Blob[]>(database, 'readonly', (store) => {
      // Both requests run in one transaction and answer in key order, so equal positions belong to
      // the same file. `paths.result` can be read because `run` waits for the whole transaction.
      paths = store.getAllKeys(range);
      return store.getAll(range);
    });
    return contents.map((content, index) => [paths.result[index] as string, content]);
  }

  private open(): Promise<IDBDatabase> {
    // Calls that overlap share one opening. A failed one is forgotten, so that the next call tries
    // again.
    this.opening ??= this.openNow().catch((error) => {
      this.opening = undefined;
      throw error;
    });
    return this.opening;
  }

  private async openNow(): Promise<IDBDatabase> {
    const request = indexedDB.open(this.name, 1);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE);
    const database = await new Promise<IDBDatabase>((resolve, reject) => {
      request.onsuccess = () => resolve(request.result);
      request.onerror = () => reject(request.error);
    });
    // The database is handed over because `open()` would wait here for the very promise that this
    // method has yet to fulfil.
    for (const [path, content] of await this.entries('file', database)) this.show(path, content);
    return database;
  }

  private show(path: string, content: Blob | undefined): void {
    if (!path.startsWith('file/')) return;
    const url = this.shown.get(path)?.url;
    // An object URL keeps its blob alive until it is revoked.
    if (url) URL.revokeObjectURL(url);
    if (content) this.shown.set(path, { content });
    else this.shown.delete(path);
  }
}

function run<T>(
  database: IDBDatabase,
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => IDBRequest<T>,
): Promise<T> {
  return new Promise((resolve, reject) => {
    const transaction = database.transaction(STORE, mode, { durability: 'strict' });
    const request = work(transaction.objectStore(STORE));
    // A request can succeed and its transaction still abort, for example when the storage is full,
    // so only completion counts. A request that fails aborts the transaction and ends up in
    // `onabort`.
    transaction.oncomplete = () => resolve(request.result);
    transaction.onabort = () => reject(transaction.error);
  });
}
