/*
 * Lists the desktop's pages for the gallery, each behind a dynamic import that loads its code when
 * the page function is called. The desktop is given index 1, so that a tab other than the first
 * gets selected.
 */
import { entry } from '@app/gallery/gallery-entry';

export default [
  entry({ name: 'walkthrough', page: () => import('./start/walkthrough.page') }),
  entry({ name: 'desktop', page: () => import('./desktop.component'), params: { index: 1 } }),
  entry({ name: 'workbench', page: () => import('./workbench/workbench.page') }),
  entry({ name: 'home', page: () => import('./home/app-home2.component') }),
  entry({ name: 'project-sites', page: () => import('./home/jx-app-home.component') }),
  entry({ name: 'settings', page: () => import('./settings/settings.page') }),
  entry({ name: 'profile', page: () => import('./settings/profile.page') }),
  entry({ name: 'app-qr-code', page: () => import('./settings/app-qr-code.page') }),
];
