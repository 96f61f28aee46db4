/*
 * Turns the points of a stored check into a list of problems, or of passed results. The points
 * asked for are picked first, those of a procedure acceptance are given their team and photos, and
 * each is then joined with its library, its region and its stored rectification. The state of a
 * problem is not read from the check but replayed from the rectification records, so these must be
 * in order of time.
 */
import dayjs from 'dayjs';
import { siteOf } from '../../../src/api/region-ids';
import {
  BatchType,
  PointResult,
  type TargetValuePoint,
  type TargetValueRecord,
} from '../../../src/api/v2/checks/batch.model';
import type { LibraryCategory } from '../../../src/api/v2/checks/library.model';
import {
  RectifyAction,
  RectifyStatus,
  type ProblemResult,
  type RectifyRecord,
} from '../../../src/api/v2/checks/problem.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { now } from '../../dates';
import type { Site } from '../../site';
import { categories, libraries } from '../base/libraries';
import { membershipOf, people } from '../base/people';
import { regions } from '../base/regions';
import { files } from '../files';
import { batches, rectifications } from './batches';
import { problemId, type Matter } from './check-records';

/**
 * Three actions end here: Close, ConfirmUnable and ConfirmDone.
 */
export const CLOSED = 128;

/**
 * The state an action leads to, whatever the state before. Divide is missing because its effect
 * depends on that state; an action without an entry changes nothing.
 */
const statusAfter: Record<number, number> = {
  [RectifyAction.Submit]: RectifyStatus.Submitted,
  [RectifyAction.Reject]: RectifyStatus.Open,
  [RectifyAction.Unable]: RectifyStatus.Unable,
  [RectifyAction.WrongUnit]: RectifyStatus.Undivided,
  [RectifyAction.Close]: CLOSED,
  [RectifyAction.ConfirmUnable]: CLOSED,
  [RectifyAction.ConfirmDone]: CLOSED,
};

/** A division opens a problem that waited for one, and else leaves it where it is. */
function after(state: number, { status = 0 }: RectifyRecord): number {
  if (status === RectifyAction.Divide && state === RectifyStatus.Undivided) return RectifyStatus.Open;
  return statusAfter[status] ?? state;
}

/**
 * Walks down the tree by prefix, as the id of a category starts with the id of the one above it.
 * Siblings must not be prefixes of each other, since the first match is the branch taken. Without
 * a match the name is undefined.
 */
function categoryName(all: LibraryCategory[], id = ''): string | undefined {
  const above = all.find((category) => id.startsWith(category.id));
  return above?.id === id ? above.name : above && categoryName(above.children ?? [], id);
}

/** An acceptance keeps the photos of a refused item with its check, and the team with its batch. */
function fromAcceptance(site: Site, matter: Matter, targetId: string, point: TargetValuePoint) {
  if (matter.batchType !== BatchType.ProcedureAcceptance) return {};
  const { teamId, teamName } = site.get(batches).find(matter.batchId) ?? {};
  // Roles numbered above Developer share the Developer's photo group.
  const role = Math.min(matter.roleType, EnterpriseType.Developer);
  const refused = `biz16384-att-${matter.batchId}-${role}-${targetId}-unquality`;
  const hasPhotos = (group = '') => site.get(files).having('group', group).length > 0;
  // Photos of the point itself come first; the group of the refused item is used when the point
  // has none.
  const isShown = point.result !== PointResult.Pass && hasPhotos(refused) && !hasPhotos(point.groupId);
  // Keys are left out rather than set to undefined, since this is spread over the point and would
  // wipe its own values.
  return { ...(teamId && { teamId, teamName }), ...(isShown && { groupId: refused }) };
}

/**
 * The problem's own id replaces that of the point, which is kept as pointId.
 */
type ListedProblem = ProblemResult & { pointId: string };

/** A check's failed points are its problems; its passed ones have results of the same shape. */
export function problemsOf(site: Site, matter: Matter, arePassed = false): ListedProblem[] {
  // Any result other than Pass counts as failed. A target can hold both kinds, so its points are
  // filtered again below.
  const isAsked = ({ result }: TargetValuePoint) => (result === PointResult.Pass) === arePassed;
  const targets = (matter.libraries ?? [])
    .flatMap((library) => library.targets)
    .filter(({ values }) => values.some(isAsked));
  if (!targets.length) return [];
  const raising = raisingOf(site, matter);
  return targets.flatMap(({ values, ...value }) =>
    values
      .filter(isAsked)
      .map((point) => ({ ...point, ...fromAcceptance(site, matter, value.targetId, point) }))
      .map((point) => problemAt(site, matter, value, point, raising)),
  );
}

/** Who raised the problems of a check, and when. */
function raisingOf(site: Site, { regionId, checkedDate = now(), checkedUser, creatorUserId }: Matter) {
  const creator = site.get(people).find(creatorUserId);
  const enterprise = creator && membershipOf(siteOf(regionId), creator);
  return {
    status: RectifyAction.Raise,
    creationTime: checkedDate,
    creatorUserId,
    creatorUserName: checkedUser ?? creator?.name,
    enterpriseId: enterprise?.id,
    enterpriseName: enterprise?.name,
  };
}

function problemAt(
  site: Site,
  { id: matterId, batchType, roleType }: Matter,
  value: Omit<TargetValueRecord, 'values'>,
  point: TargetValuePoint,
  raising: ReturnType<typeof raisingOf>,
): ListedProblem {
  const id = problemId(matterId, value.targetId, point.id);
  const library = site.get(libraries).find(value.libraryId);
  const target = library?.targets.find((one) => one.id === value.targetId);
  // Whatever else is stored with the records overrides the check's values in the result, except
  // for the fields set after the spread.
  const { records = [], ...change } = site.get(rectifications).find(id) ?? {};
  // Joins the values with commas: ['35', '40'] becomes "35,40".
  const values = String(point.values);
  const raised = { ...raising, values, groupId: point.groupId, remark: point.description ?? '' };
  const isDivided = point.accountabilityUnitId ?? value.accountabilityUnitId;
  const { creationTime } = raising;
  // Seven days unless the point says otherwise: raised on the 1st at 09:30, it is due on the 8th
  // at 09:30.
  const timeLimit = Number(point.timeLimit ?? 7);
  // The raising is shown as the first record but takes no part in the state, which starts as Open
  // if a unit answers for the point and as Undivided if none does. Submit, Reject, Submit then
  // runs Submitted, Open, Submitted.
  return {
    ...value,
    ...point,
    ...change,
    id,
    pointId: point.id,
    batchType,
    roleType,
    timeLimit,
    regionName: site.get(regions).find(value.regionId)?.fullName ?? '',
    targetName: target?.name ?? point.targetName ?? value.targetId,
    tag_Formula: target?.formula,
    libraryName: library?.name,
    lib_CategoryId: library?.categoryId,
    lib_CategoryName: categoryName(site.get(categories).all(), library?.categoryId),
    values,
    problemLevel: point.problemLevel ?? 1,
    creationTime,
    rectificationTimeLimit: dayjs(creationTime).add(timeLimit, 'day').format('YYYY-MM-DDTHH:mm:ss'),
    rectifyRecords: [raised, ...records],
    rectifyStatus: records.reduce<number>(after, isDivided ? RectifyStatus.Open : RectifyStatus.Undivided),
  };
}
