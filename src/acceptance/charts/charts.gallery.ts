/*
 * Registers two chart pages and a record page as gallery entries, each with a lazily imported page
 * and the parameters it opens with.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

const STAGE = 'STUVK010010000100001';
const PILE_WORKS = `${STAGE}00005`;

const data = (building: string) => ({ bid: STAGE + building, region: STAGE, regionId: STAGE });

export const chartEntries = [
  entry({
    name: 'chart-measure',
    page: () => import('./measure-progress-chart.page'),
    params: { data: data('00001') },
  }),
  entry({ name: 'chart-mosaic', page: () => import('./mosaic-progress-chart.page'), params: { data: data('00003') } }),
  entry({
    name: 'point-record',
    page: () => import('../point-record/acceptance-records.page'),
    // A function, because `inject` needs an injection context, which does not exist while this
    // array is built. The first record of the answer becomes `navData`.
    params: () =>
      inject(Api)
        .batchs.getRegionPointInfo(Velmor.enterpriseId, BatchType.ProcedureCheck, PILE_WORKS)
        .pipe(map(([navData]) => ({ navData }))),
  }),
];
