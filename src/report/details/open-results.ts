import type { Navigator } from '@app/core/navigator';
import type { ResultRow } from '../result-check/report-result-check.page';

/** Shows a target's points on their drawing, under the place's name. The `id` is that of the batch. */
export function openResults(nav: Navigator, items: ResultRow, tittle: string | undefined, batchType: number): void {
  nav.push(() => import('../result-check/report-result-check.page'), { items, tittle, batchType });
}
