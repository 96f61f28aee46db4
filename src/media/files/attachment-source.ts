import type { Observable } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';

/** Where the files of a record's group lie. `AttachmentSources` opens one. */
export interface AttachmentSource {
  /** Each file carries as its `url` the address at which lists show it. */
  list(group: string): Observable<FileRecord[]>;
  /** Those of the group that have not reached their server; they are known without a connection. */
  waiting?(group: string): Observable<FileRecord[]>;
  /**
   * Yields the record once its file is safe on the phone, and completes once it is where it belongs; fails when it does
   * not get there. The record is then the one that a server keeps. Adding it again repeats a failed upload.
   */
  add(file: FileRecord): Observable<FileRecord>;
  remove(file: FileRecord): Observable<unknown>;
  /** Whether a file has not reached its server, and nobody is sending it. */
  isFailed(file: FileRecord): boolean;
  /** The large picture, or a video under its name. */
  viewerAddress(file: FileRecord): string;
}
