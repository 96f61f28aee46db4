import { entry } from '@app/gallery/gallery-entry';

export default [entry({ name: 'center', page: () => import('./report-center.page') })];
