import type { PageSource } from '@app/core/navigator';

/**
 * Where the records of the offline businesses are entered: `[BatchType.Measurement]: () => import('@app/measure/…')`.
 * The business that has such a page names it here, and shows its tile.
 */
const named = {} satisfies Record<number, PageSource<any>>;

/** A page that is named keeps its type, so `nav.push(entryPages[BatchType.Measurement], …)` checks its parameters. */
export const entryPages: typeof named & Partial<Record<number, PageSource<any>>> = named;
