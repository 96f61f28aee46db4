/*
 * Registers both acceptance pages in the gallery, the chart with a sample region as its parameter.
 */
import { entry } from '@app/gallery/gallery-entry';

export default [
  entry({ name: 'accepted-regions', page: () => import('./safety-region-list.page') }),
  entry({
    name: 'accepted-chart',
    page: () => import('./safety-acceptance-chart.page'),
    params: { region: { id: 'STUVK010010000100001', name: '一期', fullName: '临江花园一期' } },
  }),
];
