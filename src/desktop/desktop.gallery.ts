import { entry } from '@app/gallery/gallery-entry';

export default [
  entry({ name: 'walkthrough', page: () => import('./start/walkthrough.page') }),
  entry({ name: 'desktop', page: () => import('./desktop.component'), params: { index: 4 } }),
];
