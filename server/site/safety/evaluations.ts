/*
 * Holds the safety evaluations of a site: a task, the rating given to each target, and the
 * problems found. Ratings are rows in `results`; categoryScores sums them by category, and finish
 * weighs those sums into the score of the task and marks it done. The evaluations a site begins
 * with go through the same steps, some left open and some rated by `rate`. At the end the problems
 * are reshaped into matters, so that code which reads checks can read them too.
 */
import { BatchType, PointKind, PointResult } from '../../../src/api/v2/checks/batch.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import {
  BONUS,
  EngineeringType,
  FAILS_STANDARD,
  MemberType,
  type EvaluationOptionRecord,
  type EvaluationProblemRecord,
  type EvaluationResultRecord,
  type EvaluationScore,
  type EvaluationTaskRecord,
} from '../../../src/api/v2/safety/safety-evaluation.model';
import type { CategoryScore } from '../../../src/api/v2/safety/safety-scoring.model';
import { PlanStatus } from '../../../src/api/v2/safety/special-check.model';
import { daysFromNow } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';
import { idOn, onEachSite, regionsOn } from '../base/each-site';
import { categories, libraries } from '../base/libraries';
import { unitsOf } from '../base/organisation';
import { regions } from '../base/regions';
import type { Matter } from '../quality/check-records';
import { superviseBodies } from '../station/supervise-bodies';
import { monthsAgo, rounded, sum } from './scoring';

const TYPE = BatchType.SafetyEvaluation;

/**
 * The order counts as well as the ids: `rate` takes the first two for targets that pass and the
 * fourth for the one that fails. An option with a `shouldScore` of 0 adds nothing to the points
 * due.
 */
export const scoreOptions: EvaluationOptionRecord[] = [
  { id: 1, name: '优良', shouldScore: 5, realScore: 5 },
  { id: 2, name: '合格', shouldScore: 5, realScore: 4 },
  { id: 4, name: '不涉及', shouldScore: 0, realScore: 0 },
  { id: FAILS_STANDARD, name: '不满足评价标准', shouldScore: 5, realScore: 0 },
];

type Signed = Pick<EvaluationScore, 'creatorUserName' | 'creationTime'> & { creatorUserId: string };

/** A task with all that was uploaded for it. */
export interface Evaluation {
  /**
   * The same as the task's id.
   */
  id: string;
  task: EvaluationTaskRecord;
  /** When it was made, and later when it was uploaded. */
  checkTime: string;
  results: Table<EvaluationResultRecord & Signed>;
  problems: Table<EvaluationProblemRecord & Signed>;
}

/**
 * An engineering type other than Building, the empty one included, takes the second set of
 * categories.
 */
const categoriesOf = (site: Site, { engineeringType }: EvaluationTaskRecord) =>
  site
    .get(categories)
    .all(
      ({ type, extend }) =>
        type === TYPE && extend === (engineeringType === EngineeringType.Building ? '房建' : '市政'),
    );

/** A category has the share of its points that were given; the bonus has its points. */
export function categoryScores(site: Site, { task, results }: Evaluation): CategoryScore[] {
  return categoriesOf(site, task).map(({ id, name, weights = 0 }) => {
    const rows = results.all(({ categoryId }) => categoryId === id);
    const [due, given] = [sum(rows.map((row) => row.shouldScore)), sum(rows.map((row) => row.realScore))];
    // Ratings of 5, 4 and 0 out of 5 each give 9 of 15, so 60. With nothing due the score is 0, as
    // the division would yield NaN. The bonus skips the percentage and keeps its plain points.
    const score = name === BONUS.name ? given : due && rounded((given / due) * 100);
    // Null tells a category without any rating from one that was rated 0.
    return { categoryId: id, categoryName: name, weights, score: rows.length ? score : null };
  });
}

/**
 * Call it once the results are in, since it reads them as they stand. A score of 80 with a weight
 * of 30 adds 24; the bonus is added unweighted, up to its limit, and an unrated category counts as
 * 0. The task is changed in place, so whoever holds it sees the new score and status.
 */
export function finish(site: Site, evaluation: Evaluation): void {
  const shares = categoryScores(site, evaluation).map(({ categoryName, score, weights }) =>
    categoryName === BONUS.name ? Math.min(score ?? 0, BONUS.limit) : ((score ?? 0) * weights) / 100,
  );
  Object.assign(evaluation.task, { score: sum(shares), status: PlanStatus.Done });
}

/** This month's evaluations of the first project have begun; those of the next three engineerings have ended. */
export const evaluations = (site: Site) => new Table(onEachSite(evaluationsOn)(site));

function evaluationsOn(site: Site, code: string): Evaluation[] {
  const stages = regionsOn(site, code, RegionType.Stage);
  // Units are taken by position: the first, third and fifth. The builder's name is read without a
  // check, so a site needs all five.
  const [contractor, , supervisor, , builder] = unitsOf(code);
  return stages.slice(0, 5).map((stage, index) => {
    const id = idOn(code, `evaluation-${index}`);
    // The type stands on the stage's parent, not on the stage. It settles both the supervising
    // body and, through `engineeringType`, the categories to be rated.
    const isBuilding = site.get(regions).find(stage.parentId)!.extend?.extends === EngineeringType.Building;
    const body = superviseBodies[isBuilding ? 1 : 2];
    const task: EvaluationTaskRecord = {
      id,
      taskName: stage.fullName + monthsAgo(0),
      evaluationQuarter: monthsAgo(0),
      superviseQuarterId: body.id,
      superviseQuarterName: body.name,
      engineeringId: stage.id,
      engineeringName: stage.fullName,
      engineeringType: isBuilding ? EngineeringType.Building : '',
      buildUnitName: builder.name,
      mainUnitName: contractor.aliasName!,
      projectManagerName: '陈志强',
      superUnitName: supervisor.name,
      supervisorName: '李明远',
      status: PlanStatus.Open,
      enterpriseId: code,
      batchType: TYPE,
      userId: '1001,1012',
      userName: '陈志强,孙立平',
      members: [
        { id: `${id}-1001`, userId: '1001', userName: '陈志强', type: MemberType.Leader },
        { id: `${id}-1012`, userId: '1012', userName: '孙立平', type: MemberType.Ordinary },
      ],
    };
    const evaluation = newEvaluation(task, daysFromNow(-index, '10:30'));
    // Stages 0 and 1 stay open without results. The index also serves as the turn, so each rated
    // evaluation fails at a different target.
    if (index > 1) rate(site, evaluation, index);
    return evaluation;
  });
}

