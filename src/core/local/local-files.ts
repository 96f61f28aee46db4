import { catchError, concatMap, defer, firstValueFrom, map, of, tap, throwError, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { throwIfRefused } from '@app/api/refusal';
import { isOnServer, isStoredFile, uploadTime } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { fetchFile } from '@app/platform/files/fetch-file';
import { Http, parseBody } from '@app/platform/http';
import { ApiConnection } from '../connection/api-connection';
import { UrlEncryption } from '../connection/url-encryption';
import { hashStr } from '../values/hash-str';
import { Velmor } from '../velmor';
import { LocalTable } from './local-table';
import { copyRecord } from './storage/copy-record';
import { contentPath } from './storage/file-name';
import type { Filter, KeySuffix } from './storage/local-file-store';
import type { RecordId } from './storage/record-id';
import { Tables } from './storage/tables';

export interface KeptFile {
  uid: string;
  newPath: string;
  name: string;
}

export interface UploadResult {
  responseCode: number;
  /** The stored record as JSON. */
  response: string;
}

/** A deleted file, and how often the server has stumbled over taking it back. */
type RetractedFile = Pick<FileRecord, 'id' | 'uniqueId'> & { tries?: number; batchType?: number };

const MOST_TRIES = 3;

type SentState = NonNullable<FileRecord['sent']>;

/** The server may have the file, in some state. */
const ANNOUNCED: SentState = { digest: '', answer: '' };

/** Marks that found no room, by the ids of their files. */
const unwritten = new Map<string, SentState>();

/** The contents that outlive the deletion of a single file, each with the number of open forms that may bring it back. */
const spared = new Map<string, number>();

/**
 * A table of attachments. Their contents lie in the directory "file" under their `uniqueId`; a record that is read
 * carries the address there as `url`, which is good until the app ends.
 */
export class LocalFiles extends LocalTable<FileRecord> {
  /** The address of a server's files, to which this table sends and from which it fetches. */
  uri = `${Velmor.file}/api/v2/files`;
  /** Of the business that works here, where several share the table. */
  batchType?: number;
  /** Deleted files that the server has, or may have. */
  readonly retracted: LocalTable<RetractedFile>;
  private readonly files = Tables.app.files;
  /** Of the records that were read, by `id`. */
  private readonly uniqueIds = new Map<string, string>();

  constructor(
    private readonly api: Api | null | undefined,
    readonly enterpriseId: string,
    table = 'files',
    private readonly connection = new ApiConnection(new Http()),
  ) {
    super(table);
    this.retracted = new LocalTable(`retracted-${table}`);
  }

  /** The files of a group; with the flag only those that were made on this phone. */
  query(group: string, isLocal = false): Observable<FileRecord[]> {
    return this.findAll((file) => file.group === group && !(isLocal && isOnServer(file)));
  }

  override findAll(test?: Filter<FileRecord> | null, flag?: boolean, suffix?: KeySuffix): Observable<FileRecord[]> {
    return super.findAll(test, flag, suffix).pipe(map((files) => files.map((file) => this.located(file))));
  }

  override find(test?: Filter<FileRecord> | null): Observable<FileRecord | undefined> {
    return super.find(test).pipe(map((file) => file && this.located(file)));
  }

  /** Finds a record by its `uniqueId` as well: drawings are known by that. */
  override get(id: RecordId, _flag?: boolean, suffix?: KeySuffix): Observable<FileRecord | undefined> {
    return this.stored(id, suffix).pipe(map((file) => file && this.located(file)));
  }

  override delete(id: RecordId, suffix?: KeySuffix): Observable<FileRecord | false> {
    return super
      .delete(id, suffix)
      .pipe(
        concatMap((file) =>
          !file || spared.has(file.uniqueId) ? of(file) : this.discard([file], suffix).pipe(map(() => file)),
        ),
      );
  }

  override removeAll(test?: Filter<FileRecord> | null, suffix?: KeySuffix): Observable<FileRecord[]> {
    return super.removeAll(test, suffix).pipe(concatMap((files) => this.discard(files, suffix).pipe(map(() => files))));
  }

  override clear(suffix?: KeySuffix): void {
    this.removeAllInvoke(null, suffix);
  }

  /** The local address of a file or of its `uniqueId` or `id`; nothing when it is not on the phone. Read the table first. */
  toLocal(file: FileRecord | string): string {
    const keys = typeof file === 'string' ? [file, this.uniqueIds.get(file)] : [file.uniqueId, file.id];
    for (const key of keys) {
      const path = key && this.files.find(contentPath(key));
      if (path) return this.files.url(path);
    }
    return '';
  }

  /** The address of a file on its server, with a size that of its thumbnail. */
  toUrl(uniqueId: string, size?: number): string {
    const form = size ? `thumb?size=${size}` : 'content';
    return UrlEncryption.encryption(`${this.uri.split('?')[0]}/${uniqueId}/${form}`);
  }

  /** From now on the contents stay when one of these is deleted by itself, until `letGo`. */
  spare(records: FileRecord[]): void {
    for (const { uniqueId } of records) spared.set(uniqueId, (spared.get(uniqueId) ?? 0) + 1);
  }

  /** Brings back those that have been deleted, as far as their contents are there. */
  async bringBack(records: FileRecord[]): Promise<void> {
    if (!records.length) return;
    const ids = new Set((await firstValueFrom(this.findAll())).map(({ id }) => id));
    const gone = records.filter((record) => !ids.has(record.id) && this.toLocal(record));
    if (!gone.length) return;
    await firstValueFrom(this.append(gone));
    Velmor.events.emit('offline:refresh', {});
  }

  /** Copies files into another group, with contents of their own. */
  async copyTo(group: string, records: FileRecord[]): Promise<void> {
    for (const { sent, ...record } of records) {
      const id = Velmor.uuid();
      const [extension] = /\.\w+$/.exec(this.files.find(contentPath(record.uniqueId)) ?? '') ?? [];
      const { newPath } = await firstValueFrom(this.saveLocalRx(this.toLocal(record) || record.url!, id, extension));
      await firstValueFrom(this.addOrUpdate({ ...record, id, uniqueId: id, group, url: newPath }));
    }
  }

  async letGo(records: FileRecord[]): Promise<void> {
    for (const { uniqueId } of records) {
      const others = (spared.get(uniqueId) ?? 1) - 1;
      if (others) spared.set(uniqueId, others);
      else spared.delete(uniqueId);
    }
    const free = records.filter(({ uniqueId }) => !spared.has(uniqueId));
    if (free.length) await firstValueFrom(this.discard(free));
  }

  /** Keeps a copy of the file at an address. */
  saveLocalRx(address: string, key: string, extension = ''): Observable<KeptFile> {
    return defer(() => fetchFile(address)).pipe(
      concatMap((content) => this.writeFile(key, content, {}, extension)),
      map((newPath) => ({ uid: key, newPath, name: fileName(key, extension) })),
    );
  }

  /** Yields the local address. A file under that key is always replaced. */
  writeFile(key: string, content: BlobPart, _options?: { replace?: boolean }, extension = ''): Observable<string> {
    const path = contentPath(key, extension);
    const whole = content instanceof Blob ? content : new Blob([content]);
    return defer(() => this.files.write(path, whole)).pipe(map(() => this.files.url(path)));
  }

  /** Yields the local address. Without `acceptsCopy` the server is asked again, and a copy serves only when it fails. */
  downUniqueFile(uniqueId: string, acceptsCopy = true): Observable<string> {
    return this.stored(uniqueId).pipe(concatMap(() => this.fetchContent(uniqueId, acceptsCopy)));
  }

  /**
   * Fetches a server's file by its `id` or `uniqueId` and keeps its record, with its group, in the table. The original
   * is kept whether a drawing is to be zoomed or not.
   */
  downFile(id: string, _zoom?: boolean): Observable<FileRecord> {
    return this.fetch(id).pipe(
      concatMap((file) => this.addOrUpdate(file)),
      map((file) => this.located(file)),
    );
  }

  /** The same without its record, which is yielded and counts only once it is in the table. */
  fetch(id: string): Observable<FileRecord> {
    return this.stored(id).pipe(
      concatMap((file) => (file?.group ? of(file) : this.serverRecord(id))),
      concatMap((file) => this.fetchContent(file.uniqueId).pipe(map(() => file))),
    );
  }

  /** Before files go off, once for all: the server may have one that is deleted later, also when no answer has come. */
  announce(ids: string[]): Observable<unknown> {
    const own = new Set(ids);
    return this.local
      .edit((files) => files.map((file) => (own.has(file.id) && !file.sent ? { ...file, sent: ANNOUNCED } : file)))
      .pipe(catchError(() => of(null)));
  }

  /**
   * To this table's server or another one's files. Fails unless the server has answered with the stored record. A file
   * that it has already, from an upload that broke off later, is not sent again.
   */
  uploadFile(file: FileRecord, uri = this.uri): Observable<UploadResult> {
    return this.stored(file.id).pipe(
      concatMap((stored = file) => {
        if (isOnServer(stored)) return of({ responseCode: 200, response: JSON.stringify(file) });
        const sent = sentStates(stored).find(({ digest }) => digest === digestOf(stored));
        if (sent) return of({ responseCode: 200, response: sent.answer });
        return this.send(file, uri).pipe(
          concatMap((result) => this.markSent(file, result.response).pipe(map(() => result))),
        );
      }),
    );
  }

  /**
   * Deletes what the user no longer wants. A file that an upload has sent before it broke off is noted: the next one begins
   * by taking it back from the server.
   */
  retract(test: Filter<FileRecord>, deletion: Observable<unknown> = this.removeAll(test)): Observable<unknown> {
    const { batchType } = this;
    return this.findAll((...file) => test(...file) && !isOnServer(file[0]) && sentStates(file[0]).length).pipe(
      concatMap((sent) =>
        sent.length ? this.retracted.append(sent.map(({ id, uniqueId }) => ({ id, uniqueId, batchType }))) : of(null),
      ),
      concatMap(() => deletion),
    );
  }

  /** Whoever takes a record back keeps its files for the next one: an upload that has sent them without it sends them again. */
  recall(group: string): Observable<unknown> {
    const isMeant = (file: FileRecord) => file.group === group && sentStates(file).length > 0;
    return this.local
      .edit((files) => files.map((file) => (isMeant(file) ? { ...file, sent: ANNOUNCED } : file)))
      .pipe(tap((files) => files.forEach((file) => isMeant(file) && unwritten.delete(file.id))));
  }

  /**
   * The deleted files that the server still has, but for those that an open form may bring back. One that it stumbles over
   * each time is no reason for another upload, nor is that of another business.
   */
  async toTakeBack(isReason = false): Promise<RetractedFile[]> {
    if (!(await firstValueFrom(this.retracted.find()))) return [];
    const present = new Set((await firstValueFrom(this.findAll())).map(({ id }) => id));
    await firstValueFrom(this.retracted.removeAll(({ id }) => present.has(id)));
    const isOwn = ({ batchType = this.batchType }: RetractedFile) => batchType === this.batchType;
    const isMeant = (file: RetractedFile) =>
      !spared.has(file.uniqueId) && (!isReason || (isOwn(file) && (file.tries ?? 0) < MOST_TRIES));
    return firstValueFrom(this.retracted.findAll(isMeant));
  }

  /** Without room on the phone the mark serves until the app ends. */
  private markSent(file: FileRecord, answer: string): Observable<unknown> {
    const sent = { digest: digestOf(file), answer };
    return this.local
      .edit((files) => files.map((stored) => (stored.id === file.id ? { ...stored, sent } : stored)))
      .pipe(catchError(() => of(unwritten.set(file.id, sent))));
  }

  private send(file: FileRecord, uri: string): Observable<UploadResult> {
    const server = UrlEncryption.encryption(uri.split('?')[0]);
    const isOwnServer = [Velmor.file, Velmor.nApi].some((address) => address && server.startsWith(address));
    const address = this.toLocal(file) || file.url;
    // An empty address would fetch the app's own page in the photo's place.
    if (!address) return throwError(() => ({ msg: `${file.name}已不在本机，请删除后重新添加` }));
    return defer(() => fetchFile(address)).pipe(
      concatMap((content) =>
        this.connection.request(
          'POST',
          server,
          { body: form(file, content) },
          { token: isOwnServer, timeout: uploadTime(content) },
          '上传文件',
        ),
      ),
      map(({ status, body }) => {
        const answer = parseBody(body);
        throwIfRefused(answer);
        if (!isStoredFile(answer)) throw new Error(`上传失败: ${file.name}`);
        return { responseCode: status, response: body };
      }),
    );
  }

  private fetchContent(uniqueId: string, acceptsCopy = true): Observable<string> {
    const copy = this.toLocal(uniqueId);
    if (copy && acceptsCopy) return of(copy);
    return defer(() => fetchFile(this.toUrl(uniqueId))).pipe(
      concatMap((content) => {
        // A wireless network's login page answers in the server's place.
        if (content.type.startsWith('text/html')) throw new Error(`no file ${uniqueId}`);
        return this.writeFile(uniqueId, content);
      }),
      catchError((error) => (copy ? of(copy) : throwError(() => error))),
    );
  }

  /** What the server knows of a file; a drawing is known only by its content. */
  private serverRecord(id: string): Observable<FileRecord> {
    const bare = { id, uniqueId: id, group: '', name: '' };
    return this.api ? this.api.files.get(id).pipe(catchError(() => of(bare))) : of(bare);
  }

  /** The record as the table holds it. */
  private stored(key: RecordId, suffix?: KeySuffix): Observable<FileRecord | undefined> {
    return this.local.find(({ id, uniqueId }) => id === key || uniqueId === key, true, suffix);
  }

  private located(file: FileRecord): FileRecord {
    this.uniqueIds.set(file.id, file.uniqueId);
    const url = this.toLocal(file);
    return url ? { ...file, url } : file;
  }

  /** A content goes with its last record. */
  private discard(files: FileRecord[], suffix?: KeySuffix): Observable<unknown> {
    const gone = new Set(files.map(({ uniqueId }) => uniqueId));
    return super
      .findAll(({ uniqueId }) => gone.has(uniqueId), true, suffix)
      .pipe(
        concatMap(async (others) => {
          for (const { uniqueId } of others) gone.delete(uniqueId);
          for (const uniqueId of gone) {
            const path = this.files.find(contentPath(uniqueId));
            if (path) await this.files.remove(path);
          }
        }),
      );
  }
}

export { LocalFiles as LocalFileTable };

function fileName(key: string, extension: string): string {
  return extension ? `${key}.${extension.replace('.', '')}` : key;
}

/** Whether the server has the file as the record tells of it. */
export function isSent(file: FileRecord): boolean {
  return isOnServer(file) || sentStates(file).some(({ digest }) => digest === digestOf(file));
}

/** As which an upload has sent the file from here. */
function sentStates({ id, sent }: FileRecord): SentState[] {
  return [sent, unwritten.get(id)].flatMap((state) => state ?? []);
}

/** The local address is another one at each start of the app. */
function digestOf({ url, progress, sent, ...record }: FileRecord): string {
  return hashStr(JSON.stringify(record));
}

/** The record's fields go along, except those that the server sets or that mean something only on the phone. */
function form(file: FileRecord, content: Blob): FormData {
  const { uniqueId, url, progress, server, formField, ...record } = copyRecord(file);
  const data = new FormData();
  for (const [name, value] of Object.entries(record))
    if (typeof value === 'string' || typeof value === 'number') data.append(name, String(value));
  const name = file.name || uniqueId;
  data.append(formField ?? name, content, name);
  return data;
}
