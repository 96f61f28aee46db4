/*
 * Builds the paged lists of the quality and safety reports. Each query maps its own parameter
 * names to a report scope, fetches checks with `checksIn`, groups or flattens them into rows, and
 * lets `page` cut the result last. The order of the checks matters throughout: they are taken as
 * oldest first, so the end of a group is its latest check, and lists are reversed or sorted to
 * show the latest first. The summary by library also merges in rows made from piles, which do not
 * come from checks.
 */
import { siteOf } from '../../../src/api/region-ids';
import { BatchType, PointResult } from '../../../src/api/v2/checks/batch.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import type { CheckSummaryRow, QualityReportRow } from '../../../src/api/v2/reports/quality-report.model';
import { groupedBy } from '../../../src/core/values/grouped-by';
import { answers } from '../../handlers';
import { page } from '../../page';
import type { Site } from '../../site';
import { categories, libraries } from '../../site/base/libraries';
import { regions } from '../../site/base/regions';
import { files } from '../../site/files';
import { isPassed, isTargetPassed, mattersOf, targetOf, targetValuesOf } from '../../site/quality/batch-checks';
import { pileCheckTime, pilesOf } from '../../site/quality/piles';
import { checksIn, isBelow, isWithin, tally, type Check, type ReportScope } from '../../site/reports/report-figures';

/**
 * Compared with the `roleType` of a matter in `fieldNames`.
 */
const PROJECT_LEVEL = 16;
/** The developer's project is one of his levels, and has fields of its own as well. */
function fieldNames({ party, matter }: Check): string[] {
  // The prefixes of the row fields that a check fills. The party 'party' is written as 'partyA',
  // and the other parties keep their own name.
  if (party !== 'party') return [party];
  return matter.roleType === PROJECT_LEVEL ? ['partyA', 'project'] : ['partyA'];
}

/** Of all checks of one library in one batch. */
function qualityRow(site: Site, checks: Check[]): QualityReportRow {
  // Filled check by check, so the checks must come with the oldest first: later ones overwrite
  // what earlier ones wrote.
  const fields: Record<string, unknown> = {};
  for (const check of checks)
    for (const party of fieldNames(check)) {
      // One failed target is enough to fail the check.
      const hasPassed = check.targets.every((value) => isTargetPassed(site, value));
      // The first check of a party fills both the First and the Last fields, and each later one
      // only the Last. After three checks, First holds the first and Last the third, and a party
      // with a single check still has both. The test has to run before the fields are assigned.
      // Note that the percentage of 'partyA' is stored under the prefix 'party', unlike its other
      // fields.
      for (const turn of `${party}FirstDate` in fields ? ['Last'] : ['First', 'Last'])
        Object.assign(fields, {
          [`${party}${turn}Date`]: check.date,
          [`${party}${turn}UserName`]: check.userName,
          [`${party}${turn}ResultStatusDescription`]: hasPassed ? '合格' : '不合格',
          [`${party === 'partyA' ? 'party' : party}${turn}ResultPercent`]: tally([check]).rate,
        });
      // Adds up the points over repeated checks: a batch of 12 points checked twice by one party
      // gives 24.
      fields[`${party}ResultTotal`] = Number(fields[`${party}ResultTotal`] ?? 0) + check.points.length;
    }
  // The checks share batch and library, so the first can speak for the group. The batch's id
  // becomes the id of the row.
  const [{ batchId: id, regionId, regionName, libraryId, libraryName }] = checks;
  return { ...fields, id, regionId, regionName, libraryId, libraryName };
}

function categoryName(site: Site, libraryId: string): string {
  // The id of a library begins with that of its category, so the first category whose id is a
  // prefix gives the name. Without one the name is empty.
  const [top] = site.get(categories).all(({ id }) => libraryId.startsWith(id));
  return top?.name ?? '';
}

/**
 * Rounded down, so that 100% appears only when nothing is missing: 199 of 200 gives 99%. `whole`
 * must not be 0; the callers pass the size of a group, which has at least one member.
 */
const percent = (part: number, whole: number) => `${Math.floor((100 * part) / whole)}%`;

