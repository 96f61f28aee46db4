import { concatMap, forkJoin, map, type Observable } from 'rxjs';
import { isOnServer } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { AttachmentSource } from './attachment-source';
import { largeAddress } from './large-address';
import type { PendingUploads } from './pending-uploads';

/** A server that keeps files. */
export interface FileHost {
  /** Its own address, to which new files go. */
  address: string;
  /** Takes every group that begins with the text. */
  startWith?: boolean;
  query(group: string): Observable<FileRecord[]>;
  delete(id: string): Observable<unknown>;
  /** The address that lists show. */
  addressOf(file: FileRecord): string;
}

/** The files of a group on one server, and those that are still on their way there. */
export class ServerAttachments implements AttachmentSource {
  constructor(
    private readonly host: FileHost,
    private readonly uploads: PendingUploads,
  ) {}

  list(group: string): Observable<FileRecord[]> {
    const { host } = this;
    return forkJoin([host.query(group), this.waiting(group)]).pipe(
      map(([files, pending]) => {
        for (const file of files) file.url = host.addressOf(file);
        files.sort((a, b) => b.group.length - a.group.length);
        const known = new Set(files.map(({ id }) => id));
        return [...files, ...pending.filter(({ id }) => !known.has(id))];
      }),
    );
  }

  waiting(group: string): Observable<FileRecord[]> {
    const { startWith } = this.host;
    return this.uploads.ofGroup((other) => (startWith ? other.startsWith(group) : other === group));
  }

  add(file: FileRecord): Observable<FileRecord> {
    return this.uploads.send(file, this.host.address, this.host.addressOf);
  }

  remove(file: FileRecord): Observable<unknown> {
    return this.uploads
      .settled(file)
      .pipe(concatMap(() => (isOnServer(file) ? this.host.delete(file.id) : this.uploads.discard(file))));
  }

  isFailed(file: FileRecord): boolean {
    return this.uploads.isFailed(file);
  }

  viewerAddress(file: FileRecord): string {
    return isOnServer(file) ? largeAddress(this.host.address, file) : file.url!;
  }
}
