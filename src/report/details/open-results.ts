import type { Navigator } from '@app/core/navigator';
import { textTail } from '@app/widgets/text-tail';
import type ReportResultCheckComponent from '../result-check/report-result-check.page';

/** Shows a target's points on their drawing, under the end of the place's name. The `id` is that of the batch. */
export function openResults(nav: Navigator, items: ReportResultCheckComponent['items'], regionName: string | undefined, batchType: number): void {
  const tittle = textTail(regionName ?? '', 21);
  nav.push(() => import('../result-check/report-result-check.page'), { items, tittle, batchType });
}
