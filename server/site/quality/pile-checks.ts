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
import type { Matter, Rectification } from './batches';
import { problemId } from './problems';

const [CONTRACTOR, SUPERVISOR] = [1001, 1002];

/** The bore of one pile, in the older procedure acceptance. The supervision refused its sediment, which was removed. */
export function pileCheck(site: Site): { batch: BatchRecord; matters: Matter[]; steps: Rectification } {
  const [works] = site.get(regions).all(({ regionType }) => regionType === RegionType.Pile);
  const [library] = site.get(libraries).all(({ name }) => name === '灌注桩成孔');
  const [, sediment] = library.targets;
  const code = works.id.slice(0, 5);
  const [unit] = unitsOf(code);
  const batchType = BatchType.ProcedureCheck;
  const batchId = md5(`biz${batchType}-${works.id}-${library.id}`);
  const common = {
    regionId: works.id,
    libraryId: library.id,
    accountabilityUnitId: unit.id,
    accountabilityUnitName: unit.name,
  };
  const matterIdOf = (by: number) => md5(`${batchId}-${by}`);
  const pointIdOf = (by: number, targetId: string) => md5(`${matterIdOf(by)}-${targetId}`);

  const matters = [CONTRACTOR, SUPERVISOR].map((by, turn): Matter => {
    const author = site.get(people).find(by)!;
    const { type: roleType } = membershipOf(code, author);
    const place = { ...common, batchId, matterId: matterIdOf(by) };
    const targets = library.targets.map(({ id: targetId, warpValue }) => {
      const isRefused = by === SUPERVISOR && targetId === sediment.id;
      const result = isRefused ? PointResult.Burst : PointResult.Pass;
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
      id: place.matterId,
      batchId,
      batchType,
      regionId: works.id,
      roleType,
      enterpriseType: roleType,
      batchTimes: 1,
      checkedDate: daysFromNow(-3, turn ? '10:40' : '09:10'),
      checkedUser: author.name,
      creatorUserId: String(by),
      libraries: [{ ...place, targets }],
    };
  });

  const id = problemId(matterIdOf(SUPERVISOR), sediment.id, pointIdOf(SUPERVISOR, sediment.id));
  const step = (status: number, by: number, remark: string, time: string) => {
    const person = site.get(people).find(by)!;
    const { id: enterpriseId, name: enterpriseName } = membershipOf(code, person);
    const who = { creatorUserId: String(by), creatorUserName: person.name, enterpriseId, enterpriseName };
    return { ...who, status, remark, values: '', groupId: '', creationTime: daysFromNow(-3, time) };
  };
  const records = [
    step(RectifyAction.Submit, CONTRACTOR, '已二次清孔', '14:20'),
    step(RectifyAction.Close, SUPERVISOR, '复测沉渣厚度合格', '15:30'),
  ];
  const batch: BatchRecord = {
    ...common,
    id: batchId,
    enterpriseId: works.id.slice(0, 10),
    batchType,
    name: 'ZH03',
    libraryName: library.name,
    batchNo: 1,
    tags: '1',
  };
  return { batch, matters, steps: { id, records } };
}
