import { catchError, map, of, type Observable } from 'rxjs';
import type { DocumentServer } from '@app/api/station/document-server';
import { isPicture } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';

export interface StepFiles {
  initImage: FileRecord[];
  pdfs: FileRecord[];
}

/** The pictures and the PDF files of a group, with their full addresses. A step whose files cannot be listed has none. */
export function stepFiles(server: DocumentServer, group: string | undefined): Observable<StepFiles> {
  return (group ? server.files(group) : of([])).pipe(
    map((files) => files.map((file) => ({ ...file, url: server.address + file.url }))),
    catchError(() => of([])),
    map((files) => ({
      initImage: files.filter(isPicture),
      pdfs: files.filter(({ name }) => /\.pdf$/i.test(name)),
    })),
  );
}
