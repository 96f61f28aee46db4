import { entry } from '@app/gallery/gallery-entry';

export default [
  entry({ name: 'company-map', page: () => import('./home/app-home.component') }),
  entry({ name: 'project-sites', page: () => import('./home/jx-app-home.component') }),
  entry({
    name: 'location-picker',
    page: () => import('./position/location-picker.page'),
    params: { item: { name: '', location: '' } },
  }),
  entry({
    name: 'nearest-location',
    page: () => import('./position/nearest-location.page'),
    params: { current: '114.1117,22.631' },
  }),
  entry({ name: 'track', page: () => import('./samples/track.sample') }),
  entry({ name: 'project-map', page: () => import('./samples/project-map.sample') }),
  entry({ name: 'pins', page: () => import('./samples/pins.sample') }),
  entry({ name: 'records', page: () => import('./samples/records.sample') }),
];
