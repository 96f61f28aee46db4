import { entry } from '@app/gallery/gallery-entry';

export default [
  entry({ name: 'company-map', page: () => import('./home/app-home.component') }),
  entry({ name: 'project-sites', page: () => import('./home/jx-app-home.component') }),
  entry({ name: 'project-map', page: () => import('./samples/project-map.sample') }),
  entry({ name: 'pins', page: () => import('./samples/pins.sample') }),
  entry({ name: 'records', page: () => import('./samples/records.sample') }),
];
