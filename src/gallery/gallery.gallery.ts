import { entry } from './gallery-entry';

export default [
  entry({ name: 'navigation', page: () => import('./navigation.page') }),
  entry({ name: 'table-writer', page: () => import('./table-writer.page') }),
];
