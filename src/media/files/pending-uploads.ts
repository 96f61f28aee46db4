import { Injectable } from '@angular/core';
import {
  AsyncSubject,
  catchError,
  concat,
  concatMap,
  defaultIfEmpty,
  defer,
  EMPTY,
  finalize,
  forkJoin,
  ignoreElements,
  map,
  of,
  Subject,
  tap,
  type Observable,
} from 'rxjs';
import { fileAddress, isOnServer } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { UrlEncryption } from '@app/core/connection/url-encryption';
import { LocalFiles } from '@app/core/local/local-files';
import { asSameUser } from '@app/core/user/same-user';
import { Velmor } from '@app/core/velmor';

/** Files on their way to a server. Each stays on the phone, also over a restart, until the server has confirmed it. */
@Injectable({ providedIn: 'root' })
export class PendingUploads {
  /** Tells of each file that a server has confirmed. */
  readonly arrivals = new Subject<FileRecord>();
  private readonly files = new LocalFiles(null, Velmor.enterpriseId, 'video-thumb');
  /** By the id that a file has on the phone. All widgets share one record of a file, and so see it arrive. */
  private readonly waiting = new Map<string, FileRecord>();
  /** The first is on its way. The others follow one by one, since the time limit of each runs from its start. */
  private readonly running = new Map<string, AsyncSubject<void>>();

  ofGroup(isGroup: (group: string) => boolean): Observable<FileRecord[]> {
    return this.files
      .findAll(({ group }) => isGroup(group))
      .pipe(map((files) => files.map((file) => this.waiting.get(file.id) ?? this.share(file))));
  }

  /** Whether a file has not reached its server, and nobody is sending it. */
  isFailed(file: FileRecord): boolean {
    return !isOnServer(file) && !this.running.has(file.id);
  }

  /** Sends what did not get through, one after the other; begins at once. Nobody sends the files of another user. */
  resend(): void {
    const user = String(Velmor.user?.id);
    this.ofGroup(() => true)
      .pipe(
        concatMap((files) => files.filter((file) => String(file.uid ?? file.creatorUserId) === user)),
        concatMap((file) => {
          const { server } = file;
          if (!server || !this.isFailed(file)) return EMPTY;
          const addressOf = ({ uniqueId }: FileRecord) => UrlEncryption.encryption(fileAddress(server, uniqueId));
          return this.send(file, server, addressOf).pipe(
            catchError((failure) => {
              Velmor.error()(failure);
              return EMPTY;
            }),
          );
        }),
        asSameUser(),
      )
      .subscribe({ error: Velmor.error() });
  }

  /** Yields once the file is not on its way, or not yet. */
  settled({ id }: FileRecord): Observable<void> {
    const [first] = this.running;
    return first?.[0] === id ? first[1] : of(undefined);
  }

  /** Yields the record once it is safe on the phone, and completes with the stored one's fields merged into it. */
  send(file: FileRecord, server: string, addressOf: (file: FileRecord) => string): Observable<FileRecord> {
    return defer(() => {
      if (!this.isFailed(file)) return of(file);
      const { id } = file;
      const end = new AsyncSubject<void>();
      const before = [...this.running.values()];
      file.server = server;
      this.running.set(id, end);
      this.share(file);
      const kept = this.files.addOrUpdate(file);
      const upload = forkJoin(before).pipe(
        defaultIfEmpty(null),
        concatMap(() => (this.waiting.has(id) ? this.files.uploadFile(file, `${server}/api/v2/files`) : EMPTY)),
        tap(({ response }) => {
          Object.assign(file, JSON.parse(response));
          file.url = addressOf(file);
          this.waiting.delete(id);
          this.files.deleteInvoke(id);
          this.arrivals.next(file);
        }),
        ignoreElements(),
      );
      return concat(kept, upload).pipe(
        asSameUser(),
        finalize(() => {
          this.running.delete(id);
          end.next();
          end.complete();
        }),
      );
    });
  }

  discard({ id }: FileRecord): Observable<unknown> {
    return this.files.delete(id).pipe(tap(() => this.waiting.delete(id)));
  }

  private share(file: FileRecord): FileRecord {
    this.waiting.set(file.id, file);
    return file;
  }
}
