/*
 * Turns a few short plans into the special inspections of a site: per plan a finished task, its
 * checks, and the ids of its photo groups. The plans name floors and targets only by number and
 * name, so inspectionsOn first gathers the stages and the safety inspection targets and looks both
 * up there. Each floor of a plan gives one batch with one matter, tied to the task by `bid`. Ids
 * are digests of plan, floor and place, so equal input gives equal ids.
 */
import { enterpriseOf } from '../../../src/api/region-ids';
import { BatchType, PointKind, PointResult, type BatchRecord } from '../../../src/api/v2/checks/batch.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { PlanStatus, type SpecialTaskGroup } from '../../../src/api/v2/safety/special-check.model';
import { daysFromNow } from '../../dates';
import { md5 } from '../../secrets';
import type { Site } from '../../site';
import { idOn, onEachSite, regionsOn } from '../base/each-site';
import { libraries } from '../base/libraries';
import { unitsOf } from '../base/organisation';
import { answeredBy, type Matter } from '../quality/check-records';

const batchType = BatchType.SpecialInspectionPlan;

/** In the first building: the floor from 1, the place on its drawing, the target, and what is wrong with it. */
type Finding = [floor: number, lat: number, lng: number, target: string, fault?: string];

/**
 * `stage` counts from 0 among the stages that have more than one child, not among all stages. A
 * finding without a fault is a point that passed.
 */
const plans: { id: string; taskName: string; stage: number; daysAgo: number; findings: Finding[] }[] = [
  {
    id: 'heights',
    taskName: '高处作业专项检查',
    stage: 0,
    daysAgo: 3,
    findings: [
      [4, -60, 60, '楼层临边无防护栏杆', '北侧阳台栏杆被拆除'],
      [4, -60, 60, '预留洞口未覆盖'],
      [4, -128, 128, '预留洞口未覆盖'],
      [4, -196, 190, '楼层临边无防护栏杆'],
      [5, -100, 200, '预留洞口未覆盖', '烟道洞口盖板移位'],
      [5, -160, 20, '连墙件缺失'],
      [5, -90, 236, '脚手板未满铺'],
    ],
  },
  {
    id: 'power',
    taskName: '临时用电专项检查',
    stage: 2,
    daysAgo: 8,
    findings: [
      [5, -120, 130, '配电箱未上锁', '楼层二级箱门锁损坏'],
      [5, -170, 80, '电缆拖地'],
    ],
  },
  { id: 'holiday', taskName: '节前安全专项检查', stage: 0, daysAgo: 15, findings: [[6, -80, 90, '电缆拖地']] },
];

/** The special inspections with which the site begins: each one's task, its checks, and the groups of its photos. */
export const specialInspections = onEachSite(inspectionsOn);

function inspectionsOn(site: Site, code: string) {
  const stages = regionsOn(site, code, RegionType.Stage).filter(({ children }) => children.length > 1);
  const targets = site
    .get(libraries)
    .all(({ type }) => type === BatchType.SafetyInspection)
    .flatMap((library) => library.targets);

  // A site with too few such stages drops the plan: `power` needs at least three, the others one.
  return plans
    .filter(({ stage }) => stages[stage])
    .map(({ id, taskName, stage: position, daysAgo, findings }) => {
      const bid = idOn(code, id);
      const stage = stages[position];
      const [unit] = unitsOf(code);
      const { id: regionId, fullName: regionName = stage.name } = stage;
      const task: SpecialTaskGroup = { id: bid, taskName, batchType, regionId, regionName, status: PlanStatus.Done };
      const groups = new Set<string>();

      // The set keeps each floor once, in the order of its first finding: `heights` names 4 four
      // times and 5 three times, which gives two checks.
      const checks = [...new Set(findings.map(([floor]) => floor))].map((level) => {
        const floor = stage.children[0].children[level - 1];
        const [batchId, matterId] = ['batch', 'matter'].map((kind) => md5(`${kind}-${bid}-${floor.id}`));
        const values = findings
          .filter(([floor]) => floor === level)
          .map(([, lat, lng, name, fault]) => {
            // The name must match a target's name exactly, since a miss leaves nothing to
            // destructure and throws.
            const { id: targetId, libraryId } = targets.find((target) => target.name === name)!;
            // Findings at the same spot of a batch share the point and so the photo group. Both
            // findings at -60, 60 on floor 4 do, so the seven findings of `heights` yield six
            // groups.
            const geomeryPointId = md5(`${batchId}${lat}${lng}`);
            const groupId = `special-${bid}-${batchId}-${geomeryPointId}`;
            groups.add(groupId);
            const place = { batchId, matterId, regionId: floor.id, libraryId: libraryId! };
            const result = fault ? PointResult.Burst : PointResult.Pass;
            // The target goes into the id, because the point's id alone would be the same for two
            // findings at one spot.
            const point = {
              ...{ ...place, id: md5(geomeryPointId + targetId), targetId, result, description: fault, values: [] },
              ...{ geomeryPointId, lat, lng, drawingId: 'floor', groupId },
              ...{ dataType: PointKind.Record, groupIndex: 1, recordType: 1 },
            };
            const verdict = { result, rate: Number(!fault), resultDescribe: '' };
            // Every finding becomes a library entry of its own, so one library may occur several
            // times in a matter.
            return { ...place, targets: [{ ...place, ...verdict, ...answeredBy(unit), targetId, values: [point] }] };
          });
        const whole = { batchType, bid, regionId: floor.id };
        const batch: BatchRecord = { ...whole, id: batchId, enterpriseId: enterpriseOf(floor.id), name: floor.name };
        const matter: Matter = {
          ...{ ...whole, id: matterId, batchId, libraries: values, checkedDate: daysFromNow(-daysAgo, '10:40') },
          ...{ roleType: EnterpriseType.Supervision, checkedUser: '李明远', creatorUserId: '1002' },
        };
        return { batch, matters: [matter] };
      });
      // The groups are collected while the checks are built, so the set may be spread only after
      // them.
      return { task, checks, groups: [...groups] };
    });
}
