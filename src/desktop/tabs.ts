import type { PageSource } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';

export interface DesktopTab {
  title: string;
  icon: string;
  page: PageSource<any>;
  params?: object;
}

/** The map of projects or, by a setting, that of companies. */
const progressHome: PageSource<any> = () =>
  Velmor.config.get('home:companies')
    ? import('@app/progress/home/progress-home.component')
    : import('./home/app-home2.component');

/** The tabs in the order of their positions, which pages name when they return to the desktop. */
export const tabs: DesktopTab[] = [
  { title: '工作', icon: 'qv-apps', page: () => import('./workbench/workbench.page') },
  { title: '形象进度', icon: 'qv-progress', page: progressHome },
  { title: '消息', icon: 'qv-xxi', page: () => import('@app/message/centre/message-list.page') },
  { title: '报表', icon: 'qv-report', page: () => import('@app/report/centre/report-center.page') },
  { title: '设置', icon: 'qv-settings', page: () => import('./settings/settings.page') },
];

export const MESSAGE_TAB = 2;
