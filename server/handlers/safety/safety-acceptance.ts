/*
 * Reports on two kinds of acceptance, that of equipment and that of building parts. For equipment,
 * each matter is joined with its batch and its library into a row, which serves both the list and
 * the details. For parts, the matters of a batch are taken together, their problems give one
 * status, and the result is merged with the parts recorded earlier. The handlers only read from
 * the site.
 */
import { projectOf, siteOf } from '../../../src/api/region-ids';
import { BatchType, PointResult } from '../../../src/api/v2/checks/batch.model';
import { RectifyStatus, type ProblemResult } from '../../../src/api/v2/checks/problem.model';
import { AcceptanceStatus, type EquipmentTarget } from '../../../src/api/v2/reports/safety-report.model';
import type { EquipmentBatch } from '../../../src/api/v2/safety/hoisting.model';
import { daysLeft, siteTime } from '../../dates';
import { answers } from '../../handlers';
import { page } from '../../page';
import type { Site } from '../../site';
import { libraries } from '../../site/base/libraries';
import { regions } from '../../site/base/regions';
import { isPassed, targetOf, targetValuesOf } from '../../site/quality/batch-checks';
import { batches, matters } from '../../site/quality/batches';
import type { Matter } from '../../site/quality/check-records';
import {
  earlierParts,
  isEquipmentAcceptance,
  isPartAcceptance,
  standingMachines,
} from '../../site/safety/safety-acceptances';
import { problemsOf } from '../../site/quality/problem-results';

/** Every target of the library, also those that were not checked. */
function detailsOf(site: Site, matter: Matter): EquipmentTarget[] {
  // Starts from the library's targets instead of the checked values, so an unchecked target
  // appears with a null result. Only the first library of the matter counts; if it is not found,
  // the list is empty.
  const values = targetValuesOf(matter);
  return (site.get(libraries).find(matter.libraries[0]?.libraryId)?.targets ?? []).map((target) => ({
    ...target,
    targetId: target.id,
    result: values.find(({ targetId }) => targetId === target.id)?.result ?? null,
  }));
}

/**
 * The batch is spread first, so the fields named after it win. If there is no batch, the spread
 * adds nothing, and the library fields fall back to empty text.
 */
function rowOf(site: Site, matter: Matter) {
  const batch = site.get(batches).find(matter.batchId) as EquipmentBatch | undefined;
  const details = detailsOf(site, matter);
  return {
    ...batch,
    matterId: matter.id,
    projectName: site.get(regions).find(projectOf(matter.regionId))?.name ?? '',
    regionName: site.get(regions).find(matter.regionId)?.fullName ?? '',
    libraryId: batch?.libraryId ?? '',
    libraryName: batch?.libraryName ?? '',
    total: details.length,
    result: isPassed(matter) ? PointResult.Pass : PointResult.Burst,
    checkedUser: matter.checkedUser ?? '',
    checkedDate: siteTime(matter.checkedDate),
    details,
  };
}

/** A part stands as its worst problem does. */
function statusOf(problems: ProblemResult[]): number {
  // The states are bits, so one mask covers the three that still call for work.
  const open = problems.filter(
    ({ rectifyStatus }) => rectifyStatus & (RectifyStatus.Open | RectifyStatus.Working | RectifyStatus.Undivided),
  );
  // Overdue is tested before open, because an overdue problem is open as well. With 0 days left a
  // problem is still in time; from -1 on it is overdue, and one such problem settles the status of
  // the part.
  if (open.some(({ creationTime, timeLimit }) => daysLeft(creationTime!, Number(timeLimit)) < 0))
    return AcceptanceStatus.Overdue;
  if (open.length) return AcceptanceStatus.Open;
  // Reached only when no problem is open. One that is submitted or unable keeps the part from
  // being accepted, while a part without problems is accepted at once.
  const isSubmitted = problems.some(
    ({ rectifyStatus }) => rectifyStatus & (RectifyStatus.Submitted | RectifyStatus.Unable),
  );
  return isSubmitted ? AcceptanceStatus.Submitted : AcceptanceStatus.Accepted;
}

export default answers({
  /** Only the first stage of a project has registered machines. */
  'dangerous.queryEngineeringDangerousNew': ({ engineeringId = '' }) =>
    engineeringId.endsWith('00001') ? standingMachines : [],

  'reports.queryEquipmentAcceptance': ({ enterpriseId, RegionId, UnitId, FromDate, ToDate, Skip, Limit }, { site }) => {
    // Rows are built before filtering because the unit comes from the batch. The date is cut to
    // its first ten characters for the upper bound; with the time attached it would sort after the
    // bare day, and checks on the last day would be lost.
    const rows = site
      .get(matters)
      .all((matter) => isEquipmentAcceptance(matter) && matter.regionId.startsWith(RegionId || siteOf(enterpriseId)))
      .map((matter) => rowOf(site, matter))
      .filter(({ accountabilityUnitId }) => !UnitId || accountabilityUnitId === UnitId)
      .filter(({ checkedDate }) => checkedDate >= (FromDate ?? '') && (!ToDate || checkedDate.slice(0, 10) <= ToDate))
      .sort((one, other) => other.checkedDate.localeCompare(one.checkedDate));
    return page(rows, Skip, Limit);
  },

  'reports.queryEquipmentAcceptanceDetails': ({ matterId }, { site }) =>
    site
      .get(matters)
      .all(({ id }) => id === matterId)
      .map((matter) => {
        const row = rowOf(site, matter);
        // Gives one entry per measured point, so a target with three points appears three times. A
        // target without a formula gets 1.
        const values = targetValuesOf(matter).flatMap((value) =>
          value.values.map((point) => ({
            targetId: value.targetId,
            formula: targetOf(site, value).formula ?? 1,
            values: point.values.join(','),
          })),
        );
        // The name of the library replaces any name that came with the batch.
        return { ...row, name: row.libraryName, remark: matter.remark, values };
      }),

  'reports.safetyAcceptance': ({ batchType, regionId = '', categoryId }, { site }) => {
    if (Number(batchType) !== BatchType.SafetyAcceptance) return [];
    const checks = site.get(matters).all((matter) => isPartAcceptance(matter) && matter.regionId.startsWith(regionId));
    // `find` returns the first matter of a batch, so the comparison by identity keeps exactly one
    // matter for each batch.
    const firstOfEach = checks.filter((matter) => checks.find(({ batchId }) => batchId === matter.batchId) === matter);
    // Region and category come from the first matter, but the status takes in the problems of all
    // matters in the batch, so a later check can still change it.
    const uploaded = firstOfEach.map(({ batchId, regionId: regionid, libraries: [library] }) => ({
      regionid,
      categoryId: library?.libCategoryId ?? '',
      rectifyStatus: statusOf(checks.filter((one) => one.batchId === batchId).flatMap((one) => problemsOf(site, one))),
    }));
    // An uploaded part replaces the earlier one with the same region and category; otherwise the
    // part would be listed twice.
    const earlier = site
      .get(earlierParts)
      .filter(({ regionid }) => regionid.startsWith(regionId))
      .filter((row) => !uploaded.some((one) => one.regionid === row.regionid && one.categoryId === row.categoryId));
    return [...earlier, ...uploaded].filter((row) => !categoryId || row.categoryId === categoryId);
  },
});
