import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget, TargetSecondary, ToleranceRecord } from '@app/api/v2/checks/library.model';
import { readJson } from '@app/core/values/read-json';
import { sum } from './deviation';
import { filled, type Judgement } from './formula-provider';
import { isLimitValue, TargetFormula } from './measure-codes';
import { wholeNumber } from './read-number';

/** One point holds the values of all secondaries, block after block. */
export function isMerged(target: LibraryTarget): boolean {
  return target.childMerge === 1 && !!target.secondaries?.length;
}

/** The tolerance of a secondary; without a burst factor of its own it takes its target's. */
export function secondaryTolerance(secondary: TargetSecondary, target: LibraryTarget): ToleranceRecord {
  const { warpOperate, warpValue, maxRate } = secondary;
  return { warpOperate, warpValue, maxRate: maxRate == null || maxRate === '' ? target.maxRate : maxRate };
}

/**
 * The slots of a merged point, one block for each secondary: its design value where the formula has one, then its
 * measured values. Where the secondaries leave the number of values open ("3/5"), disagree about it or have more, each
 * was given the same share of the slots.
 */
export function secondaryBlocks(point: TargetValuePoint, target: LibraryTarget) {
  const secondaries: TargetSecondary[] = target.secondaries ?? [];
  const count = point.values.length;
  const evenShare = Math.floor(count / secondaries.length);
  const head = isLimitValue(target.formula) ? 1 : 0;
  const stated = secondaries.map(({ singleGroup }) => wholeNumber(singleGroup) + head);
  const isStated = sum(stated) === count || (sum(stated) > count && stated.every((length) => length === stated[0]));

  let start = 0;
  return secondaries.map((secondary, index) => {
    const end = start + (isStated ? stated[index] : evenShare);
    const slots = point.values.slice(start, end);
    start = end;
    return { secondary, slots };
  });
}

/**
 * Lets a rule for the values of one point judge a merged point secondary by secondary, each by its own tolerance, or by
 * the target's where it has none: the worst result counts.
 */
export function blockByBlock(judge: (judgement: Judgement) => number) {
  return (judgement: Judgement): number => {
    const { point, target } = judgement;
    // A check panel has no blocks: each of its points holds one value.
    if (!isMerged(target) || point.values.length < target.secondaries!.length) return judge(judgement);

    // The reference value stands in the last slot, for all secondaries.
    const reference = target.formula === TargetFormula.ReferenceSpread ? point.values.slice(-1) : [];
    const tags: unknown[] = [];
    const results = secondaryBlocks(point, target).map(({ secondary, slots }) => {
      const values = filled([...slots, ...reference]);
      const tolerance = secondary.warpOperate && secondary.warpValue ? secondaryTolerance(secondary, target) : {};
      point.groupId = '';
      const result = values.length
        ? judge({ ...judgement, values, target: { ...target, ...tolerance } })
        : PointResult.Pass;
      tags.push(readJson(point.groupId) ?? []);
      return result;
    });
    point.groupId = JSON.stringify(tags);
    return Math.max(...results);
  };
}
