import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget, TargetSecondary, ToleranceRecord } from '@app/api/v2/checks/library.model';
import { sum } from './deviation';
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
 * The slots of a merged point, one block for each secondary: its design value, then its measured values. Where the
 * secondaries leave the number of values open ("3/5") or disagree about it, each was given the same share of the slots.
 */
export function secondaryBlocks(point: TargetValuePoint, target: LibraryTarget) {
  const secondaries: TargetSecondary[] = target.secondaries ?? [];
  const evenShare = Math.floor(point.values.length / secondaries.length);
  const stated = secondaries.map(({ singleGroup }) => wholeNumber(singleGroup) + 1);
  const isStated = stated.every((length) => length === stated[0]) || sum(stated) === point.values.length;

  let start = 0;
  return secondaries.map((secondary, index) => {
    const end = start + (isStated ? stated[index] : evenShare);
    const slots = point.values.slice(start, end);
    start = end;
    return { secondary, slots };
  });
}
