import type { Navigator } from '@app/core/navigator';
import { textTail } from '@app/widgets/display/text-tail';
import type { ResultRow } from '../result-check/report-result-check.page';

/** Shows a target's points on their drawing, under the end of the place's name. The `id` is that of the batch. */
export function openResults(nav: Navigator, items: ResultRow, regionName: string | undefined, batchType: number): void {
  const tittle = textTail(regionName ?? '', 21);
  nav.push(() => import('../result-check/report-result-check.page'), { items, tittle, batchType });
}
