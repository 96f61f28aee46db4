/*
 * Builds the inspection report from stored matters and stores the locations sent for picket
 * checks. The matters are grouped into inspections, each group becomes one row, and the filters
 * run on the finished rows because pass status and closing state exist only there. Within a row,
 * each checked item becomes one line, or one line per problem point. Whether a problem is closed
 * is read from the rectification records, found by an id made of matter, target and point.
 */
import dayjs from 'dayjs';
import { siteOf } from '../../../src/api/region-ids';
import type { LibraryValueRecord } from '../../../src/api/v2/checks/batch.model';
import { RectifyAction } from '../../../src/api/v2/checks/problem.model';
import { ClosingState, InspectionResult } from '../../../src/api/v2/reports/safety-report.model';
import { isPicketCheck } from '../../../src/core/inspections/picket-checks';
import { groupedBy } from '../../../src/core/values/grouped-by';
import { siteTime } from '../../dates';
import { answers } from '../../handlers';
import type { Site } from '../../site';
import { categories, libraries } from '../../site/base/libraries';
import { regions } from '../../site/base/regions';
import { INSPECTION_TYPES } from '../../site/checks/site-safety';
import { batches, matters, rectifications } from '../../site/quality/batches';
import { problemId, type Matter } from '../../site/quality/check-records';
import { inspectionLocations } from '../../site/safety/inspections';

/**
 * Typed as `unknown[]` so that `includes` accepts a step's status whatever its declared type.
 */
const CLOSING: unknown[] = [RectifyAction.Close, RectifyAction.ConfirmUnable, RectifyAction.ConfirmDone];

/** A picket check stands alone; a period's inspection is all that was uploaded for it. */
const inspections = (site: Site) =>
  groupedBy(
    site.get(matters).all(({ batchType }) => INSPECTION_TYPES.includes(batchType)),
    ({ batchType, id, batchId }) => (isPicketCheck(batchType) ? id : batchId),
  );

/** A line for each problem, or one for an item without any. */
function linesOf(site: Site, value: LibraryValueRecord) {
  // A missing pass status counts as 0 and so leads to a single plain line.
  const { matterId, libraryId, passStatus = 0 } = value;
  const library = site.get(libraries).find(libraryId);
  // The common part of the lines. A problem line overrides the id, the group, `targetValueId` and
  // `enterpriseType`; the empty `targetValueId` left here is how `reportRow` tells a plain result
  // from a problem.
  const line = {
    id: `${matterId}-${libraryId}`,
    libraryId,
    lib_LibraryName: library?.name ?? '',
    lib_CategoryId: library?.categoryId ?? '',
    lib_CategoryName: site.get(categories).find(library?.categoryId)?.name ?? '',
    passStatus,
    groupId: value.groupId ?? '',
    /** Whether the problem is closed. */
    enterpriseType: 0,
    targetValueId: '',
  };
  if (passStatus !== InspectionResult.Problem) return [line];
  // A problem item gives as many lines as its targets have points, so one with two targets of two
  // points each gives four.
  return value.targets.flatMap(({ targetId, values }) =>
    values.map(({ id: pointId, groupId }) => {
      const id = problemId(matterId, targetId, pointId);
      // A problem without any rectification record has no steps and therefore counts as open.
      const steps = site.get(rectifications).find(id)?.records ?? [];
      // One closing step anywhere in the records is enough, whatever steps follow it.
      const isClosed = steps.some(({ status }) => CLOSING.includes(status));
      return {
        ...line,
        id,
        groupId,
        targetValueId: id,
        enterpriseType: isClosed ? ClosingState.Closed : ClosingState.Open,
      };
    }),
  );
}

/**
 * Merges the checks of one inspection into a row. Plain results are compared with all lines of the
 * same library: a pass followed by a problem leaves only the problem, while a problem followed by
 * a pass leaves both. The list must not be empty, and its order matters, as the last check gives
 * the ids and the end time.
 */