/** A batch is complete once the supervision has passed it. */
function acceptedRows(site: Site, scope: ReportScope): CheckSummaryRow[] {
  // The batch type is set after the spread, so it holds whatever the scope brings along.
  const checks = checksIn(site, { ...scope, batchType: BatchType.ProcedureAcceptance });
  // One row for each pair of region and library.
  return groupedBy(checks, ({ regionId, libraryId }) => regionId + libraryId).map((ofPlace) => {
    // The latest check gives the user and the time of the row, whatever batch it belongs to.
    const { regionId, regionName, libraryId, libraryName, userName, date } = ofPlace.at(-1)!;
    // A batch can have several checks here, so its id is first made unique and the batch counts
    // once. Its latest matter of role type 1 decides. A batch without such a matter gives
    // undefined, which still counts in the total but not as complete: with 3 batches of which 2
    // are passed, the rate is 66%.
    const verdicts = [...new Set(ofPlace.map(({ batchId }) => batchId))].map((batchId) =>
      mattersOf(site, batchId).findLast(({ roleType }) => roleType === 1),
    );
    return {
      regionId,
      regionFullName: regionName,
      categoryName: categoryName(site, libraryId),
      libraryId,
      libraryName,
      totalNum: verdicts.length,
      compeleteRate: percent(verdicts.filter((matter) => matter && isPassed(matter)).length, verdicts.length),
      checkUserName: userName,
      checkTime: date,
    };
  });
}

/** A pile is complete when all its items are accepted. */
function pileRows(
  site: Site,
  { enterpriseId, regionIds, libraryIds, fromDate, toDate }: ReportScope,
): CheckSummaryRow[] {
  // One time stands for all piles, so a period that does not contain it leaves out the pile rows
  // altogether.
  const checkTime = pileCheckTime();
  if (!isWithin(checkTime, fromDate, toDate)) return [];
  // Without regions in the scope, the site of the enterprise sets the limit. Piles are then
  // grouped by library within each pile region, and the libraries asked for are applied to the
  // finished rows.
  return site
    .get(regions)
    .all(({ id, regionType }) => regionType === RegionType.Pile && isBelow(id, regionIds || siteOf(enterpriseId)))
    .flatMap(({ id: regionId, fullName }) =>
      groupedBy(pilesOf(site, regionId), ({ libraryId }) => libraryId).map((piles) => {
        const libraryId = piles[0].libraryId!;
        return {
          regionId,
          regionFullName: fullName,
          categoryName: categoryName(site, libraryId),
          libraryId,
          libraryName: site.get(libraries).find(libraryId)!.name,
          totalNum: piles.length,
          compeleteRate: percent(piles.filter((pile) => pile.targetTotal === pile.targetNumber1).length, piles.length),
          checkUserName: '何文静',
          checkTime,
        };
      }),
    )
    .filter(({ libraryId }) => isBelow(libraryId, libraryIds));
}

/** A safety measurement names no library: that is the one to which its target belongs. */
const libraryName = (site: Site, libraryId = '') => site.get(libraries).find(libraryId)?.name ?? '';

