import { siteOf } from '../../../src/api/region-ids';
import { PointResult, type TargetValuePoint, type TargetValueRecord } from '../../../src/api/v2/checks/batch.model';
import type { ProblemResult } from '../../../src/api/v2/checks/problem.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { countedPoints } from '../../../src/core/local/modules/measured-matter';
import { dayOf, now } from '../../dates';
import { CLOSED, problemsOf } from '../quality/problem-results';
import type { Site } from '../../site';
import { libraries, type Library } from '../base/libraries';
import { regions, type Region } from '../base/regions';
import { batches, matters } from '../quality/batches';
import type { Matter } from '../quality/check-records';

/* Every report counts from here, so that all of them agree with each other and with what was uploaded. */

/** What a report is asked for, as it comes on the wire. What is missing or empty stands for all. */
export interface ReportScope {
  enterpriseId: string;
  /** A bit set. */
  batchType?: string | number;
  /** Joined by ","; an id takes in what lies below it. A company's id will do for its projects. */
  regionIds?: string;
  /** Of categories, libraries or targets, likewise. */
  libraryIds?: string;
  /** Whole days, both included. */
  fromDate?: string;
  toDate?: string;
  /** A bit set of role types, in which 8 stands for every level of the developer. */
  roleType?: string | number;
  /** Who checked, joined by ",". */
  userIds?: string;
}

/** As the fields of the reports begin; `party` is the developer on any level. */
export type Party = 'main' | 'super' | 'third' | 'party';

/** What one user found of one library at one place. */
export interface Check {
  matter: Matter;
  batchId: string;
  batchType: number;
  regionId: string;
  /** With the names of all that lies above. */
  regionName: string;
  project?: Region;
  libraryId: string;
  libraryName: string;
  library?: Library;
  party: Party;
  userId: string;
  userName: string;
  date: string;
  /** The unit that answers for the work. */
  unitId?: string;
  unitName?: string;
  targets: TargetValueRecord[];
  points: TargetValuePoint[];
}

/** A point that has not passed, with what became of it. */
export interface Problem extends ProblemResult {
  check: Check;
  isClosed: boolean;
  /** Closed after its time limit, or still open beyond it. */
  isLate: boolean;
}

const PROJECT_ID_LENGTH = 15;

const parties: Record<number, Party> = { 1: 'super', 2: 'main', 4: 'third', 5: 'main' };
const partyBits: Record<Party, number> = { super: 1, main: 2, third: 4, party: EnterpriseType.Developer };

export const isBelow = (id: string, ids = '') => ids.split(',').some((one) => id.startsWith(one));
const hasBit = (bits: number, set?: string | number) => !Number(set) || !!(bits & Number(set));

export function isWithin(time: string, fromDate = '', toDate = ''): boolean {
  const day = time && dayOf(time);
  return day >= fromDate.slice(0, 10) && (!toDate || day <= toDate.slice(0, 10));
}

/** The checks that have been finished, the earliest first. */
export function checksIn(site: Site, scope: ReportScope): Check[] {
  const { enterpriseId, batchType, regionIds, libraryIds, fromDate, toDate, roleType, userIds } = scope;
  const all = site.get(matters);
  return (regionIds && !regionIds.includes(',') ? all.beginning('regionId', regionIds) : all.all())
    .filter(
      (matter) =>
        matter.checkedDate &&
        isWithin(matter.checkedDate, fromDate, toDate) &&
        hasBit(matter.batchType, batchType) &&
        matter.regionId.startsWith(siteOf(enterpriseId)) &&
        isBelow(matter.regionId, regionIds) &&
        (!userIds || userIds.split(',').includes(matter.creatorUserId)),
    )
    .flatMap((matter) => checksOf(site, matter, libraryIds))
    .filter(({ party, matter }) => hasBit(partyBits[party] | (party === 'party' ? matter.roleType : 0), roleType))
    .sort((one, other) => one.date.localeCompare(other.date));
}

function checksOf(site: Site, matter: Matter, libraryIds?: string): Check[] {
  const { batchId, batchType, regionId } = matter;
  const batch = site.get(batches).find(batchId);
  return (matter.libraries ?? []).flatMap((value) => {
    const { libraryId } = value;
    const isWhole = isBelow(libraryId, libraryIds);
    const targets = (value.targets ?? []).filter(({ targetId }) => isWhole || isBelow(targetId, libraryIds));
    if (!isWhole && !targets.length) return [];
    const library = site.get(libraries).find(libraryId);
    return {
      matter,
      batchId,
      batchType,
      regionId,
      regionName: site.get(regions).find(regionId)?.fullName ?? batch?.name ?? '',
      project: site.get(regions).find(regionId.slice(0, PROJECT_ID_LENGTH)),
      libraryId,
      libraryName: library?.name ?? '',
      library,
      party: parties[matter.roleType] ?? 'party',
      userId: matter.creatorUserId,
      userName: matter.checkedUser ?? '',
      date: matter.checkedDate!,
      unitId: value.accountabilityUnitId ?? batch?.accountabilityUnitId,
      unitName: value.accountabilityUnitName ?? batch?.accountabilityUnitName,
      targets,
      points: targets.flatMap(({ values }) => countedPoints(values)),
    };
  });
}

/** The problems that those checks have raised. */
export const problemsIn = (site: Site, scope: ReportScope): Problem[] =>
  checksIn(site, scope).flatMap((check) => {
    const libraries = [{ ...check.matter.libraries[0], targets: check.targets }];
    return problemsOf(site, { ...check.matter, libraries }).map((problem) => {
      const isClosed = problem.rectifyStatus === CLOSED;
      const closedTime = isClosed ? problem.rectifyRecords?.at(-1)?.creationTime : undefined;
      const isLate = dayOf(closedTime ?? now()) > dayOf(problem.rectificationTimeLimit!);
      return { ...problem, check, isClosed, isLate };
    });
  });

/** Of checks or of a target's results, point by point. `failed` includes the burst; without points there is no rate. */
export function tally(found: ({ points: TargetValuePoint[] } | TargetValueRecord)[]) {
  const points = found.flatMap((one) => ('points' in one ? one.points : countedPoints(one.values)));
  const count = (result: number) => points.filter((point) => point.result === result).length;
  const [total, passed] = [points.length, count(PointResult.Pass)];
  return {
    total,
    passed,
    failed: total - passed,
    burst: count(PointResult.Burst),
    rate: total ? passed / total : undefined,
  };
}
