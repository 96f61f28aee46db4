/*
 * Saves a log entry for a document that awaits rectification and traces it on the site. `record`
 * first puts a copy of an existing document there, then saves the entry in the local table;
 * `authors` searches the site's logs, and `end` acts on the document.
 */
import { firstValueFrom } from 'rxjs';
import { DocumentStatus } from '../../../src/api/v2/safety/enforcement.model';
import { Velmor } from '../../../src/core/velmor';
import type { LocalDocumentOff } from '../../../src/supervise/closure/local-document-off';
import { LocalDocumentOffPackages } from '../../../src/supervise/closure/local-document-off-packages';
import { documentLogs, stationDocuments } from '../../site/station/station-documents';
import type { Store } from '../store.model';

/** Records as the pages do, in the store of the id with three parts. The server knows a row by its remark. */
export const documentClosure: Store<LocalDocumentOff> = {
  packages: (api, site) => new LocalDocumentOffPackages(api, site),
  async record({ api, enterpriseId, regionId }, _, site) {
    const local = new LocalDocumentOffPackages(api, enterpriseId).getItem(`local|0800100001|${regionId}`);
    const [id, group, table] = [Velmor.uuid(), Velmor.uuid(), local.documentProblemLogSourceUp];
    const documents = site.get(stationDocuments);
    documents.put([{ ...documents.find('DAKUM01001-3')!, id, status: DocumentStatus.ToRectify }]);
    const log = { documentId: id, type: '1', status: DocumentStatus.ToVerify, nodeName: '提交整改' };
    // One id serves as document, log entry and remark, so the single id returned is enough for
    // `authors` to find the log and for `end` to find the document.
    await firstValueFrom(table.addOrUpdate({ ...log, id, groupId: group, describeInfo: id }));
    return { id, table, group };
  },
  authors: (site, id) => site.get(documentLogs).flatMap((log) => (log.describeInfo === id ? [log.creatorUserId] : [])),
  // A document that is gone is deleted; otherwise it stays and is closed, which throws if the id
  // is unknown.
  end(site, id, isGone) {
    const documents = site.get(stationDocuments);
    if (isGone) documents.delete([id]);
    else documents.find(id)!.status = DocumentStatus.Closed;
  },
};
