import type { TargetValuePoint } from '@app/api/v2/batch.model';
import type { LibraryTarget, TargetSecondary } from '@app/api/v2/library.model';
import { sum } from './deviation';
import { wholeNumber } from './read-number';

/**
 * The slots of a merged point, one block for each secondary: its design value, then its measured values. A secondary
 * that leaves the number of values open ("3/5") has its even share of the slots.
 */
export function secondaryBlocks(point: TargetValuePoint, target: LibraryTarget) {
  const secondaries: TargetSecondary[] = target.secondaries ?? [];
  const evenShare = Math.floor(point.values.length / secondaries.length);
  const stated = secondaries.map((secondary) => wholeNumber(secondary.singleGroup) + 1);
  const isStated = sum(stated) === point.values.length;

  let start = 0;
  return secondaries.map((secondary, index) => {
    const end = start + (isStated ? stated[index] : evenShare);
    const slots = point.values.slice(start, end);
    start = end;
    return { secondary, slots };
  });
}
