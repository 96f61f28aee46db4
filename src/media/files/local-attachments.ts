/*
 * Keeps a module's attachments in the table of that module. Where a deletion goes and which
 * address the viewer gets both depend on whether the file is on the server yet. Listing yields
 * copies with a display address, so the records from the query keep their own url.
 */
import { map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { isOnServer } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Velmor } from '@app/core/velmor';
import type { AttachmentSource } from './attachment-source';
import { displayAddress } from './display-address';
import type { FilesModule } from './files-module';
import { largeAddress } from './large-address';

/** The files table of a business module. Its records travel with the upload of the module. */
export class LocalAttachments implements AttachmentSource {
  constructor(
    private readonly module: FilesModule,
    private readonly api: Api,
    /** Only files that were made on this phone can be changed here. */
    private readonly isEditable: boolean,
  ) {}

  list(group: string): Observable<FileRecord[]> {
    return this.module.files
      .query(group, this.isEditable)
      .pipe(map((files) => files.map((file) => ({ ...file, url: displayAddress(file.url) }))));
  }

  add(file: FileRecord): Observable<FileRecord> {
    return this.module.files.addOrUpdate(file);
  }

  remove(file: FileRecord): Observable<unknown> {
    // Prefers the module's own api and falls back on the general one. The table is not touched on
    // this path.
    if (isOnServer(file)) return (this.module.api ?? this.api).files._delete(file.id);
    const { files } = this.module;
    // Callers hold copies from the list, so the record is matched by id and not by identity.
    return files.retract(({ id }) => id === file.id, files.delete(file.id));
  }

  isFailed(): boolean {
    return false;
  }

  viewerAddress(file: FileRecord): string {
    // Off the server the url must be set, as the assertion checks nothing at run time.
    return isOnServer(file) ? largeAddress(Velmor.file, file) : file.url!;
  }
}
