import { siteOf } from '../../../src/api/region-ids';
import { BatchType, PointKind, PointResult, type BatchRecord } from '../../../src/api/v2/checks/batch.model';
import type { LibraryTarget } from '../../../src/api/v2/checks/library.model';
import { RectifyAction } from '../../../src/api/v2/checks/problem.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { daysFromNow } from '../../dates';
import { md5 } from '../../secrets';
import type { Site } from '../../site';
import { drawingOf } from '../base/drawings';
import { libraries, type Library } from '../base/libraries';
import { teamsOf, unitsOf } from '../base/organisation';
import { membershipOf, people } from '../base/people';
import { regions, type Region } from '../base/regions';
import {
  answeredBy,
  firstBatch,
  firstCheck,
  problemId,
  rectifyRecord,
  verdictOn,
  type Matter,
  type Rectification,
  type Step,
} from '../quality/check-records';

const [ADMINISTRATOR, CONTRACTOR, SUPERVISOR, OWNER, THIRD_PARTY] = [1, 1001, 1002, 1003, 1004];
const [PROJECT_LEVEL, GROUP_LEVEL] = [16, 128];
/** Who checks for the owner's company, city, region and group, with the role type of each level. */
const UPPER_LEVELS = [
  [1016, 32],
  [1017, 256],
  [1016, 64],
  [ADMINISTRATOR, GROUP_LEVEL],
];
const POINTS = 5;
/** The first rooms of each building have been plastered and waterproofed. */
const FINISHED_ROOMS = 3;

/** Each project with the share of its measured points that fail, and the days between two of its rooms. */
const projects: [name: string, failing: number, pace: number][] = [
  ['望山雅苑', 0.06, 2.5],
  ['滨河小学扩建工程', 0.03, 4],
  ['城南人民医院门诊综合楼', 0.09, 5],
  ['金桂路商业中心', 0.16, 3],
  ['青溪中学教学楼', 0.07, 3],
];
const MEASURED = ['混凝土结构工程', '砌筑工程'];

/** The digest of a text stands in for chance: from 0 to below 1. */
const chance = (seed: string) => parseInt(md5(seed).slice(0, 6), 16) / 0x1000000;

interface Work {
  batch: BatchRecord;
  matters: Matter[];
  steps: Rectification[];
}

type Finding = { values: string[]; result: number; dataType: number; timeLimit?: number };

/** Who came, how many days ago, and what he found of each target. */
interface Visit {
  by: number;
  /** The owner's level, where it is not the project. */
  level?: number;
  ago: number;
  findings: [LibraryTarget, Finding[]][];
}

/** Thousands of points take a moment. Tables replace their rows and change none, so the sites of a test run share them. */
let made: Work[] | undefined;

/** Two months of measuring and inspecting in the first buildings of further projects, which the reports compare. */
export const otherProjects = (site: Site) => (made ??= workOfProjects(site));

const ofType = (site: Site, type: number) => site.get(libraries).all((library) => library.type === type);

const workOfProjects = (site: Site): Work[] =>
  projects.flatMap(([name, failing, pace]) => {
    const [project] = site.get(regions).all((region) => region.name === name);
    const [building] = site
      .get(regions)
      .all(({ id, regionType }) => regionType === RegionType.Building && id.startsWith(project.id));
    const rooms = building.children.flatMap((floor) => floor.children as Region[]).slice(0, 20);
    return [...shell(site, rooms, failing, pace), ...finishing(site, rooms.slice(0, FINISHED_ROOMS), failing)];
  });

/** Every room has been measured by some parties, and inspected by one, who found a problem. */
function shell(site: Site, rooms: Region[], failing: number, pace: number): Work[] {
  const measured = ofType(site, BatchType.Measurement).filter(({ name }) => MEASURED.includes(name));
  const inspected = [BatchType.DailyInspection, BatchType.SafetyInspection]
    .flatMap((type) => ofType(site, type))
    .filter(({ targets }) => !targets[0].warpValue);
  const [safety] = ofType(site, BatchType.SafetyInspection).filter(({ targets }) => targets[0].warpValue);
  const scaffold = {
    ...safety,
    type: BatchType.SafetyMeasurement,
    targets: safety.targets.filter(({ extend }) => extend === '脚手架'),
  };

  return rooms.flatMap((room, position) => {
    const ago = 1 + Math.round((rooms.length - 1 - position) * pace);
    const visitors = [CONTRACTOR, SUPERVISOR, OWNER, THIRD_PARTY].slice(0, [2, 3, 2, 4][position % 4]);
    const measuring = (library: Library) =>
      visitors.map((by, turn) => ({
        by,
        ago: Math.max(1, ago + 1 - turn),
        // The contractor finds less fault with his own work.
        findings: measurements(library, `${room.id}-${by}`, by === CONTRACTOR ? failing / 2 : failing),
      }));
    const library = inspected[Math.floor(chance(room.id) * inspected.length)];
    const problem = { values: [], result: PointResult.Burst, dataType: PointKind.Record, timeLimit: 2 };
    const inspection: Visit = {
      by: [SUPERVISOR, OWNER, CONTRACTOR][position % 3],
      ago,
      findings: [[library.targets[position % library.targets.length], [problem]]],
    };
    const atEdge = position % 4 === 2 ? [scaffold] : [];
    return [
      ...[...measured, ...atEdge].map((one) => work(site, room, one, measuring(one))),
      work(site, room, library, [inspection]),
    ];
  });
}