/* In every list what was checked last comes first. */
export default answers({
  /** Dates and users choose the batches; a row then shows every party's checks. */
  'reports.coreBatchsReoprt': ({ creatorUserIds, mySelf, fromDate, toDate, Skip, Limit, ...scope }, { site, user }) => {
    // Users named in the request go before `mySelf`, which stands for the signed-in user only when
    // none are named.
    const userIds = creatorUserIds || (mySelf === '1' ? String(user.id) : '');
    // Date and user must fit the same check: one check in the period and another by the user do
    // not select a batch between them.
    const isAsked = ({ date, userId }: Check) =>
      isWithin(date, fromDate, toDate) && (!userIds || userIds.split(',').includes(userId));
    // `scope` holds neither the dates nor the users, which were taken out above. Passing them on
    // would drop the other checks of a chosen batch, and its First and Last fields would then be
    // wrong.
    const checks = checksIn(site, scope).filter(({ points }) => points.length);
    // One fitting check keeps the whole group. The groups are then sorted by the date of their
    // last check, also when that is not the one that fitted.
    const found = groupedBy(checks, ({ batchId, libraryId }) => batchId + libraryId)
      .filter((ofBatch) => ofBatch.some(isAsked))
      .sort((one, other) => other.at(-1)!.date.localeCompare(one.at(-1)!.date));
    return page(
      found.map((ofBatch) => qualityRow(site, ofBatch)),
      Skip,
      Limit,
    );
  },

  'reports.checkSummaryLibrarys': (asked, { site }) => {
    const { enterpriseId, RegionIds: regionIds, LibraryIds: libraryIds, FromDate: fromDate, ToDate: toDate } = asked;
    const scope = { enterpriseId, regionIds, libraryIds, fromDate, toDate };
    // The two kinds of rows are merged before sorting and paging, so that a page is cut from the
    // common order.
    const rows = [...pileRows(site, scope), ...acceptedRows(site, scope)];
    rows.sort((one, other) => other.checkTime.localeCompare(one.checkTime));
    return page(rows, asked.Skip, asked.Limit);
  },

  /** An example is a point that has passed and was photographed. */
  'reports.excellentPractice': (asked, { site }) => {
    const { enterpriseId, BatchType: batchType, RegionId: regionIds, LibraryId: libraryIds } = asked;
    // Collected once, so that testing a point is a single lookup.
    const photographed = new Set(
      site
        .get(files)
        .all()
        .map(({ group }) => group),
    );
    const scope = { enterpriseId, batchType, regionIds, libraryIds, fromDate: asked.StartDate, toDate: asked.EndDate };
    // A check is repeated once for each of its points that qualifies, which makes the length of a
    // group a count of points: a check with three such points adds 3 to `totalNum`. Checks without
    // a unit are left out.
    const examples = checksIn(site, scope)
      .filter(({ unitId }) => unitId)
      .flatMap((check) =>
        check.points
          .filter(({ result, groupId }) => result === PointResult.Pass && groupId && photographed.has(groupId))
          .map(() => check),
      )
      .reverse();
    // The key holds unit, project and library. The pattern reads the first check and the length
    // straight from the group's array, so names and batch type are those of that one check.
    const rows = groupedBy(examples, ({ unitId, project, libraryId }) => [unitId, project?.id, libraryId].join()).map(
      ({ 0: check, length }) => ({
        enterpriseName: check.unitName ?? '',
        projectName: check.project?.name ?? '',
        libraryName: check.libraryName,
        totalNum: length,
        batchType: check.batchType,
      }),
    );
    return page(rows, asked.Skip, asked.Limit);
  },

  'reports.queryRoutineExamination': (asked, { site }) => {
    // The request names its filters differently from the scope: `CategoryId` limits the libraries,
    // and `TimeSt` and `TimeEd` are the period.
    const checks = checksIn(site, {
      enterpriseId: asked.enterpriseId,
      batchType: asked.BatchType,
      regionIds: asked.RegionId,
      libraryIds: asked.CategoryId,
      userIds: asked.CreatorUserId,
      roleType: asked.RoleType,
      fromDate: asked.TimeSt,
      toDate: asked.TimeEd,
    });
    // One row for each target, so a check of three targets gives three rows, and paging counts
    // rows and not checks. The name falls back to that of the first point, then to empty text.
    const rows = checks.reverse().flatMap(({ batchId, matter, regionId, regionName, targets, userName, date }) =>
      targets.map((value) => ({
        batchId,
        matterId: matter.id,
        regionId,
        regionName,
        libraryId: value.libraryId,
        targetId: value.targetId,
        targetName: targetOf(site, value).name ?? value.values[0]?.targetName ?? '',
        tagFormula: targetOf(site, value).formula,
        creatorUserName: userName,
        creationTime: date,
      })),
    );
    return page(rows, asked.Skip, asked.Limit);
  },

  /** The tags are the kinds of measurement, of which the business is one. */
  'reports.regionSafetyReport': (asked, { site }) => {
    // `targetId` is used as a library filter here.
    const { enterpriseId, regionId: regionIds, targetId: libraryIds, FromDate: fromDate, ToDate: toDate } = asked;
    // Both are bit flags, and the result is what they have in common: 12 with tags 4 leaves 4,
    // while 3 with tags 4 leaves 0. Missing tags become -1, which has all bits set and so keeps
    // the batch type unchanged.
    const batchType = Number(asked.batchType) & Number(asked.tags || -1);
    // Zero means that no asked type is left, so the list is empty and `checksIn` is not asked.
    const checks = batchType
      ? checksIn(site, { enterpriseId, batchType, regionIds, libraryIds, fromDate, toDate })
      : [];
    // Each check is tallied alone, so the rate is that of this one row.
    const rows = checks.reverse().map((check) => ({
      batchId: check.batchId,
      matterId: check.matter.id,
      regionId: check.regionId,
      regionName: check.regionName,
      accountabilityUnitName: check.unitName,
      roleType: check.matter.roleType,
      creatorUserName: check.userName,
      creationTime: check.date,
      rate: tally([check]).rate,
    }));
    return page(rows, asked.Skip, asked.Limit);
  },

  'reports.safetyReportTargetDetailReport': ({ batchId, matterId }, { site }) =>
    mattersOf(site, batchId)
      .filter(({ id }) => id === matterId)
      .flatMap(targetValuesOf)
      .map((value) => {
        // The library's name is looked up by the target's `libraryId`, while the row's own
        // `libraryId` is that of the value.
        const target = targetOf(site, value);
        // `tally` is given the single value, so total and rate cover this target only.
        const { total: totalNum, rate } = tally([value]);
        return {
          libraryId: value.libraryId,
          libraryName: libraryName(site, target.libraryId),
          targetId: value.targetId,
          targetName: target.name ?? '',
          tagFormula: target.formula ?? 1,
          totalNum,
          rate,
        };
      }),
});
