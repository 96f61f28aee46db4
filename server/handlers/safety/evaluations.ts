/*
 * Keeps safety evaluations: creates and edits their tasks, takes in ratings and problems, and
 * reports scores and rankings. An evaluation holds its task beside its own collections of results
 * and problems, so a task can be edited without touching the ratings. Ratings come in through the
 * patch query, which calls `finish` when the leader sends them or the task is already done. The
 * lists and statistics then read status and score from the task.
 */
import { randomUUID } from 'node:crypto';
import { siteOf } from '../../../src/api/region-ids';
import {
  MemberType,
  type EvaluationProblemRecord,
  type EvaluationResultRecord,
  type EvaluationTaskRecord,
} from '../../../src/api/v2/safety/safety-evaluation.model';
import { PlanStatus } from '../../../src/api/v2/safety/special-check.model';
import { now } from '../../dates';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { regions } from '../../site/base/regions';
import {
  categoryScores,
  evaluations,
  finish,
  newEvaluation,
  scoreOptions,
  type Evaluation,
} from '../../site/safety/evaluations';
import { rounded, sum } from '../../site/safety/scoring';

/**
 * Refuses an unknown id with a 404, so the callers can go on without testing.
 */
function evaluation(site: Site, id: unknown): Evaluation {
  const found = site.get(evaluations).find(id);
  if (!found) throw new Refusal(404, '评价任务不存在');
  return found;
}

/**
 * The id of an engineering begins with that of its site, so the prefix selects the evaluations of
 * the whole site.
 */
const ofSite = (site: Site, enterpriseId: string) =>
  site.get(evaluations).all(({ task }) => task.engineeringId.startsWith(siteOf(enterpriseId)));

/**
 * Used both to count the evaluations of a period and to prevent a second one. Engineering and
 * period must match exactly.
 */
const ofMonth = (site: Site, engineeringId?: string, month?: string) =>
  site.get(evaluations).all(({ task }) => task.engineeringId === engineeringId && task.evaluationQuarter === month);

/**
 * A filter that was not given lets everything pass. Values are compared as text, so a number
 * matches its query parameter.
 */
const is = (asked: string | undefined, value: unknown) => !asked || asked === String(value);