/** Plaster and waterproofing; the last room has been checked by the owner's upper levels too. */
function finishing(site: Site, rooms: Region[], failing: number): Work[] {
  const [plaster] = ofType(site, BatchType.Measurement).filter(({ name }) => name === '抹灰工程');
  const [waterproofing] = ofType(site, BatchType.ProcedureAcceptance).filter(({ name }) => name === '卫生间防水');

  return rooms.flatMap((room, position) => {
    const ago = 3 * (rooms.length - position);
    const checkers = [[CONTRACTOR], [SUPERVISOR], ...(position === rooms.length - 1 ? UPPER_LEVELS : [])];
    const plastered = checkers.map(([by, level], turn) => ({
      by,
      level,
      ago: ago - Math.min(turn, 2),
      findings: measurements(plaster, `${room.id}-${turn}`, 1.5 * failing),
    }));
    const acceptors = checkers.filter(([, level]) => !level || level === GROUP_LEVEL);
    const ponded = acceptors.map(([by, level], turn) => ({
      by,
      level,
      ago: ago - turn,
      findings: judgements(waterproofing, `${room.id}-${by}`, by === CONTRACTOR ? 0 : 1.5 * failing),
    }));
    return [work(site, room, plaster, plastered), work(site, room, waterproofing, ponded)];
  });
}

/** Of the targets that take one value at a point. The later ones of a library fail more often. */
const measurements = ({ targets }: Library, seed: string, failing: number): Visit['findings'] =>
  targets
    .filter(({ singleGroup }) => singleGroup === 1)
    .map((target, order) => {
      const limit = Number(target.warpValue!.split(',').at(-1));
      const findings = Array.from({ length: POINTS }, (_, index) => {
        const luck = chance(`${seed}-${target.id}-${index}`) / (failing * (0.5 + order / 2));
        const [value, result] =
          luck < 0.25
            ? [2 * limit, PointResult.Burst]
            : luck < 1
              ? [limit + 1, PointResult.Fail]
              : [Math.floor(luck * 97) % (limit + 1), PointResult.Pass];
        return { values: [String(value)], result, dataType: PointKind.Values };
      });
      return [target, findings];
    });

/** Of targets that are judged by eye. */
const judgements = ({ targets }: Library, seed: string, failing: number): Visit['findings'] =>
  targets.map((target) => {
    const result = chance(`${seed}-${target.id}`) < failing ? PointResult.Burst : PointResult.Pass;
    return [target, [{ values: [], result, dataType: PointKind.Record }]];
  });

function work(site: Site, room: Region, library: Library, visits: Visit[]): Work {
  const code = siteOf(room.id);
  const unit = unitsOf(code)[library.name === '临时用电' ? 1 : 0];
  const team = teamsOf(unit.id).find(({ name }) => name.startsWith(library.name.slice(0, 2))) ?? teamsOf(unit.id)[0];
  const responsible = answeredBy(unit, team);
  const batchId = md5(`biz${library.type}-${room.id}-${library.id}-1`);
  const batch = { ...responsible, ...firstBatch(batchId, room, library) };
  const [left, top] = JSON.parse(drawingOf(room)[0].polygon!).geometry.coordinates[0][0] as number[];
  const steps: Rectification[] = [];

  const matters = visits.map(({ by, level, ago, findings }): Matter => {
    const author = site.get(people).find(by)!;
    const { type: enterpriseType } = membershipOf(code, author);
    const matterId = md5(`${batchId}-${by}${level ?? ''}`);
    const place = { ...responsible, batchId, matterId, regionId: room.id, libraryId: library.id };
    const targets = findings.map(([{ id: targetId }, found]) => {
      const values = found.map((finding, index) => {
        const id = md5(`${matterId}-${targetId}-${index}`);
        if (finding.result !== PointResult.Pass)
          steps.push(rectified(site, code, problemId(matterId, targetId, id), ago));
        return {
          ...place,
          ...finding,
          id,
          targetId,
          geomeryPointId: `${library.id}-${room.name.at(-1)}-${index + 1}`,
          groupId: '',
          groupIndex: index + 1,
          recordType: 1,
          lat: top - (index % 2 ? 52 : 20),
          lng: left + 12 + index * 18,
          drawingId: 'floor',
        };
      });
      return { ...place, targetId, ...verdictOn(values), values };
    });
    return {
      ...firstCheck(batch, matterId, enterpriseType, author, daysFromNow(-ago, `1${by % 10}:20`)),
      roleType: level ?? (by === OWNER ? PROJECT_LEVEL : enterpriseType),
      libraries: [{ ...place, targets }],
    };
  });
  return { batch, matters, steps };
}

/** Most problems are put right within the week and closed a day later; some take longer, and a few are left. */
function rectified(site: Site, code: string, id: string, ago: number): Rectification {
  const luck = chance(id);
  const days = luck < 0.1 ? Infinity : Math.ceil(luck ** 2 * 9);
  const plan: [step: Step, day: number][] = [
    [[RectifyAction.Submit, CONTRACTOR, '已按要求整改'], days - ago],
    [[RectifyAction.Close, SUPERVISOR, '复查合格'], days + 1 - ago],
  ];
  const records = plan
    .filter(([, day]) => day < 0)
    .map(([step, day], index) => rectifyRecord(site, code, id, index, step, daysFromNow(day, '16:10')));
  return { id, records };
}
