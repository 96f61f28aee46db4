/*
 * Answers three report queries from the problems and checks of a site. Two of them go through
 * `problemsBehind`: `problemsIn` finds the problems of the scope, `isCounted` and the region and
 * unit tests narrow them, and `detailOf` turns each into a row before `page` cuts the list. The
 * third walks from the matters of a batch through their target values to single points, and joins
 * each point to its problem by id. `isCounted` is exported with the same `countOf` behind it, so a
 * count made with it agrees with the list shown here.
 */
import { PointResult } from '../../../src/api/v2/checks/batch.model';
import { RectifyAction, RectifyStatus } from '../../../src/api/v2/checks/problem.model';
import { ProblemOffCountType, type ProblemOffDetail } from '../../../src/api/v2/reports/problem-report.model';
import { answers } from '../../handlers';
import { page } from '../../page';
import type { Site } from '../../site';
import { mattersOf, targetOf, targetValuesOf } from '../../site/quality/batch-checks';
import { problemId, type Matter } from '../../site/quality/check-records';
import { isBelow, problemsIn, type Problem, type ReportScope } from '../../site/reports/report-figures';
import { CLOSED, problemsOf } from '../../site/quality/problem-results';

/** How the reports say whether a problem is closed. */
const Closing = { Open: 1, Closed: 2, Unable: 4 } as const;

/** Every problem is in exactly one of the counts beside the total. */
function countOf({ isClosed, isLate, rectifyStatus }: Problem): number {
  // The order of the tests decides. A closed problem counts as closed even if it was late or still
  // carries an answer's status.
  if (isClosed) return ProblemOffCountType.Closed;
  // The status is tested as bit flags, so either of the two is enough. This comes before the test
  // of lateness: a late problem that has been answered counts as submitted, not as overdue.
  if (rectifyStatus & (RectifyStatus.Submitted | RectifyStatus.Unable)) return ProblemOffCountType.Submitted;
  return isLate ? ProblemOffCountType.Overdue : ProblemOffCountType.Open;
}

/** Whether a problem is among those of a `ProblemOffCountType`. */
export const isCounted = (type: string | number | undefined, problem: Problem) =>
  [ProblemOffCountType.All, countOf(problem)].includes(Number(type ?? ProblemOffCountType.All));

/**
 * Reads the records as a history with the oldest first: the first names the unit that raised the
 * problem, the last answer gives the rectification, and the very last record gives the closing.
 * Without a matching record the fields concerned stay undefined.
 */
function detailOf(problem: Problem): ProblemOffDetail {
  const { check, isClosed, rectifyRecords: records = [] } = problem;
  // Searched from the end, so a problem that was answered, sent back and answered again shows its
  // newest answer.
  const answer = records.findLast(({ status }) => status === RectifyAction.Submit || status === RectifyAction.Unable);
  const closing = isClosed ? records.at(-1) : undefined;
  // This falls back to `Submitted` even where there is no answer at all, so the row uses it only
  // after testing `answer`. A problem closed without an answer is given `RectifyStatus.Open`
  // instead.
  const answered = answer?.status === RectifyAction.Unable ? RectifyStatus.Unable : RectifyStatus.Submitted;
  // Has a meaning for closed problems only; the row takes `Closing.Open` for the others.
  const closed = closing?.status === RectifyAction.ConfirmUnable ? Closing.Unable : Closing.Closed;
  return {
    batchId: check.batchId,
    matterId: check.matter.id,
    regionId: problem.regionId,
    regionName: problem.regionName,
    libraryId: check.libraryId,
    categoryLibraryName: check.library?.name,
    targetId: problem.targetId,
    targetName: problem.targetName,
    geomeryPointId: problem.geomeryPointId,
    creatorUnitName: records[0]?.enterpriseName,
    creatorUserName: check.userName,
    creationTime: check.date,
    rectificationUnitName: answer?.enterpriseName,
    rectificationUserName: answer?.creatorUserName,
    rectificationDate: answer?.creationTime,
    closeUnitName: closing?.enterpriseName,
    closeUserName: closing?.creatorUserName,
    closeDate: closing?.creationTime,
    status: isClosed ? closed : Closing.Open,
    rectifyStatus: isClosed ? (answer ? answered : RectifyStatus.Open) : problem.rectifyStatus,
  };
}

