import { siteOf } from '../../../src/api/region-ids';
import dayjs from 'dayjs';
import {
  BatchType,
  PointResult,
  type PersonalResponsibility,
  type TargetValuePoint,
  type TargetValueRecord,
} from '../../../src/api/v2/checks/batch.model';
import type { LibraryCategory } from '../../../src/api/v2/checks/library.model';
import {
  RectifyAction,
  RectifyStatus,
  type ProblemResult,
  type RectifyLogEntry,
  type RectifyRecord,
  type RectifySubmission,
} from '../../../src/api/v2/checks/problem.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { PartnerType } from '../../../src/api/v2/organisation/partner.model';
import { now } from '../../dates';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { categories, libraries } from '../../site/base/libraries';
import { teamsOf, unitsOf } from '../../site/base/organisation';
import { membershipOf, people } from '../../site/base/people';
import { regions } from '../../site/base/regions';
import { files } from '../../site/files';
import { batches, matters, rectifications, type Matter } from '../../site/quality/batches';
import { problemId } from '../../site/quality/check-records';
import { evaluationProblems } from '../../site/safety/evaluations';

export const CLOSED = 128;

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

/** What a step changes of who answers for the problem. Another unit brings its own team and person, or none. */
function reassignment(before: PersonalResponsibility | undefined, sent: RectifySubmission): PersonalResponsibility {
  const { accountabilityUnitId, accountabilityUnitName, teamId, teamName } = sent;
  const { liabilityId, liabilityName, relevantId, relevantName } = sent;
  const isOtherUnit = accountabilityUnitId !== undefined && accountabilityUnitId !== before?.accountabilityUnitId;
  const unit = isOtherUnit ? unitsOf(siteOf(sent.regionId)).find(({ id }) => id === accountabilityUnitId) : null;
  const team = teamsOf(accountabilityUnitId ?? '').find(({ id }) => id === teamId);
  return {
    ...(isOtherUnit && { accountabilityUnitId, accountabilityUnitName: accountabilityUnitName ?? unit?.name }),
    ...((isOtherUnit || teamId !== undefined) && { teamId, teamName: teamName ?? team?.name }),
    ...((isOtherUnit || liabilityId !== undefined) && { liabilityId, liabilityName }),
    ...(relevantId !== undefined && { relevantId, relevantName }),
  };
}

function categoryName(all: LibraryCategory[], id = ''): string | undefined {
  const above = all.find((category) => id.startsWith(category.id));
  return above?.id === id ? above.name : above && categoryName(above.children ?? [], id);
}

/** An acceptance keeps the photos of a refused item with its check, and the team with its batch. */
function fromAcceptance(site: Site, matter: Matter, targetId: string, point: TargetValuePoint) {
  if (matter.batchType !== BatchType.ProcedureAcceptance) return {};
  const { teamId, teamName } = site.get(batches).find(matter.batchId) ?? {};
  const role = Math.min(matter.roleType, EnterpriseType.Developer);
  const refused = `biz16384-att-${matter.batchId}-${role}-${targetId}-unquality`;
  const hasPhotos = (group?: string) => site.get(files).all((file) => file.group === group).length > 0;
  const isShown = point.result !== PointResult.Pass && hasPhotos(refused) && !hasPhotos(point.groupId);
  return { ...(teamId && { teamId, teamName }), ...(isShown && { groupId: refused }) };
}

type ListedProblem = ProblemResult & { pointId: string };