function reportRow(site: Site, checks: Matter[]) {
  const last: Matter & { groupId?: string } = checks.at(-1)!;
  const { id, batchId, batchType, regionId, creatorUserId, groupId = '' } = last;
  // A later result replaces an earlier one, but no problem.
  const matterLibrary = checks
    .flatMap(({ libraries }) => libraries.flatMap((value) => linesOf(site, value)))
    .filter(
      (line, index, all) =>
        line.targetValueId || index === all.findLastIndex((one) => one.libraryId === line.libraryId),
    );
  // Names come from the attendees alone, whereas `checkerIds` below also holds the creator of each
  // check, so filtering by a creator works even if that person is not named.
  const checkers = checks.flatMap(({ attendUsers = [] }) => attendUsers.map(({ userName }) => userName));
  // A picket check carries its start in `tags`; any other inspection starts with the date of its
  // first check.
  const start = siteTime(isPicketCheck(batchType) ? last.tags : checks[0].checkedDate);
  const regionName = site.get(regions).find(regionId)?.fullName ?? '';
  // Repeated names are joined once, and `checkedUser` stands in when no attendee is known. The 0
  // in `Math.max` keeps a row without lines from getting -Infinity. One open line is enough to
  // make the whole row open.
  return {
    id,
    batchId,
    batchType,
    regionId,
    creatorUserId,
    groupId,
    region: regionName,
    regionName,
    checkedDate: dayjs(start).format('YYYY-MM-DD'),
    checkedTime: dayjs(start).format('YYYY-MM-DD HH:mm'),
    checkerIds: checks.flatMap(({ attendUsers = [], creatorUserId }) => [
      creatorUserId,
      ...attendUsers.map(({ userId }) => String(userId)),
    ]),
    endTime: siteTime(last.checkedDate),
    creationTime: siteTime(last.checkedDate),
    timeType: Number(last.options ?? 0),
    teamName: site.get(batches).find(batchId)?.teamName ?? '',
    checkedUsers: [...new Set(checkers)].join() || (last.checkedUser ?? ''),
    passStatus: Math.max(0, ...matterLibrary.map(({ passStatus }) => passStatus)),
    options: matterLibrary.some((line) => line.enterpriseType === ClosingState.Open)
      ? ClosingState.Open
      : ClosingState.Closed,
    matterLibrary,
  };
}

/**
 * A missing, zero or non-numeric mask lets everything through, and so does a value without bits.
 * Mask 6 accepts 4, since 6 & 4 is 4, but refuses 1, since 6 & 1 is 0.
 */
const hasBit = (mask: string | undefined, bits: number) => !Number(mask) || !bits || !!(Number(mask) & bits);
const beginsWithOne = (ids: string | undefined, id: string) => !ids || ids.split(',').some((one) => id.startsWith(one));

export default answers({
  'reports.queryThreeLevelInspectionReport': (asked, { site, user }) => {
    const { enterpriseId, BatchId, FromDate, ToDate, LibraryCategoryIds, CheckedUsers, MySelf } = asked;
    // Both end days are included. `MySelf` compares with the creator of the inspection's last
    // check. The times can be sorted as text because they run from year to minute.
    const rows = inspections(site)
      .map((checks) => reportRow(site, checks))
      .filter(
        (row) =>
          siteOf(row.regionId) === siteOf(enterpriseId) &&
          (!BatchId || row.batchId === BatchId) &&
          hasBit(asked.BatchType, row.batchType) &&
          hasBit(asked.Options, row.options) &&
          hasBit(asked.PassStatus, row.passStatus) &&
          beginsWithOne(asked.RegionIds, row.regionId) &&
          (!LibraryCategoryIds ||
            row.matterLibrary.some(({ libraryId }) => beginsWithOne(LibraryCategoryIds, libraryId))) &&
          (!CheckedUsers || CheckedUsers.split(',').some((id) => row.checkerIds.includes(id))) &&
          (!['1', 'true'].includes(MySelf ?? '') || row.creatorUserId === String(user.id)) &&
          (!FromDate || !dayjs(row.checkedDate).isBefore(FromDate, 'day')) &&
          (!ToDate || !dayjs(row.checkedDate).isAfter(ToDate, 'day')),
      )
      .sort((one, other) => other.checkedTime.localeCompare(one.checkedTime));
    // Without a limit the rest of the rows is returned; `totalNum` counts the rows before the page
    // is cut.
    const skip = Number(asked.Skip ?? 0);
    return { items: rows.slice(skip, skip + Number(asked.Limit ?? rows.length)), totalNum: rows.length };
  },

  'safe.postPicketCheckLocationInfo': ({ body }, { site }) => {
    site.get(inspectionLocations).put(body);
    return true;
  },
});
