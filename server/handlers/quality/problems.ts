/*
 * Lists the problems that checks have found, looks one up, appends rectification steps to it and
 * turns those steps into log entries. Problems are gathered from the matters on each call through
 * problemsOf, while the steps and the changes of who is responsible go to a store of their own,
 * keyed by the problem's id. Region ids nest, so a prefix test decides what lies below a region.
 */
import { siteOf } from '../../../src/api/region-ids';
import type { PersonalResponsibility } from '../../../src/api/v2/checks/batch.model';
import {
  RectifyStatus,
  type ProblemResult,
  type RectifyLogEntry,
  type RectifySubmission,
} from '../../../src/api/v2/checks/problem.model';
import { PartnerType } from '../../../src/api/v2/organisation/partner.model';
import { now } from '../../dates';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { teamsOf, unitsOf } from '../../site/base/organisation';
import { membershipOf } from '../../site/base/people';
import { files } from '../../site/files';
import { matters, rectifications } from '../../site/quality/batches';
import { CLOSED, problemsOf } from '../../site/quality/problem-results';
import { evaluationProblems } from '../../site/safety/evaluations';

/** What a step changes of who answers for the problem. Another unit brings its own team and person, or none. */
function reassignment(before: PersonalResponsibility | undefined, sent: RectifySubmission): PersonalResponsibility {
  const { accountabilityUnitId, accountabilityUnitName, teamId, teamName } = sent;
  const { liabilityId, liabilityName, relevantId, relevantName } = sent;
  // An absent unit id leaves the unit alone, and so does the same id sent again. An empty id is
  // not undefined, so it counts as another unit and takes the earlier one away.
  const isOtherUnit = accountabilityUnitId !== undefined && accountabilityUnitId !== before?.accountabilityUnitId;
  const unit = isOtherUnit ? unitsOf(siteOf(sent.regionId)).find(({ id }) => id === accountabilityUnitId) : null;
  const team = teamsOf(accountabilityUnitId ?? '').find(({ id }) => id === teamId);
  // The caller lays this object over the stored entry, so a key left out keeps its old value and a
  // key set to undefined replaces it. With unit u1 and team t1 before, a step that sends only u2
  // yields teamId: undefined, and t1 does not stay behind with the new unit. Spreading false adds
  // no key.
  return {
    ...(isOtherUnit && { accountabilityUnitId, accountabilityUnitName: accountabilityUnitName ?? unit?.name }),
    ...((isOtherUnit || teamId !== undefined) && { teamId, teamName: teamName ?? team?.name }),
    ...((isOtherUnit || liabilityId !== undefined) && { liabilityId, liabilityName }),
    ...(relevantId !== undefined && { relevantId, relevantName }),
  };
}

const allProblems = (site: Site, arePassed = false) =>
  site
    .get(matters)
    .all()
    .flatMap((matter) => problemsOf(site, matter, arePassed));

/**
 * A missing or empty mask lets everything through. Otherwise one shared bit is enough: "6" & 2 is
 * 2 and passes, "6" & 1 is 0 and does not. The text "0" is a mask too and matches nothing.
 */
const has = (mask: string | undefined, bits: number) => !mask || !!(Number(mask) & bits);

/** The problems of some businesses at and below a region, which may lie below the one that their check names. */
const problemsBelow = (site: Site, top: string, types: string | undefined) =>
  site
    .get(matters)
    .all(({ batchType, regionId }) => has(types, batchType) && (regionId.startsWith(top) || top.startsWith(regionId)))
    .flatMap((matter) => problemsOf(site, matter))
    .filter(({ regionId }) => regionId.startsWith(top));

/** A contractor sees what he answers for, everybody else sees all problems. */
function isShownTo(unitId: string | undefined, { accountabilityUnitId }: ProblemResult): boolean {
  const unit = unitId && unitsOf(siteOf(unitId)).find(({ id }) => id === unitId);
  // No unit, or one that is not found, sets no limit. For a construction unit its id need only
  // occur within accountabilityUnitId, and a problem that names no unit stays hidden from it.
  return !unit || unit.type !== PartnerType.Construction || !!accountabilityUnitId?.includes(unit.id);
}