/** A check's failed points are its problems; its passed ones have results of the same shape. */
export function problemsOf(site: Site, matter: Matter, arePassed = false): ListedProblem[] {
  const raising = raisingOf(site, matter);
  const targets = (matter.libraries ?? []).flatMap((library) => library.targets);
  return targets.flatMap(({ values, ...value }) =>
    values
      .filter(({ result }) => (result === PointResult.Pass) === arePassed)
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
  const { records = [], ...change } = site.get(rectifications).find(id) ?? {};
  const values = String(point.values);
  const raised = { ...raising, values, groupId: point.groupId, remark: point.description ?? '' };
  const isDivided = point.accountabilityUnitId ?? value.accountabilityUnitId;
  const { creationTime } = raising;
  const timeLimit = Number(point.timeLimit ?? 7);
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

const allProblems = (site: Site, arePassed = false) =>
  site
    .get(matters)
    .all()
    .flatMap((matter) => problemsOf(site, matter, arePassed));

const has = (mask: string | undefined, bits: number) => !mask || !!(Number(mask) & bits);

/** A contractor sees what he answers for, everybody else sees all problems. */
function isShownTo(unitId: string | undefined, { accountabilityUnitId }: ProblemResult): boolean {
  const unit = unitId && unitsOf(siteOf(unitId)).find(({ id }) => id === unitId);
  return !unit || unit.type !== PartnerType.Construction || !!accountabilityUnitId?.includes(unit.id);
}

const logOf = ({ id, regionId, roleType, rectifyRecords = [] }: ProblemResult): RectifyLogEntry[] =>
  rectifyRecords.map((record) => ({
    ...record,
    resultId: id,
    status: record.status!,
    creationTime: record.creationTime!,
    creatorUserName: record.creatorUserName!,
    enterpriseName: record.enterpriseName ?? '',
    enterpriceType: unitsOf(siteOf(regionId)).find((unit) => unit.id === record.enterpriseId)?.type ?? roleType,
  }));

export default answers({
  'batchs.batchResults': ({ enterpriseId, type, result, rectifyStatus, fields = '', regionId, unitId }, { site }) =>
    allProblems(site)
      .filter(
        (problem) =>
          problem.regionId.startsWith(regionId || siteOf(enterpriseId)) &&
          has(type, problem.batchType) &&
          has(result, problem.result) &&
          has(rectifyStatus, problem.rectifyStatus) &&
          isShownTo(unitId, problem),
      )
      .map(({ rectifyRecords, ...problem }) =>
        fields.includes('rectifyRecords') ? { ...problem, rectifyRecords } : problem,
      ),

  /** A batch's target values know a problem by the id of its point. */
  'batchs.batchResultsGet': ({ id }, { site }) => {
    const evaluated = evaluationProblems(site).flatMap((matter) => problemsOf(site, matter));
    const problem = [...allProblems(site), ...evaluated].find((one) => one.id === id || one.pointId === id);
    if (problem) return problem;
    const passed = allProblems(site, true).find(({ pointId }) => pointId === id);
    if (!passed) throw new Refusal(404, '问题不存在');
    return { ...passed, rectifyStatus: CLOSED, rectificationTimeLimit: undefined, rectifyRecords: [] };
  },

  'batchs.rectifyRecordsPost': ({ enterpriseId: code, body }, { site, user }) => {
    const { id: enterpriseId, name: enterpriseName } = membershipOf(siteOf(code), user);
    for (const sent of body as RectifySubmission[]) {
      const { id, records } = sent;
      const before = site.get(rectifications).find(id);
      const added = records.map(({ action, ...record }) => ({
        ...record,
        status: action,
        creationTime: now(),
        creatorUserId: String(user.id),
        creatorUserName: user.name,
        enterpriseId,
        enterpriseName,
      }));
      const problem = allProblems(site).find((one) => one.id === id);
      const unit = reassignment(problem, sent);
      site.get(rectifications).put([{ ...before, ...unit, id, records: [...(before?.records ?? []), ...added] }]);
    }
    return true;
  },

  /** The steps stay when a later check lacks their problem. */
  'batchs.queryCoreBatchsRectifyRecord': ({ resultId }, { site }) => {
    const problem = allProblems(site).find(({ id }) => id === resultId);
    const { records: rectifyRecords } = site.get(rectifications).find(resultId) ?? {};
    return logOf(problem ?? ({ id: resultId, regionId: '', rectifyRecords } as ProblemResult));
  },

  /** Of the problems that are named, or of all at a measuring point. */
  'reports.rectifyRecord': ({ geomeryPointId, resultId }, { site }) =>
    allProblems(site)
      .filter((problem) =>
        resultId
          ? resultId.split(',').some((id) => id === problem.id || id === problem.pointId)
          : problem.geomeryPointId === geomeryPointId,
      )
      .flatMap(logOf),

  /** Every notice is the same sample document. */
  'reports.troubleRepairExportPdf': ({ body }, { site }) => {
    if (!body?.records?.length) throw new Refusal(400, '没有需要整改的问题');
    return { ...site.get(files).find('rectification-notice.pdf')!, name: `${body.title}整改通知单.pdf` };
  },

  /** Of those that wait for their division. */
  'regions.problemNum': ({ parentId = '', batchType }, { site }) => {
    const found = allProblems(site).filter(
      (problem) =>
        problem.regionId.startsWith(parentId) &&
        has(batchType, problem.batchType) &&
        problem.rectifyStatus === RectifyStatus.Undivided,
    );
    return [{ num: found.length }];
  },

  'batchs.postMatterAndRegion': () => true,
});
