import { entry } from './gallery-entry';

export default [entry({ name: 'table-writer', page: () => import('./table-writer.page') })];
