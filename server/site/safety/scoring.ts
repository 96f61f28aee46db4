/*
 * Creates the monthly scoring tasks and works out their results. Tasks of past months come with
 * ready-made checks, to which the matters stored in the site are added when a sheet is read.
 * Scores rise in three levels: scoredItem takes the deductions of all checks from an item's
 * weight, scoredSheet does so for the items of a sheet, and scoredTask combines the sheets into
 * categories and a total. Nothing computed is stored, so a new check counts at the next call. A
 * null score means not scored yet, as opposed to 0.
 */
import dayjs from 'dayjs';
import { BatchType, PointKind, PointResult } from '../../../src/api/v2/checks/batch.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { TICKED_ONLY, type ScoringDetail, type ScoringItem } from '../../../src/api/v2/safety/safety-scoring.model';
import { PlanStatus, type SpecialTaskGroup } from '../../../src/api/v2/safety/special-check.model';
import type { Site } from '../../site';
import { Table } from '../../table';
import { idOn, onEachSite, regionsOn } from '../base/each-site';
import { categories, libraries, type Library } from '../base/libraries';
import { unitsOf } from '../base/organisation';
import { regions } from '../base/regions';
import { matters } from '../quality/batches';
import type { Matter } from '../quality/check-records';
import { specialInspections } from '../reports/special-inspections';

const TYPE = BatchType.SafetyScoring;

/**
 * One group shared by the problems of all the ready-made scores.
 */
export const SCORING_PHOTOS = `biz${TYPE}_sample`;

/**
 * Goes through text to cut a number to two decimals, which hides sums such as 0.1 + 0.2 =
 * 0.30000000000000004.
 */
export const rounded = (score: number) => Number(score.toFixed(2));
/**
 * Rounds the total once, after adding, and gives 0 for an empty list.
 */
export const sum = (values: number[]) => rounded(values.reduce((one, other) => one + other, 0));
/**
 * Day.js falls back to the last day of a shorter month, so one month before 31 March is still
 * February and no month is skipped.
 */
export const monthsAgo = (months: number) => dayjs().subtract(months, 'month').format('YYYY-MM');

/** The plans of checks. The first two engineerings are scored every month; this month's tasks are open. */
export const specialTaskGroups = (site: Site) =>
  new Table([...site.get(specialInspections).map(({ task }) => task), ...onEachSite(scoringsOn)(site)]);

/**
 * Gives up to six tasks a site: this month and the two before it, for each of the first two
 * stages. The month and the stage's position are in the id, which therefore names a different
 * month once the calendar moves on.
 */
function scoringsOn(site: Site, code: string): SpecialTaskGroup[] {
  const stages = regionsOn(site, code, RegionType.Stage);
  // The order of unitsOf matters: the first unit is used as the contractor and the third as the
  // supervisor.
  const [contractor, , supervisor] = unitsOf(code);
  return [0, 1, 2].flatMap((months) =>
    stages.slice(0, 2).map((stage, index) => ({
      id: idOn(code, `scoring-${months}-${index}`),
      taskName: stage.fullName + monthsAgo(months),
      missionTime: monthsAgo(months),
      status: months ? PlanStatus.Done : PlanStatus.Open,
      regionId: stage.id,
      regionName: stage.name,
      batchType: TYPE,
      superUnitId: supervisor.id,
      superUnitName: supervisor.name,
      mainUnitId: contractor.id,
      mainUnitName: contractor.aliasName,
      floorArea: 48600,
      sructureType: '剪力墙结构',
      level: '一级',
      creatorUserId: 1001 + index,
    })),
  );
}

/** In the months gone by every item was scored, and every other one lost points for its first problem. */
function firstScores(site: Site): Matter[] {
  const done = specialTaskGroups(site).all(({ batchType, status }) => batchType === TYPE && status === PlanStatus.Done);
  const items = site.get(libraries).all(({ type }) => type === TYPE);
  return done.map(({ id, regionId, missionTime }, turn) => ({
    id,
    bid: id,
    batchId: id,
    batchType: TYPE,
    regionId,
    roleType: 2,
    checkedDate: `${missionTime}-20T15:40:00`,
    checkedUser: '孙立平',
    creatorUserId: '1012',
    libraries: items.map(({ id: libraryId, targets: [target] }, index) => {
      const ids = { matterId: id, batchId: id, regionId, libraryId };
      // Adding turn shifts the pattern from task to task: the first task loses points on items 0,
      // 2 and 4, the next on 1, 3 and 5. An item without loss is still recorded with '0', because
      // a missing record would count as not scored.
      if ((index + turn) % 2) return { ...ids, avgDescribe: '0', targets: [] };
      const point = {
        ...ids,
        id: libraryId,
        regionId: `${regionId}0000100002`,
        targetId: target.id,
        geomeryPointId: libraryId,
        dataType: PointKind.Record,
        values: [],
        result: PointResult.Burst,
        groupId: SCORING_PHOTOS,
        groupIndex: 1,
        recordType: 1,
      };
      const value = { ...ids, targetId: target.id, result: 0, rate: 0, resultDescribe: '', values: [point] };
      // The deduction is kept as text in avgDescribe, and scoredItem turns it back into a number.
      return { ...ids, avgDescribe: String(target.weights), targets: [value] };
    }),
  }));
}

