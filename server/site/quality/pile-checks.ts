/*
 * Builds one pile check as sample data: a batch, two checks of the same targets by two people, and
 * the rectification of the single point that failed. Ids are hashed from the ids above them, from
 * batch to check to point, so the problem's id can be worked out again once the checks are made,
 * without searching in them.
 */
import { siteOf } from '../../../src/api/region-ids';
import { BatchType, PointKind, PointResult, type BatchRecord } from '../../../src/api/v2/checks/batch.model';
import { RectifyAction } from '../../../src/api/v2/checks/problem.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { daysFromNow } from '../../dates';
import { md5 } from '../../secrets';
import type { Site } from '../../site';
import { libraries } from '../base/libraries';
import { unitsOf } from '../base/organisation';
import { membershipOf, people } from '../base/people';
import { regions } from '../base/regions';
import {
  answeredBy,
  firstBatch,
  firstCheck,
  problemId,
  rectifyRecord,
  type Matter,
  type Rectification,
  type Step,
} from './check-records';

/**
 * Ids of people. They also go into the hash of a check's id, so changing one changes the ids of
 * that check and its points.
 */
const [CONTRACTOR, SUPERVISOR] = [1001, 1002];

/** The bore of one pile, in the older procedure acceptance. The supervision refused its sediment, which was removed. */
export function pileCheck(site: Site): { batch: BatchRecord; matters: Matter[]; steps: Rectification } {
  const [works] = site.get(regions).all(({ regionType }) => regionType === RegionType.Pile);
  const [library] = site.get(libraries).all(({ name }) => name === '灌注桩成孔');
  // Taken by position: the sediment has to stay the second target of this library.
  const [, sediment] = library.targets;
  const code = siteOf(works.id);
  const responsible = answeredBy(unitsOf(code)[0]);
  const batchType = BatchType.ProcedureCheck;
  const batchId = md5(`biz${batchType}-${works.id}-${library.id}`);
  const batch = { ...responsible, ...firstBatch(batchId, works, library), batchType, name: 'ZH03' };
  const matterIdOf = (by: number) => md5(`${batchId}-${by}`);
  const pointIdOf = (by: number, targetId: string) => md5(`${matterIdOf(by)}-${targetId}`);

  const matters = [CONTRACTOR, SUPERVISOR].map((by, turn): Matter => {
    const author = site.get(people).find(by)!;
    const { type: roleType } = membershipOf(code, author);
    const place = { ...responsible, batchId, matterId: matterIdOf(by), regionId: works.id, libraryId: library.id };
    const targets = library.targets.map(({ id: targetId, warpValue }) => {
      const isRefused = by === SUPERVISOR && targetId === sediment.id;
      const result = isRefused ? PointResult.Burst : PointResult.Pass;
      // This is the third pile as pilesOf lays it out: pile3 is ZH03, in the top row at lng 30 +
      // 28 × 2 = 86. A target with a warpValue gets a measured value, 35 from the contractor and
      // 40 from the supervision; the others are plain records.
      const point = {
        ...place,
        id: pointIdOf(by, targetId),
        targetId,
        result,
        geomeryPointId: `${works.id}pile3`,
        dataType: warpValue ? PointKind.Values : PointKind.Record,
        values: warpValue ? [String(35 + 5 * turn)] : [],
        description: isRefused ? '孔底沉渣过厚' : '',
        groupId: '',
        groupIndex: 3,
        recordType: 1,
        lat: -47.9,
        lng: 86,
        drawingId: 'piles',
      };
      return { ...place, targetId, result, rate: isRefused ? 0 : 1, resultDescribe: '', values: [point] };
    });
    return {
      ...firstCheck(batch, place.matterId, roleType, author, daysFromNow(-3, turn ? '10:40' : '09:10')),
      libraries: [{ ...place, targets }],
    };
  });

  // The same three parts that problemAt joins for the refused point, so a lookup by that id can
  // find these steps.
  const id = problemId(matterIdOf(SUPERVISOR), sediment.id, pointIdOf(SUPERVISOR, sediment.id));
  // In order of time, and later than both checks of that day (09:10 and 10:40). The state is
  // folded from them in turn: Submit gives Submitted, then Close gives CLOSED.
  const steps: [step: Step, time: string][] = [
    [[RectifyAction.Submit, CONTRACTOR, '已二次清孔'], '14:20'],
    [[RectifyAction.Close, SUPERVISOR, '复测沉渣厚度合格'], '15:30'],
  ];
  const records = steps.map(([step, time], index) => ({
    ...rectifyRecord(site, code, id, index, step, daysFromNow(-3, time)),
    groupId: '',
  }));
  return { batch, matters, steps: { id, records } };
}
