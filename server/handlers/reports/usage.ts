/*
 * Counts how much the app is used, by place, by stage and by person. The main report builds a tree
 * of companies, projects and stages, and `usageOf` works out the same columns for each node from
 * checks, problems, deliveries, photos, lorries and piles. Region ids carry the hierarchy: the id
 * of a place begins the ids of what lies in it, so prefix tests select its parts. The remaining
 * queries group checks or problems by stage, user or name, and all share the mapping in `scopeOf`.
 */
import { projectOf, stageOf } from '../../../src/api/region-ids';
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import type { UsageRow } from '../../../src/api/v2/system/app-usage.model';
import { groupedBy } from '../../../src/core/values/grouped-by';
import { daysFromNow } from '../../dates';
import { answers } from '../../handlers';
import type { Site } from '../../site';
import { enterpriseTree } from '../../site/base/organisation';
import { people } from '../../site/base/people';
import { projectsOf, regions } from '../../site/base/regions';
import { files } from '../../site/files';
import { materialBatches } from '../../site/quality/material-batches';
import { pileCheckTime, pilesOf } from '../../site/quality/piles';
import {
  checksIn,
  isWithin,
  problemsIn,
  tally,
  type Check,
  type Party,
  type ReportScope,
} from '../../site/reports/report-figures';

/**
 * The parameter names as the requests spell them; `scopeOf` turns them into those of a scope.
 */
type Asked = { enterpriseId: string; Regionids?: string; FromDate?: string; ToDate?: string };

/**
 * What is missing stays undefined. Callers spread this first and then set what they narrow, such
 * as the region of a row.
 */
const scopeOf = ({ enterpriseId, Regionids, FromDate, ToDate }: Asked): ReportScope => ({
  enterpriseId,
  regionIds: Regionids,
  fromDate: FromDate,
  toDate: ToDate,
});

/**
 * Counts people and not checks: five checks by two users of the party give 2.
 */
const usersOf = (checks: Check[], party: Party) =>
  new Set(checks.filter((check) => check.party === party).map(({ userId }) => userId)).size;

/** Of one row of the usage by stages; what was checked of a project as a whole has a row of its own. */
const checksAt = (site: Site, asked: Asked, narrowed: Partial<ReportScope>) =>
  checksIn(site, { ...scopeOf(asked), ...narrowed }).filter(({ regionId }) => stageOf(regionId) === asked.Regionids);

/** One company, project or stage. */
type Place = ReportScope & { regionIds: string };

/**
 * Takes the regions of one type whose id begins with that of the place, at whatever depth they
 * lie.
 */
const partsOf = (site: Site, { regionIds }: Place, type: number) =>
  site
    .get(regions)
    .beginning('id', regionIds)
    .filter(({ regionType }) => regionType === type);

/** The groups of the photos of a site begin with the id of its project or stage. */
const sitePhotos = (site: Site, { regionIds, fromDate, toDate }: Place) =>
  site
    .get(files)
    .beginning('group', regionIds)
    .filter(
      ({ group, type, creationTime }) =>
        /^\w{15,}-/.test(group) && type.startsWith('image') && isWithin(String(creationTime), fromDate, toDate),
    );

/** The lorries that the gate has counted out of each foundation pit, from yesterday backwards. */
const LORRIES = [42, 56, 0, 61, 48, 53, 37, 44, 58, 29];

/**
 * The index is the day counted back, so 0 is yesterday. A period of the last three days gives 42 +
 * 56 + 0 = 98 for each pit, and 196 for a place with two. Days beyond the end of the table add
 * nothing.
 */
const lorries = (site: Site, place: Place) =>
  partsOf(site, place, RegionType.FoundationPit).length *
  LORRIES.filter((_, day) => isWithin(daysFromNow(-1 - day), place.fromDate, place.toDate)).reduce(
    (sum, count) => sum + count,
    0,
  );

/** Those of which anything was accepted, on the drawings with which the site begins or since. */
function acceptedPiles(site: Site, place: Place, procedures: Check[]): number {
  // The piles on the drawings share one check time, so they count either all together or not at
  // all for the period.
  const isSeen = isWithin(pileCheckTime(), place.fromDate, place.toDate);
  // Both sources are reduced to the same key, the id of the pile region followed by that of the
  // point. The `procedures` have already been limited to the period by the caller, so only the
  // drawings need `isSeen`.
  const piles = partsOf(site, place, RegionType.Pile).flatMap(({ id }) =>
    [
      ...pilesOf(site, id).filter(({ targetTotal }) => isSeen && targetTotal),
      ...procedures.filter(({ regionId }) => regionId.startsWith(id)).flatMap(({ points }) => points),
    ].map(({ geomeryPointId }) => id + geomeryPointId),
  );
  // The set counts a pile once, even if it is on the drawings and was also accepted in several
  // procedures.
  return new Set(piles).size;
}

