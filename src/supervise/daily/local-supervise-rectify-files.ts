import type { Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { DocumentServer } from '@app/api/station/document-server';
import { Velmor } from '@app/core/velmor';
import { DocumentServerFileTable } from '../station/document-server-file-table';

/** The photos of the rectification of one content of a plan. */
export class LocalSuperviseRectifyFiles extends DocumentServerFileTable {
  constructor(api: Api, server: DocumentServer, contentId: string) {
    super(api, Velmor.enterpriseId, `zg-file-'${contentId}`, server);
  }

  /** Each visit may have another group: the photos of earlier ones whose record never went out move into it. */
  regroup(group: string): Observable<unknown> {
    return this.files.local.edit((files) => files.map((file) => (file.server ? file : { ...file, group })));
  }
}