/**
 * The values come as text or not at all. `isCounted` makes `Type` a number and takes a missing one
 * as `All`.
 */
interface Count {
  Type?: string;
  AccountabilityUnitId?: string;
  ProjectId?: string;
  Skip?: string;
  Limit?: string;
}

/** The latest first. A row without a unit stands for the problems that nobody answers for yet. */
function problemsBehind(site: Site, scope: ReportScope, { Type, AccountabilityUnitId, ProjectId, Skip, Limit }: Count) {
  // A missing unit on either side is compared as empty text. Leaving out `AccountabilityUnitId`
  // thus selects the problems without a unit, not those of all units.
  const found = problemsIn(site, scope).filter(
    (problem) =>
      isCounted(Type, problem) &&
      isBelow(problem.regionId, ProjectId) &&
      (problem.accountabilityUnitId || '') === (AccountabilityUnitId ?? ''),
  );
  // `filter` has made a new array, so reversing it in place leaves the list from `problemsIn` as
  // it was.
  return page(found.reverse().map(detailOf), Skip, Limit);
}

/** The results of a check as they stand now: one whose problem was closed passes, with a mark that it was one. */
function resultsOf(site: Site, matter: Matter) {
  // Fetched once for the matter and then searched for each point.
  const problems = problemsOf(site, matter);
  return targetValuesOf(matter).flatMap((value) => {
    const target = targetOf(site, value);
    return value.values.map((point) => {
      // The id is built from matter, target and point. A point without a problem finds nothing and
      // keeps its own result and group.
      const problem = problems.find(({ id }) => id === problemId(matter.id, value.targetId, point.id));
      const isClosed = problem?.rectifyStatus === CLOSED;
      // The point is spread first so that the fields below replace its own, such as `values`,
      // which goes out as text.
      return {
        ...point,
        libraryId: value.libraryId,
        targetId: value.targetId,
        targetName: target.name ?? point.targetName,
        tag_AliasName: target.aliasName,
        icon: target.icon,
        formula: target.formula ?? 1,
        tagTarget: String(target.target),
        values: String(point.values),
        limitValue: point.limitValue ?? undefined,
        result: isClosed ? PointResult.Pass : point.result,
        status: isClosed ? Closing.Closed : Closing.Open,
        rectifyStatus: problem?.rectifyStatus,
        groupId: problem?.groupId ?? point.groupId,
        roleType: matter.roleType,
        creatorUserName: matter.checkedUser ?? '',
        creationTime: matter.checkedDate ?? '',
      };
    });
  });
}

export default answers({
  'reports.problemOffStatisticsDetail': ({ enterpriseId, BatchType: batchType, ...asked }, { site }) => {
    // The two problem queries spell their region list differently, `Regionids` here and
    // `RegionIds` in the next. The names must match the request, and both end up as `regionIds` of
    // the scope.
    const { Regionids: regionIds, LibraryIds: libraryIds, BeginDate: fromDate, EndDate: toDate } = asked;
    return problemsBehind(site, { enterpriseId, batchType, regionIds, libraryIds, fromDate, toDate }, asked);
  },

  'reports.batchProblemOffDetail': ({ enterpriseId, BatchType: batchType, ...asked }, { site }) =>
    problemsBehind(site, { enterpriseId, batchType, regionIds: asked.RegionIds, libraryIds: asked.LibraryIds }, asked),

  'reports.safetyReportTargetValus': ({ batchId, matterId, libraryId, targetId }, { site }) =>
    mattersOf(site, batchId)
      .filter(({ id }) => !matterId || id === matterId)
      .flatMap((matter) => resultsOf(site, matter))
      .filter((one) => (!libraryId || one.libraryId === libraryId) && (!targetId || one.targetId === targetId)),
});