export default answers({
  'safe.queryScoreConfig': () => scoreOptions,

  'safe.getEngineeringSafetyCount': ({ engineeringId, evaluationQuarter }, { site }) =>
    ofMonth(site, engineeringId, evaluationQuarter).length,

  'safe.postSafetyEvaluation': ({ body }, { site }) => {
    const sent = body as EvaluationTaskRecord;
    // An evaluation may be saved again under its own id, but another one for the same engineering
    // and period is refused. A new one has no id yet, so whatever is already there stops it.
    if (ofMonth(site, sent.engineeringId, sent.evaluationQuarter).some(({ id }) => id !== sent.id))
      throw new Refusal(400, '该工程本月已有评价');
    // Members marked as deleted are dropped here and so are not stored. New members get an id, and
    // the others keep theirs.
    const members = sent.members
      .filter(({ isDeleted }) => !isDeleted)
      .map((one) => ({ ...one, id: one.id ?? randomUUID() }));
    // `members` comes after the spread, so the cleaned list replaces the one sent.
    const task = { ...sent, id: sent.id ?? randomUUID(), members };
    // Editing replaces only the task and keeps the results, problems and check time gathered so
    // far. An id that is sent but not stored is refused by `evaluation`.
    site.get(evaluations).put([sent.id ? { ...evaluation(site, sent.id), task } : newEvaluation(task, now())]);
    return task;
  },

  'safe.deleteSafetyEvaluation': ({ id }, { site }) => {
    site.get(evaluations).delete([id]);
    return true;
  },

  'safe.querySafetyEvaluationApp': ({ enterpriseId, Status }, { site }) =>
    ofSite(site, enterpriseId).flatMap(({ task }) => (is(Status, task.status) ? task : [])),

  /** A later rating of a target takes the place of the earlier one. Only the leader ends the evaluation. */
  'safe.patchSafetyEvaluation': ({ id, body }, { site, user }) => {
    const one = evaluation(site, id);
    const { results, problems } = body as { results: EvaluationResultRecord[]; problems: EvaluationProblemRecord[] };
    // Spread after each result and problem below, so these fields win over what was sent. One
    // object serves the whole request, so its entries share one time.
    const signed = { creatorUserId: String(user.id), creatorUserName: user.name, creationTime: now() };
    // Must be collected before the new results are put, or they would match as well and be
    // deleted. With targets A and B stored and B and C sent, the old B goes, and A remains beside
    // the new B and C.
    const replaced = one.results.all((earlier) => results.some(({ targetId }) => targetId === earlier.targetId));
    one.results.delete(replaced.map(({ id }) => id));
    one.results.put(results.map((result) => ({ ...result, ...signed })));
    // Unlike the results, earlier problems of the same target are not deleted.
    one.problems.put(problems.map((problem) => ({ ...problem, ...signed })));
    // The time of the latest rating; the list below filters and sorts by it.
    one.checkTime = now();
    // The role comes from the task's member list, so the user must be entered there as leader. Ids
    // are compared as text.
    const isLeader = one.task.members.some(
      ({ type, userId }) => type === MemberType.Leader && userId === String(user.id),
    );
    // Once the evaluation is done, a later change by whatever user runs `finish` again.
    if (isLeader || one.task.status === PlanStatus.Done) finish(site, one);
    return true;
  },

  'safe.querySafetyEvaluation': (asked, { site }) => {
    // An empty `EngineeringId` splits into one empty prefix, with which each id begins, so no
    // engineering is excluded.
    const {
      Status,
      CheckTimeFrom,
      CheckTimeTo,
      MinScore,
      MaxScore,
      EngineeringId = '',
      Skip = 0,
      Limit = 9999,
    } = asked;
    // Time filter and sorting come first because `checkTime` belongs to the evaluation and is lost
    // once only the task is kept. The upper limit is compared with the first ten characters, so a
    // check at 17:00 on the last day still counts. `Status` is a set of flags, and a task without
    // a score is treated as 0.
    const all = ofSite(site, asked.enterpriseId)
      .filter(
        ({ checkTime }) => checkTime >= (CheckTimeFrom || '') && checkTime.slice(0, 10) <= (CheckTimeTo || '9999'),
      )
      .sort((one, other) => other.checkTime.localeCompare(one.checkTime))
      .map(({ task }) => task)
      .filter(({ status }) => !Status || status & Number(Status))
      .filter(({ score = 0 }) => score >= Number(MinScore || 0) && score <= Number(MaxScore || Infinity))
      .filter(({ engineeringId }) => EngineeringId.split(',').some((id) => engineeringId.startsWith(id)))
      .filter((task) => is(asked.TaskId, task.id))
      .filter((task) => is(asked.SuperviseQuarterId, task.superviseQuarterId))
      .filter((task) => is(asked.EvaluationQuarter, task.evaluationQuarter));
    // The sort is stable, so tasks with equal scores stay in their earlier order, the latest
    // first.
    if (asked.IsRanking === 'true') all.sort((one, other) => (other.score ?? 0) - (one.score ?? 0));
    // The total is taken before paging, so it covers all matches and not just the page.
    return { items: all.slice(Number(Skip)).slice(0, Number(Limit)), totalNum: all.length };
  },

  'safe.querySafetyEvaluationStatistics': ({ enterpriseId, yearQuarteDate }, { site }) => {
    const done = ofSite(site, enterpriseId)
      .map(({ task }) => task)
      .filter(({ status, evaluationQuarter }) => status === PlanStatus.Done && is(yearQuarteDate, evaluationQuarter));
    // The map keeps one entry for each id, with the name from the last task that has it. The rows
    // are numbered only after sorting by average, and equal averages still get different numbers.
    return [...new Map(done.map((task) => [task.superviseQuarterId, task.superviseQuarterName]))]
      .map(([superviseQuarterId, superviseQuarterName]) => {
        // A finished task without a score counts as 0 and lowers the average.
        const scores = done
          .filter((task) => task.superviseQuarterId === superviseQuarterId)
          .map(({ score = 0 }) => score);
        // There is at least one score, because the ids come from these same tasks; minimum and
        // maximum are therefore finite and the division has no zero. Scores of 80, 90 and 100 give
        // 80, 100 and an average of 90.
        const [minScore, maxScore, num] = [Math.min(...scores), Math.max(...scores), scores.length];
        return {
          superviseQuarterId,
          superviseQuarterName,
          num,
          minScore,
          maxScore,
          avgScore: rounded(sum(scores) / num),
        };
      })
      .sort((one, other) => other.avgScore - one.avgScore)
      .map((row, index) => ({ ...row, rowNo: index + 1 }));
  },

  'safe.querySafetyEvaluationRecordDetail': ({ taskId }, { site }) => ({
    id: taskId!,
    details: categoryScores(site, evaluation(site, taskId)),
  }),

  'safe.querySafetyEvaluationScore': ({ id, categoryId }, { site }) =>
    evaluation(site, id).results.all((result) => is(categoryId, result.categoryId)),

  'safe.queryProblemResult': ({ bid }, { site }) => {
    const { results, problems } = evaluation(site, bid);
    return problems.all().map((problem) => {
      // A problem is linked to its rating through the target. If the target has no rating, the
      // names stay undefined and the problem is still listed.
      const [result] = results.all(({ targetId }) => targetId === problem.targetId);
      return {
        ...problem,
        targetName: result?.targetName,
        libraryName: result?.libraryName,
        lib_CategoryId: problem.categoryId,
        regionName: site.get(regions).find(problem.regionId)?.fullName ?? '',
      };
    });
  },
});