/**
 * The task must already have its id. Both tables start empty, and the score is left to `finish`.
 */
export function newEvaluation(task: EvaluationTaskRecord, checkTime: string): Evaluation {
  return { id: task.id!, task, checkTime, results: new Table(), problems: new Table() };
}

/** Rates every target; one of them fails. */
function rate(site: Site, evaluation: Evaluation, turn: number): void {
  const { id: taskId, task, checkTime, results, problems } = evaluation;
  const signed = { creatorUserId: '1012', creatorUserName: '孙立平', creationTime: checkTime };
  // Flattens category, subcategory, library and target into one list. `orderNo` starts again at 0
  // in each library, whereas the index used below runs through the whole list.
  const targets = categoriesOf(site, task).flatMap((category) =>
    category.children.flatMap((subCategory) =>
      site
        .get(libraries)
        .all(({ categoryId }) => categoryId === subCategory.id)
        .flatMap((library) =>
          library.targets.map((target, orderNo) => ({ category, subCategory, library, target, orderNo })),
        ),
    ),
  );
  targets.forEach(({ category, subCategory, library, target, orderNo }, index) => {
    // With turn 2 the targets get options 0, 1, 3, 1, 0 and so on: the third fails and the rest
    // alternate between the two passing ones. A list no longer than the turn would have no
    // failure.
    const option = scoreOptions[index === turn ? 3 : (index + turn) % 2];
    const id = `${taskId}-${target.id}`;
    results.put([
      {
        ...option,
        ...signed,
        id,
        taskId,
        orderNo,
        categoryId: category.id,
        categoryName: category.name,
        subCategoryId: subCategory.id,
        subCategoryName: subCategory.name,
        libraryId: library.id,
        libraryName: library.name,
        targetId: target.id,
        targetName: target.name,
        specificId: option.id,
        specificName: option.name,
      },
    ]);
    // From here on only the failing target is handled, which also becomes a problem under the same
    // id as its result.
    if (option.id !== FAILS_STANDARD) return;
    const [unit] = unitsOf(task.enterpriseId);
    const place = {
      regionId: `${task.engineeringId}0000100002`,
      geomeryPointId: id,
      lat: -90,
      lng: 60,
      drawingId: 'floor',
    };
    // `categoryId` holds the subcategory here, while in the result rows it holds the category
    // above it.
    const problem = { id, targetId: target.id, categoryId: subCategory.id, groupId: `safety-evaluation-${id}-1` };
    problems.put([{ ...problem, ...place, ...signed, description: option.name, unitId: unit.id, unitName: unit.name }]);
  });
  // Only now are all rows in the table, and the score depends on every one of them.
  finish(site, evaluation);
}

/**
 * Builds the opening evaluations anew instead of reading the site's table, so later uploads do not
 * show up here. Photos belong to each problem and to the first target of each library, the one
 * whose `orderNo` is 0.
 */
export const evaluationPhotoGroups = (site: Site) =>
  evaluations(site)
    .all()
    .flatMap(({ id, results, problems }) => [
      ...problems.all().map(({ groupId }) => groupId),
      ...results.all(({ orderNo }) => !orderNo).map(({ targetId }) => `safety-evaluation-${id}-${targetId}`),
    ]);

/** The problems of all evaluations as checks with one failed point, in which shape every problem is read. */
export const evaluationProblems = (site: Site): Matter[] =>
  site
    .get(evaluations)
    .all()
    .flatMap(({ problems }) => problems.all())
    .map(
      ({
        creatorUserId,
        creatorUserName,
        creationTime,
        roleType = 2,
        unitId,
        unitName,
        drawing,
        region,
        ...problem
      }) => {
        const { id, regionId, targetId } = problem;
        // One id serves as matter, batch and point, since each problem stands as a check of its
        // own. The library's id is cut from the target's, which must therefore be the library's id
        // plus five characters.
        const ids = { matterId: id, batchId: id, regionId, libraryId: targetId.slice(0, -5) };
        const point = {
          ...problem,
          ...ids,
          accountabilityUnitId: unitId,
          accountabilityUnitName: unitName,
          dataType: PointKind.Record,
          values: [],
          result: PointResult.Burst,
          groupIndex: 1,
          recordType: 1,
        };
        const target = { ...ids, targetId, result: 4, rate: 0, resultDescribe: '', values: [point] };
        // Role type 2 is assumed where the problem names none.
        const check = { id, batchId: id, batchType: TYPE, regionId, roleType, creatorUserId };
        return {
          ...check,
          checkedUser: creatorUserName,
          checkedDate: creationTime,
          libraries: [{ ...ids, targets: [target] }],
        };
      },
    );
