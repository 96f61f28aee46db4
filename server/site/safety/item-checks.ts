/*
 * Makes the dust-control and special checks that a site has from the start. Both kinds go through
 * check, which answers every target of the libraries of its batch type and marks those named in
 * the plan as problems. Dust checks are made on the first child of a project, fire checks on the
 * project itself, and the latter are then tied to the second entry of specialTasks. The result
 * lists batches and matters along with the groups their points refer to.
 */
import { enterpriseOf, siteOf } from '../../../src/api/region-ids';
import { BatchType, PointKind, PointResult, type BatchRecord } from '../../../src/api/v2/checks/batch.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { RETURNED, SpecialCheckTargetFlags as Kind } from '../../../src/api/v2/safety/special-check.model';
import { daysFromNow } from '../../dates';
import { md5 } from '../../secrets';
import type { Site } from '../../site';
import { onEachSite, regionsOn } from '../base/each-site';
import { libraries } from '../base/libraries';
import { unitsOf } from '../base/organisation';
import { membershipOf, people } from '../base/people';
import { regions, type Region } from '../base/regions';
import type { Matter } from '../quality/check-records';

/** The special checks that each site has issued; `projects` and `returned` count its projects from 0. */
export const specialTasks = [
  { id: 'winter', taskName: '冬季施工安全专项检查', began: 2, restDay: 12, projects: [0, 1, 2] },
  { id: 'fire', taskName: '消防安全专项检查', began: 9, restDay: 2, projects: [0, 1, 2, 3, 4], returned: 1 },
].map((task) => ({ ...task, stateOf: (project: number) => (project === task.returned ? RETURNED : 1) }));

interface Plan {
  /** Among the projects of a site. */
  project: number;
  /**
   * Id of the person who checks. It must exist in people, and it is part of the ids of the batch
   * and matter.
   */
  by: number;
  daysAgo: number;
  /** The names of the targets that have a problem. */
  problems?: string[];
}

/**
 * The project numbers may exceed what a site has, as they wrap round when the checks are made.
 */
const dustPlans: Plan[] = [
  { project: 1, by: 1001, daysAgo: 2, problems: ['物料堆放100%覆盖', '出入车辆100%冲洗'] },
  { project: 2, by: 1012, daysAgo: 5 },
  { project: 3, by: 1001, daysAgo: 24 },
  { project: 1, by: 1002, daysAgo: 3, problems: ['施工工地周边100%围挡'] },
  { project: 4, by: 1003, daysAgo: 4 },
  { project: 5, by: 1004, daysAgo: 6 },
];

/** Of the fire check. One has a reason for not being concerned. */
const firePlans: (Plan & { reason?: string })[] = [
  { project: 1, by: 1001, daysAgo: 3, problems: ['临边洞口防护到位'] },
  { project: 3, by: 1012, daysAgo: 5 },
  { project: 4, by: 1001, daysAgo: 6, reason: '项目已停工' },
];

/**
 * Ready answers by the target's flags. The multiple choice is one string with commas, not an
 * array, which is why check needs a cast. The date is worked out once, when the module loads.
 */
const answers: Record<number, unknown> = {
  [Kind.YesNo]: ['已编制'],
  [Kind.Text]: ['陈志强'],
  [Kind.Number]: [86],
  [Kind.Date]: [daysFromNow(-40).slice(0, 10)],
  [Kind.SingleChoice]: ['主体'],
  [Kind.MultipleChoice]: '1,2',
};

/** The dust-control checks and special checks with which the site begins, and the groups of their photos. */
export const itemChecks = onEachSite(checksOn);

function checksOn(site: Site, code: string) {
  const projects = regionsOn(site, code, RegionType.Project);
  // With four projects, plan number 5 goes to 5 % 4 = 1. Two plans by the same person must not
  // land on the same project, or their ids would be equal.
  const dust = dustPlans.map((plan) =>
    check(site, BatchType.SixPercentCheck, projects[plan.project % projects.length].children[0], plan),
  );
  // Unlike the dust plans, a fire plan whose project the site lacks is dropped rather than wrapped
  // round.
  const fire = firePlans
    .filter(({ project }) => projects[project])
    .map((plan) => {
      const made = check(site, BatchType.SpecialCheck, projects[plan.project], plan);
      const { id: bid, taskName: name } = specialTasks[1];
      // check knows nothing of tasks, so the link to the fire task and its name are added
      // afterwards. They must be on the matter too, since both records carry bid.
      Object.assign(made.batch, { bid, name });
      // A reason replaces the answers: the libraries are emptied and the reason becomes the
      // description. Without a reason, Object.assign skips the undefined source.
      Object.assign(made.matters[0], { bid }, plan.reason && { description: plan.reason, libraries: [] });
      return made;
    });
  return [...dust, ...fire];
}

function check(site: Site, batchType: number, region: Pick<Region, 'id' | 'name'>, { by, daysAgo, problems }: Plan) {
  const [batchId, matterId] = ['batch', 'matter'].map((kind) => md5(`${kind}-${batchType}-${region.id}-${by}`));
  const author = site.get(people).find(by)!;
  const enterprise = membershipOf(siteOf(region.id), author);
  const [unit] = unitsOf(siteOf(region.id));
  // Region ids begin with the id of their parent, so the prefix finds the first building inside
  // the region. It is read only for a problem, and a region without buildings would fail there.
  const [building] = site
    .get(regions)
    .all(({ id, regionType }) => regionType === RegionType.Building && id.startsWith(region.id));
  const groups: string[] = [];

  const checked = site.get(libraries).all(({ type }) => type === batchType);
  // Gives one library record per target, not per library: a library with three targets appears
  // three times with the same libraryId.
  const values = checked.flatMap(({ id: libraryId, targets }) =>
    targets.map(({ id: targetId, name, flags = 0, options }) => {
      const isProblem = !!problems?.includes(name);
      const place = { batchId, matterId, libraryId, regionId: isProblem ? building.id : region.id };
      const id = md5(matterId + targetId);
      const groupId = `item-check-${id}`;
      // A point gets its group listed only if there is no ready answer for its flags and its
      // options are not 4. The point itself carries the groupId in either case.
      if (!answers[flags] && options !== 4) groups.push(groupId);
      const point = {
        ...place,
        id,
        targetId,
        groupId,
        geomeryPointId: id,
        dataType: PointKind.Record,
        groupIndex: 1,
        recordType: 1,
        values: (answers[flags] ?? []) as string[],
        result: isProblem ? PointResult.Burst : PointResult.Pass,
        ...(isProblem && { lat: -96, lng: 120, drawingId: 'floor', timeLimit: 7, description: `未做到${name}` }),
        ...(isProblem && { liabilityId: '1001', liabilityName: '陈志强' }),
      };
      const responsible = isProblem && { accountabilityUnitId: unit.id, accountabilityUnitName: unit.aliasName };
      const verdict = { result: 0, rate: 0, resultDescribe: '', problemLevel: isProblem ? 4 : 2 };
      return { ...place, targets: [{ ...place, ...responsible, ...verdict, targetId, values: [point] }] };
    }),
  );

  const whole = { batchType, regionId: region.id };
  const batch: BatchRecord = { ...whole, id: batchId, enterpriseId: enterpriseOf(region.id), name: region.name };
  const matter: Matter = {
    ...whole,
    id: matterId,
    batchId,
    roleType: enterprise.type,
    checkedUnit: enterprise.name,
    checkedUser: author.name,
    checkedDate: daysFromNow(-daysAgo, '14:30'),
    creatorUserId: String(by),
    libraries: values,
  };
  return { batch, matters: [matter], groups };
}
