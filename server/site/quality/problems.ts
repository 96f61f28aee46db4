/*
 * Makes sample problems out of a short table of plans. For a site, each plan becomes a batch with
 * one check, which holds one target with one failed point, together with the rectification steps
 * taken since. Places, targets and people are looked up by name or id in the site's base data, so
 * a plan has to use names that exist there. Times count back from today, which keeps the problems
 * recent.
 */
import { BatchType, PointKind, PointResult } from '../../../src/api/v2/checks/batch.model';
import { RectifyAction } from '../../../src/api/v2/checks/problem.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { daysFromNow } from '../../dates';
import { md5 } from '../../secrets';
import type { Site } from '../../site';
import { idOn, onEachSite, regionsOn } from '../base/each-site';
import { libraries } from '../base/libraries';
import { teamsOf, unitsOf } from '../base/organisation';
import { membershipOf, people } from '../base/people';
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

const [CONTRACTOR, SUPERVISOR, OWNER] = [1001, 1002, 1003];
const { Submit, Reject, Unable } = RectifyAction;

/**
 * One problem in brief; the optional fields stand for departures from the usual case.
 */
interface Plan {
  /** A room or floor of the second building. */
  place: string;
  /**
   * Must equal the name of a target in a daily or safety inspection library; the first one of that
   * name is used.
   */
  target: string;
  note: string;
  /** Days ago. */
  raised: number;
  /**
   * The person who raised it, the supervisor if left out.
   */
  by?: number;
  /**
   * Without it the point has no position and no drawing.
   */
  at?: [latitude: number, longitude: number];
  isUrgent?: boolean;
  /**
   * Leaves out the unit, team and liable person, so the problem starts as Undivided.
   */
  isUndivided?: boolean;
  /** One a day after it was raised. */
  steps?: Step[];
}

/**
 * A plan's index goes into its ids, so new plans belong at the end. Keep fewer steps than days in
 * `raised`, or the last step falls on today or later.
 */
const plans: Plan[] = [
  { place: '101', target: '蜂窝麻面', note: '客厅剪力墙根部', raised: 12, at: [-72, 34], isUrgent: true },
  { place: '101', target: '灰缝不饱满', note: '卧室隔墙顶部', raised: 1, at: [-76, 88] },
  {
    place: '101',
    target: '露筋',
    note: '厨房顶板',
    raised: 4,
    at: [-108, 46],
    steps: [[Submit, CONTRACTOR, '已凿除松散层并用聚合物砂浆修补']],
  },
  {
    place: '101',
    target: '楼板开裂',
    note: '阳台板角部',
    raised: 5,
    at: [-108, 46],
    steps: [
      [Submit, CONTRACTOR, '已注浆封闭'],
      [Reject, SUPERVISOR, '裂缝仍可见'],
      [Submit, CONTRACTOR, '已重新注浆'],
    ],
  },
  {
    place: '101',
    target: '预留洞口未覆盖',
    note: '管井洞口',
    raised: 3,
    at: [-112, 92],
    steps: [[Unable, CONTRACTOR, '正在吊装立管，暂不能封闭']],
  },
  { place: '101', target: '电缆拖地', note: '入户门外', raised: 2, by: OWNER },
  { place: '102', target: '卷材空鼓', note: '卫生间墙角', raised: 2, at: [-90, 190], by: OWNER },
  { place: '2层', target: '楼层临边无防护栏杆', note: '东侧临边', raised: 9, at: [-128, 236], isUrgent: true },
  { place: '201', target: '构造柱漏设拉结筋', note: '主卧门边', raised: 1, at: [-84, 60], isUndivided: true },
  { place: '203', target: '配电箱未上锁', note: '三级配电箱', raised: 1, at: [-160, 70], isUndivided: true },
];

/** The problems that inspections have found in the first project's second building, in every state, with photos. */
export const firstProblems = onEachSite(problemsOn);

function problemsOn(site: Site, code: string) {
  const building = regionsOn(site, code, RegionType.Building)[1];
  // Floors and their rooms in one list, so that a plan can name either '2层' or '201'.
  const places = building.children.flatMap((floor) => [floor, ...floor.children]);
  const [unit] = unitsOf(code);
  const [team] = teamsOf(unit.id);
  const types: number[] = [BatchType.DailyInspection, BatchType.SafetyInspection];
  const checked = site
    .get(libraries)
    .all(({ type }) => types.includes(type))
    .flatMap((library) => library.targets.map((target) => ({ library, target })));

  return plans.map((plan, index) => {
    const { library, target } = checked.find(({ target }) => target.name === plan.target)!;
    const region = places.find(({ name }) => name === plan.place)!;
    const author = site.get(people).find(plan.by ?? SUPERVISOR)!;
    const { type: roleType } = membershipOf(code, author);
    // The kind keeps the three ids of a plan apart, and the code is passed so that sites do not
    // share them.
    const [batchId, matterId, pointId] = ['batch', 'matter', 'point'].map((kind) =>
      md5(idOn(code, `problem-${kind}-${index}`)),
    );
    const id = problemId(matterId, target.id, pointId);
    const place = { batchId, matterId, regionId: region.id, libraryId: library.id };
    // False for an undivided problem; spreading false adds no keys, so the spreads below need no
    // check of their own.
    const responsible = !plan.isUndivided && answeredBy(unit, team);
    // Burst makes this a problem for problemsOf. The photo group is named after the problem's id,
    // which is why that id is worked out first.
    const point = {
      ...place,
      ...responsible,
      ...(responsible && { liabilityId: String(CONTRACTOR), liabilityName: site.get(people).find(CONTRACTOR)!.name }),
      ...(plan.at && { lat: plan.at[0], lng: plan.at[1], drawingId: 'floor' }),
      id: pointId,
      targetId: target.id,
      geomeryPointId: pointId,
      dataType: PointKind.Record,
      values: [],
      result: PointResult.Burst,
      description: plan.note,
      problemLevel: plan.isUrgent ? 2 : 1,
      groupId: `problem-${id}`,
      groupIndex: 1,
      recordType: 1,
    };
    const value = { ...place, ...responsible, targetId: target.id, result: 4, rate: 0, resultDescribe: '' };
    const batch = { ...responsible, ...firstBatch(batchId, region, library) };
    const matter: Matter = {
      ...firstCheck(batch, matterId, roleType, author, daysFromNow(-plan.raised, '09:30')),
      libraries: [{ ...place, ...responsible, targets: [{ ...value, values: [point] }] }],
    };
    // The first step comes the day after the raising: for a problem raised 5 days ago, three steps
    // fall 4, 3 and 2 days ago at 16:10.
    const records = (plan.steps ?? []).map((one, index) =>
      rectifyRecord(site, code, id, index, one, daysFromNow(index + 1 - plan.raised, '16:10')),
    );
    const steps: Rectification = { id, records };
    // The groups that need photos: the problem's own and one for each step, so four for a problem
    // with three steps.
    return { batch, matter, steps, groups: [point, ...records].map(({ groupId }) => groupId) };
  });
}