/** An item loses what all checks of the task took off, at most its weight. */
function scoredItem(site: Site, checks: Matter[], { id, name, flags = 0, weights = 0, targets }: Library): ScoringItem {
  const entries = checks.flatMap((check) =>
    check.libraries
      .filter(({ libraryId }) => libraryId === id)
      .map((value) => {
        // Points that were merely ticked are left out of the problems, but their targets still
        // count as ticked below.
        const points = value.targets.flatMap(({ values }) => values).filter(({ status }) => status !== TICKED_ONLY);
        // Text that is empty or not a number takes nothing off.
        return { check, value, points, deduction: Number(value.avgDescribe) || 0 };
      }),
  );
  const ticked = new Set(entries.flatMap(({ value }) => value.targets.map(({ targetId }) => targetId)));
  // A target id unknown to the library is the text of a criterion added by hand. It serves as both
  // id and name, so that it shows up after the library's own criteria.
  const own = [...ticked].filter((targetId) => !targets.some(({ id }) => id === targetId));
  const criteria = [...targets, ...own.map((text) => ({ id: text, name: text }))];
  // With weight 10 and deductions of 6 and 5.5, the sum of 11.5 is capped at 10 and the score is
  // 0. The cap keeps a score from going negative. No entry at all gives null.
  const deductScore = entries.length ? Math.min(weights, sum(entries.map(({ deduction }) => deduction))) : null;
  return {
    flags,
    lib_LibraryName: name,
    lib_Weights: weights,
    librarys: criteria.map(({ id, name }) => ({ tag_TargetName: name, flag: Number(ticked.has(id)) })),
    deductScore,
    score: deductScore === null ? null : rounded(weights - deductScore),
    members: entries.map(({ check, deduction, points }) => ({
      matterId: check.id,
      creatorUserName: check.checkedUser!,
      creationTime: check.checkedDate!,
      avgDescribe: deduction,
      problemNum: points.length,
    })),
    problem: entries.flatMap(({ check, points }) =>
      points.map(({ groupId, targetId, regionId }) => ({
        matterId: check.id,
        groupId,
        targetName: criteria.find(({ id }) => id === targetId)?.name ?? targetId,
        regionFullName: site.get(regions).find(regionId)?.fullName ?? '',
      })),
    ),
  };
}

export function scoredSheet(site: Site, taskId: unknown, sheetId: unknown): ScoringItem[] {
  // The comparison is strict, so the task id must be of the same type as bid; a number would not
  // match a string.
  const checks = [...site.get(firstScores), ...site.get(matters).all()].filter(({ bid }) => bid === taskId);
  const items = site.get(libraries).all(({ categoryId }) => categoryId === sheetId);
  return items.map((item) => scoredItem(site, checks, item));
}

/** A category has the mean of its scored sheets, as a share of its weight. */
export function scoredTask(site: Site, taskId: unknown): ScoringDetail {
  const all = site.get(categories).all(({ type }) => type === TYPE);
  // Items without a score are dropped, and so are sheets left with none, so an untouched sheet
  // does not pull the mean down. A sheet that scored 0 stays in.
  const details = all.map(({ id, name, weights = 0, children }) => {
    const sheets = children
      .map((sheet) => scoredSheet(site, taskId, sheet.id).flatMap(({ score }) => score ?? []))
      .filter(({ length }) => length);
    // A sheet counts as a share of 100. Sheets totalling 80 and 90 in a category of weight 10 give
    // 170 / 2 * 10 / 100 = 8.5. In a sheet scored in part, the open items add nothing.
    const score = sheets.length ? rounded(((sum(sheets.flat()) / sheets.length) * weights) / 100) : null;
    return { categoryId: id, categoryName: name, weights, score };
  });
  // A category without a score adds 0 to the result, though its own score remains null. The list
  // of sheets includes those not scored.
  return {
    details,
    result: sum(details.map(({ score }) => score ?? 0)),
    subCategoryResult: all.flatMap(({ id, children }) =>
      children.map((sheet) => ({ categoryId: id, subCategoryId: sheet.id, subCategoryName: sheet.name })),
    ),
  };
}
