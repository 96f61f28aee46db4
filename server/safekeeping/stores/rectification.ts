import { firstValueFrom } from 'rxjs';
import { RectifyAction } from '../../../src/api/v2/checks/problem.model';
import type { LocalProblemOffline } from '../../../src/core/problems/local-problem-offline';
import { LocalProblemPackages } from '../../../src/core/problems/local-problem-packages';
import { Velmor } from '../../../src/core/velmor';
import { rectifications } from '../../site/quality/batches';
import type { Store } from '../store.model';

/** Every problem is reassigned and answered; the server must get each of the two steps once. */
export function rectification(watched: 'action' | 'assignment'): Store<LocalProblemOffline> {
  const step = watched === 'action' ? RectifyAction.Reject : RectifyAction.Divide;
  return {
    packages: (api, site) => new LocalProblemPackages(api, site),
    async record({ localRecord, localResutUser, regionId }) {
      const problem = { id: Velmor.uuid(), batchType: 256, regionId: `${regionId}00003` };
      const group = Velmor.uuid();
      const records = [{ action: RectifyAction.Reject, groupId: group, remark: '', values: '' }];
      await firstValueFrom(localResutUser.addOrUpdate({ ...problem, liabilityId: '1011' }));
      await firstValueFrom(localRecord.addOrUpdate({ ...problem, records }));
      return { id: problem.id, table: localRecord, group };
    },
    authors: (site, id) =>
      (site.get(rectifications).find(id)?.records ?? [])
        .filter(({ status }) => status === step)
        .map(({ creatorUserId }) => creatorUserId),
  };
}
