import { Injectable } from '@angular/core';
import { concat, defer, finalize, ignoreElements, map, tap, type Observable } from 'rxjs';
import type { FileRecord } from '@app/api/v2/file.model';
import { LocalFiles } from '@app/core/local/local-files';
import { Velmor } from '@app/core/velmor';

/** Files on their way to a server. Each stays on the phone, also over a restart, until the server has confirmed it. */
@Injectable({ providedIn: 'root' })
export class PendingUploads {
  private readonly files = new LocalFiles(null, Velmor.enterpriseId, 'video-thumb');
  private readonly running = new Set<string>();

  ofGroup(isGroup: (group: string) => boolean): Observable<FileRecord[]> {
    return this.files.findAll(({ group }) => isGroup(group));
  }

  isRunning({ id }: FileRecord): boolean {
    return this.running.has(id);
  }

  /** Yields the record once it is safe on the phone, and completes with the stored one's fields merged into it. */
  send(file: FileRecord, server: string, addressOf: (file: FileRecord) => string): Observable<FileRecord> {
    return defer(() => {
      const { id } = file;
      this.running.add(id);
      const upload = defer(() => this.files.uploadFile(file, `${server}/api/v2/files`)).pipe(
        tap(({ response }) => {
          Object.assign(file, JSON.parse(response));
          file.url = addressOf(file);
          this.files.deleteInvoke(id);
        }),
        ignoreElements(),
      );
      const kept = this.files.addOrUpdate(file).pipe(map(() => file));
      return concat(kept, upload).pipe(finalize(() => this.running.delete(id)));
    });
  }

  discard({ id }: FileRecord): Observable<unknown> {
    return this.files.delete(id);
  }
}