/** In the order of the report's columns. */
function usageOf(site: Site, scope: Place): UsageRow['items'] {
  // The batch type comes after the spread, so each column sets its own over the same place and
  // period.
  const checks = (batchType: number) => checksIn(site, { ...scope, batchType });
  const problems = (batchType: number) => problemsIn(site, { ...scope, batchType }).length;
  // Kept in a variable because two columns need it: the number of procedures and the accepted
  // piles.
  const procedures = checks(BatchType.ProcedureAcceptance | BatchType.ProcedureCheck);
  // Deliveries are not checks, so region and period are tested here by hand.
  const deliveries = site
    .get(materialBatches)
    .all(
      ({ regionId, creationTime }) =>
        regionId.startsWith(scope.regionIds) && isWithin(creationTime, scope.fromDate, scope.toDate),
    );
  // The position is the only link between a count and its column, so entries must not be moved or
  // left out. Units differ too: `tally` columns count points, others count checks, problems,
  // photos or lorries.
  return [
    tally(checks(BatchType.Measurement)).total,
    procedures.length,
    deliveries.length,
    problems(BatchType.DailyInspection),
    problems(BatchType.SafetyInspection),
    tally(checks(BatchType.SafetyAcceptance)).total,
    sitePhotos(site, scope).length,
    problems(BatchType.SpecialCheck),
    lorries(site, scope),
    acceptedPiles(site, scope, procedures),
  ].map((count) => ({ count }));
}

/**
 * The largest group comes first. Rows are joined by name alone, so two people of the same name
 * make one entry.
 */
const ranked = <Row>(rows: Row[], nameOf: (row: Row) => string) =>
  groupedBy(rows, nameOf)
    .map((group) => ({ name: nameOf(group[0]), number: group.length }))
    .sort((one, other) => other.number - one.number);

export default answers({
  'appUsed.usedReport': (asked, { site }) => {
    // `regionIds` is set after the spread to replace the regions of the request with this row's
    // own place.
    const row = ({ id, name }: { id: string; name: string }, children: UsageRow[] = []): UsageRow => ({
      name,
      items: usageOf(site, { ...scopeOf(asked), regionIds: id }),
      children,
    });
    // A project's figures are counted afresh from its own id and are not the sum of its stages.
    // What was checked of the project as a whole therefore appears in its row and in none of its
    // children.
    const projects = (companyId: string) =>
      projectsOf(site.get(regions), companyId).map((project) =>
        row(
          project,
          project.children.map((stage) => row(stage)),
        ),
      );
    // Companies are two levels below the root of the tree.
    const companies = enterpriseTree(asked.enterpriseId).children.flatMap(({ children }) => children);
    return companies.map((company) => row(company, projects(company.id)));
  },

  'reports.querySoftOptionStatistics': (asked, { site }) =>
    groupedBy(checksIn(site, scopeOf(asked)), ({ regionId }) => stageOf(regionId))
      .map((checks) => {
        // The group was formed by stage, so any of its checks gives the right project and stage;
        // the first is taken.
        const [{ regionId, project }] = checks;
        return {
          projectId: projectOf(regionId),
          projectName: project?.name ?? '',
          regionId: stageOf(regionId),
          regionName: site.get(regions).find(stageOf(regionId))?.name ?? '',
          mainNum: usersOf(checks, 'main'),
          superNum: usersOf(checks, 'super'),
          partyNum: usersOf(checks, 'party'),
        };
      })
      .sort((one, other) => one.regionId.localeCompare(other.regionId)),

  'reports.querySoftOptionStatisticsByPerson': (asked, { site }) =>
    groupedBy(checksAt(site, asked, { roleType: asked.roleType }), ({ userId }) => userId).map((checks) => {
      const [{ userId, userName }] = checks;
      // Someone who is not among the people still gets a row, with the name noted on the check and
      // an empty phone.
      const person = site.get(people).find(userId);
      return {
        id: asked.Regionids ?? '',
        creatorUserId: userId,
        userName: person?.name ?? userName,
        phone: person?.mobile ?? '',
        num: checks.length,
      };
    }),

  'reports.querySoftOptionStatisticsByPersonDetail': (asked, { site }) =>
    checksAt(site, asked, { userIds: asked.creatorUserId })
      .map(({ batchType, regionName, userName, date }) => ({
        batchType,
        regionName,
        creatorUserName: userName,
        creationTime: date,
      }))
      .reverse(),

  'safe.getInspection': (scope, { site }) => {
    // The two batch types are joined as flags, and both rankings are made from this one list. A
    // problem is ranked by its description, or by its target's name if it has none.
    const problems = problemsIn(site, { ...scope, batchType: BatchType.HazardSource | BatchType.SafetyInspection });
    return {
      members: ranked(problems, ({ check }) => check.userName),
      problems: ranked(problems, ({ targetName, description }) => description || targetName),
    };
  },
});
