import type { Api } from '@app/api/api';
import { DocumentServers } from '@app/api/station/document-servers';
import { LocalFiles } from '@app/core/local/local-files';
import { LocalTable } from '@app/core/local/local-table';
import { Velmor } from '@app/core/velmor';

export const documentFilesKey = (key: string, suffix?: string) =>
  ['document-off-files', key, suffix].filter(Boolean).join('-');

/** The documents of a supervision station, whose files go to its own server. */
export class LocalDocumentFiles extends LocalTable {
  readonly files: LocalFiles;

  /** The third part of `source`, between "|", is the station's tenant code with the document's own key. */
  constructor(api: Api, enterpriseId: string, source: string, suffix?: string) {
    super('document-off');
    const key = source.split('|')[2];
    this.files = new LocalFiles(api, enterpriseId, documentFilesKey(key, suffix));
    this.files.uri = new DocumentServers(api, Velmor).ofTenant(key).uploadAddress();
  }
}
