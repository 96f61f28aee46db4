import type { Navigator, PageSource } from '@app/core/navigator';
import { toast } from '@app/core/toast';

/** The progress pages to which the maps lead: one project's, and one building's. */
export const progressPages: { project?: PageSource<any>; building?: PageSource<any> } = {
  building: () => import('@app/progress/mosaic/progress-mosaic-report.page'),
};

/** Opens a page over the tabs, or says that this version doesn't have it. */
export function openProgressPage(nav: Navigator, name: keyof typeof progressPages, params: object): void {
  const page = progressPages[name];
  if (page) nav.root.push(page, params);
  else toast('此版本暂不提供形象进度详情');
}
