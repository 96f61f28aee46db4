import type { PageSource } from '@app/core/navigator';

/**
 * Where the records of the offline businesses are entered: `'1': () => import('@app/measure/…')`. The business that has
 * such a page names it here, and shows its tile.
 */
export const entryPages: Partial<Record<number, PageSource<any>>> = {
  1: () => import('@app/measure/packages/measure-offline-region.page'),
};
