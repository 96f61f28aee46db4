import { firstValueFrom } from 'rxjs';
import { Velmor } from '../../../src/core/velmor';
import type { LocalDocumentOff } from '../../../src/supervise/closure/local-document-off';
import { LocalDocumentOffPackages } from '../../../src/supervise/closure/local-document-off-packages';
import { documentLogs } from '../../site/station/station-documents';
import type { Store } from '../store.model';

/** Records as the pages do, in the store of the id with three parts. The server knows a row by its remark. */
export const documentClosure: Store<LocalDocumentOff> = {
  packages: (api, site) => new LocalDocumentOffPackages(api, site),
  async record({ api, enterpriseId, regionId }) {
    const local = new LocalDocumentOffPackages(api, enterpriseId).getItem(`local|0800100001|${regionId}`);
    const [id, group, table] = [Velmor.uuid(), Velmor.uuid(), local.documentProblemLogSourceUp];
    const log = { documentId: 'DAKUM01001-3', type: '1', status: 2, nodeName: '提交整改' };
    await firstValueFrom(table.addOrUpdate({ ...log, id, groupId: group, describeInfo: id }));
    return { id, table, group };
  },
  authors: (site, id) => site.get(documentLogs).flatMap((log) => (log.describeInfo === id ? [log.creatorUserId] : [])),
};
