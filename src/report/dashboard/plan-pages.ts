import type { Navigator, PageSource } from '@app/core/navigator';
import { toast } from '@app/core/toast';

/** The pages of plans and progress to which the dashboard leads. */
const planPages: {
  /** `ProjectBuildingsPage` */
  buildings?: PageSource<any>;
  /** `EnterpriseChartPage` */
  chart?: PageSource<any>;
  /** `NodeScheduleComponentPage` */
  schedule?: PageSource<any>;
} = {};

/** Opens a page on a stack, or says that this version doesn't have it. */
export function openPlanPage(stack: Pick<Navigator, 'push'>, name: keyof typeof planPages, params: object): void {
  const page = planPages[name];
  if (page) stack.push(page, params);
  else toast('此版本暂不提供形象进度详情');
}
