import { BatchType } from '@app/api/v2/checks/batch.model';
import type { PageSource } from '@app/core/navigator';

const problemEntry = () => import('@app/problem/entry/biz-problem-entry.page');

/**
 * Where the records of the offline businesses are entered: `[BatchType.Measurement]: () => import('@app/measure/…')`.
 * The business that has such a page names it here, and shows its tile.
 */
const named = {
  [BatchType.Measurement]: () => import('@app/measure/packages/measure-offline-region.page'),
  [BatchType.DailyInspection]: problemEntry,
  [BatchType.SafetyInspection]: problemEntry,
  [BatchType.ProcedureAcceptance]: () => import('@app/acceptance/entry/acceptance-batch-entry.page'),
  [BatchType.SafetyAcceptance]: () => import('@app/safety/equipment/dangerous-new-device-check.page'),
} satisfies Record<number, PageSource<any>>;

/** A page that is named keeps its type, so `nav.push(entryPages[BatchType.Measurement], …)` checks its parameters. */
export const entryPages: typeof named & Partial<Record<number, PageSource<any>>> = named;
