/*
 * Lists the report and its filter for the gallery, each imported on demand, the filter with
 * earlier choices to restore.
 */
import { entry } from '@app/gallery/gallery-entry';

export default [
  entry({ name: 'report', page: () => import('./material-acceptance-record-report.page') }),
  entry({
    name: 'report-filter',
    page: () => import('./material-filter-report.component'),
    params: {
      selecteds: { xm: [{ id: 'STUVK0100100001', name: '临江花园' }], sjStatus: { id: '2', name: '已完成' } },
    },
  }),
];