/**
 * The type is that of the unit that took the step, looked up on the problem's site; if it is not
 * found there, the problem's own role type is used. A problem without records gives an empty log.
 */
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
    problemsBelow(site, regionId || siteOf(enterpriseId), type)
      .filter(
        (problem) =>
          has(result, problem.result) && has(rectifyStatus, problem.rectifyStatus) && isShownTo(unitId, problem),
      )
      .map(({ rectifyRecords, ...problem }) =>
        fields.includes('rectifyRecords') ? { ...problem, rectifyRecords } : problem,
      ),

  /** A batch's target values know a problem by the id of its point. */
  'batchs.batchResultsGet': ({ id }, { site }) => {
    // The problems of the matters come first, so they win over an evaluation's when both fit the
    // id.
    const evaluated = evaluationProblems(site).flatMap((matter) => problemsOf(site, matter));
    const problem = [...allProblems(site), ...evaluated].find((one) => one.id === id || one.pointId === id);
    if (problem) return problem;
    // Searched only after no open or closed problem has matched, and by point id alone.
    const passed = allProblems(site, true).find(({ pointId }) => pointId === id);
    if (!passed) throw new Refusal(404, '问题不存在');
    // The overrides follow the spread, so whatever state the passed point carries, it is shown as
    // closed, with no time limit and no steps.
    return { ...passed, rectifyStatus: CLOSED, rectificationTimeLimit: undefined, rectifyRecords: [] };
  },

  'batchs.rectifyRecordsPost': ({ enterpriseId: code, body }, { site, user }) => {
    // The asked enterprise only picks the site. The steps carry the id and name of the user's own
    // membership there.
    const { id: enterpriseId, name: enterpriseName } = membershipOf(siteOf(code), user);
    for (const sent of body as RectifySubmission[]) {
      const { id, records } = sent;
      const before = site.get(rectifications).find(id);
      // The sent action is stored as `status`, which is where logOf reads it. Time and author
      // follow the spread, so values of the same name in the sent record cannot replace them.
      const added = records.map(({ action, ...record }) => ({
        ...record,
        status: action,
        creationTime: now(),
        creatorUserId: String(user.id),
        creatorUserName: user.name,
        enterpriseId,
        enterpriseName,
      }));
      // Read before the put below, because reassignment has to compare the step with who was
      // responsible until now.
      const problem = allProblems(site).find((one) => one.id === id);
      const unit = reassignment(problem, sent);
      // Later spreads win: the stored entry, then the changed responsibility, then the joined
      // steps. New steps go to the end, so 3 stored and 2 sent give 5 in order. The first step
      // finds no entry and starts the list.
      site.get(rectifications).put([{ ...before, ...unit, id, records: [...(before?.records ?? []), ...added] }]);
    }
    return true;
  },

  /** The steps stay when a later check lacks their problem. */
  'batchs.queryCoreBatchsRectifyRecord': ({ resultId }, { site }) => {
    // The stored steps matter only when the problem is not found: logOf then gets a bare object
    // that holds the id and these steps. If there are none either, the log is empty.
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
    // A missing body and an empty list of records are refused alike.
    if (!body?.records?.length) throw new Refusal(400, '没有需要整改的问题');
    return { ...site.get(files).find('rectification-notice.pdf')!, name: `${body.title}整改通知单.pdf` };
  },

  /** Of those that wait for their division. */
  'regions.problemNum': ({ parentId = '', batchType }, { site }) => {
    // The region may lie deeper than that of a matter. For "a1b2" a matter at "a1" is taken as
    // well, and then only its problems below "a1b2" are kept. An empty parentId takes in every
    // region.
    const found = problemsBelow(site, parentId, batchType).filter(
      ({ rectifyStatus }) => rectifyStatus === RectifyStatus.Undivided,
    );
    return [{ num: found.length }];
  },

  'batchs.postMatterAndRegion': () => true,
});
