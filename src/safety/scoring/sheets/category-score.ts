import type { MatterRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import { math } from '@app/core/values/decimal-math';
import { twoDecimals } from '../../rated-tasks/two-decimals';

interface Deduction {
  libraryId: string;
  avgDescribe?: string | number;
}

/** What several checks of a task take off an item is added up. */
export function addedUp(checks: Pick<MatterRecord, 'libraries'>[]) {
  const sums = new Map<string, number>();
  for (const { libraryId, avgDescribe } of checks.flatMap(({ libraries }) => libraries))
    sums.set(libraryId, math.add(sums.get(libraryId), avgDescribe));
  return [...sums].map(([libraryId, avgDescribe]) => ({ libraryId, avgDescribe }));
}

/** The mean of the sheets on which something is scored. Items that are not scored add nothing to their sheet. */
export function categoryScore(
  sheets: Pick<LibraryCategory, 'id'>[],
  items: Pick<LibraryRecord, 'id' | 'weights'>[],
  values: Deduction[],
): string {
  const scored = sheets
    .map(({ id }) => values.filter(({ libraryId }) => libraryId.slice(0, -5) === id))
    .filter(({ length }) => length);
  if (!scored.length) return '0';
  const total = scored.flat().reduce((sum, { libraryId, avgDescribe }) => {
    const item = items.find(({ id }) => id === libraryId);
    return item ? math.add(sum, math.sub(avgDescribe, item.weights)) : sum;
  }, 0);
  return twoDecimals(math.div(total, scored.length));
}
