import type { Api } from '@app/api/api';
import type { DocumentServer } from '@app/api/station/document-server';
import { Velmor } from '@app/core/velmor';
import { DocumentServerFileTable } from '../station/document-server-file-table';

/** The photos of signed replies, grouped by their documents' ids. All servers share the table. */
export class LocalDocumentOffStore extends DocumentServerFileTable {
  constructor(api: Api, server: DocumentServer) {
    super(api, Velmor.enterpriseId, 'document_off_off', server);
  }
}
