import type { TreeItem, TreeSelection } from '../tree/select-ctrl';
import type { DateRange } from '../dates/date-range';

/** What the trees of a report's filter answer. A tree in which nothing was tapped is absent. */
export interface FilterPaths {
  region?: TreeSelection;
  /** Libraries (分部分项). */
  targets?: TreeSelection;
  member?: TreeSelection;
}

export interface RangeFilterResult extends FilterPaths {
  filterDate?: DateRange;
  /** 1: only the user's own records. */
  oneself?: number;
}

const namesOf = (items: TreeItem[] = []) => items.map(({ name }) => name).join(',');

/** What counts of a path: its last level, or the one before where everything there was unticked. */
const deepest = (path?: TreeSelection | null) => (path?.at(-1)?.length ? path.at(-1) : path?.at(-2)) ?? [];

/** What a report sends for a path, joined by ",". */
export const deepestIds = (path?: TreeSelection | null) =>
  deepest(path)
    .map(({ id }) => id)
    .join(',');

/** What a report sends for the chosen members. */
export function accountNumbers(path?: TreeSelection | null): string {
  return path?.[0]?.map(({ accountNumber }) => accountNumber).join(',') ?? '';
}

export const lastNames = (path?: TreeSelection) => namesOf(deepest(path));
export const allNames = (path?: TreeSelection) => namesOf(path?.flat());

/** What is chosen on the last level, or the way to it when that is one record. */
export function getFullName(path?: TreeSelection | null): string {
  if (!path) return '';
  return path.at(-1)?.[1] ? lastNames(path) : path.map(([first]) => first?.name ?? '').join('');
}

/** For an answer: a tree changes its selection in place, also after it was handed over. */
export function copyOf(path: TreeSelection): TreeSelection | undefined {
  return path.length ? path.map((level) => [...level]) : undefined;
}
