/*
 * Makes a store for one of two steps on a problem: its reassignment or the verdict on its answer.
 * `record` raises a problem on the site, gives it a submitted answer, and then saves both steps
 * locally. `watched` does not change what is saved; it decides which step `authors` counts and how
 * `end` finishes the problem.
 */
import { firstValueFrom } from 'rxjs';
import { BatchType, PointResult } from '../../../src/api/v2/checks/batch.model';
import { RectifyAction, type RectifyRecord } from '../../../src/api/v2/checks/problem.model';
import type { LocalProblemOffline } from '../../../src/core/problems/local-problem-offline';
import { LocalProblemPackages } from '../../../src/core/problems/local-problem-packages';
import { Velmor } from '../../../src/core/velmor';
import type { Site } from '../../site';
import { matters, rectifications } from '../../site/quality/batches';
import { problemId, type Matter } from '../../site/quality/check-records';
import type { Store } from '../store.model';

/** Every problem is reassigned and answered; the server must get each of the two steps once. */
export function rectification(watched: 'action' | 'assignment'): Store<LocalProblemOffline> {
  // A verdict is looked for as `Reject`, the action saved below, and a reassignment as `Divide`.
  const step = watched === 'action' ? RectifyAction.Reject : RectifyAction.Divide;
  return {
    packages: (api, site) => new LocalProblemPackages(api, site),
    async record({ localRecord, localResutUser, regionId }, _, site) {
      const problem = raise(site, `${regionId}00003`);
      const group = Velmor.uuid();
      // The problem is already answered on the site before the local rejection is saved, so there
      // is something to reject.
      site.get(rectifications).put([{ id: problem.id, records: [after(RectifyAction.Submit)] }]);
      const records = [{ action: RectifyAction.Reject, groupId: group, remark: '', values: '' }];
      await firstValueFrom(localResutUser.addOrUpdate({ ...problem, liabilityId: '1011' }));
      await firstValueFrom(localRecord.addOrUpdate({ ...problem, records }));
      return { id: problem.id, table: localRecord, group };
    },
    // Each matching step gives one entry, so a step that arrived twice shows up twice; a problem
    // without a history gives none.
    authors: (site, id) =>
      (site.get(rectifications).find(id)?.records ?? [])
        .filter(({ status }) => status === step)
        .map(({ creatorUserId }) => creatorUserId),
    // A verdict is also too late where another one has come before it.
    end(site, id, isGone) {
      // Only a verdict whose problem is gone ends in `WrongUnit`; the other three cases end in
      // `Close`.
      const { WrongUnit, Close } = RectifyAction;
      site.get(rectifications).put([{ id, records: [after(isGone && watched === 'action' ? WrongUnit : Close)] }]);
    },
  };
}

const after = (status: number) => ({ status }) as RectifyRecord;

/** Puts a failed point on the site, for which the user's enterprise answers. */
function raise(site: Site, regionId: string) {
  // The target is the same each time, but matter and point are new, so the problem id made from
  // all three is unique.
  const [matterId, targetId, pointId] = [Velmor.uuid(), 'T', Velmor.uuid()];
  const place = {
    batchId: 'B',
    matterId,
    regionId,
    libraryId: 'L',
    targetId,
    accountabilityUnitId: Velmor.user!.enterprise.id,
  };
  // The ids of `place` are repeated at every level, so library, target and point each name the
  // matter and the answering enterprise. A user must be signed in, or reading the enterprise
  // throws.
  const point = { ...place, id: pointId, values: [], result: PointResult.Burst };
  const libraries = [{ ...place, targets: [{ ...place, values: [point] }] }];
  const check = {
    id: matterId,
    batchId: 'B',
    regionId,
    batchType: BatchType.DailyInspection,
    libraries,
    creatorUserId: '1002',
  };
  site.get(matters).put([check as unknown as Matter]);
  return { id: problemId(matterId, targetId, pointId), batchType: BatchType.DailyInspection, regionId };
}
