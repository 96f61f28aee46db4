/*
 * Gallery entries that open the report lists and their detail pages with ready parameters. Lists
 * get fixed parameters or none, while the detail pages first read a row from the API, because they
 * show the results of one existing record. The row is handed over in the shape the page takes: as
 * `items` with business and title, or as a single `item`.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

const { Measurement, SafetyMeasurement, DailyInspection } = BatchType;

/** The latest measurement that the developer has checked too. */
const measured = () =>
  inject(Api)
    .reports.coreBatchsReoprt(Velmor.enterpriseId, Measurement)
    .pipe(
      map(({ items }) => items.find((row) => row.partyALastDate)!),
      map((row) => ({ items: { ...row, batchType: Measurement, reportTitle: '实测实量记录表' } })),
    );

/**
 * `params` is either a plain object or a function that returns an observable. `measured` is passed
 * without being called, so its request is made only when an entry is opened, not when this module
 * loads. Such a function calls `inject`, so it has to run inside an injection context.
 */
export default [
  entry({
    name: 'list-measured',
    page: () => import('./reprot.page'),
    params: { type: Measurement, reportTitle: '实测实量记录表' },
  }),
  entry({
    name: 'list-parties',
    page: () => import('./report-table.page'),
    params: { type: Measurement, reportTitle: '质量报表' },
  }),
  entry({ name: 'list-supervision', page: () => import('./supervision-check-report.page'), user: 'jianli' }),
  entry({ name: 'list-quality', page: () => import('./quality-report.component'), params: { type: DailyInspection } }),
  entry({
    name: 'list-routine',
    page: () => import('./routing-inspection-report.page'),
    params: { type: DailyInspection, reportTitle: '日常巡检记录表' },
  }),
  entry({ name: 'list-summary', page: () => import('../panel-lists/check-summary-report.page') }),
  entry({ name: 'list-excellent', page: () => import('../panel-lists/excellent-report.page') }),
  entry({
    name: 'list-safety',
    page: () => import('../panel-lists/region-safety-report.page'),
    params: { reportTitle: '安全实测报表' },
  }),
  entry({
    name: 'list-antiseep',
    page: () => import('../panel-lists/antiseep-report.page'),
    params: { reportTitle: '防渗漏记录表' },
  }),
  entry({ name: 'targets-supervision', page: () => import('../details/measure-report-detail.page'), params: measured }),
  entry({ name: 'targets-all-parties', page: () => import('../details/report-item-detail.page'), params: measured }),
  entry({ name: 'targets-compared', page: () => import('../details/report-batch-detail.page'), params: measured }),
  entry({
    name: 'targets-safety',
    page: () => import('../details/safety-report-target-detail.page'),
    // Takes the first row of the answer and passes it on as `item`, without adding a business or a
    // title as `measured` does.
    params: () =>
      inject(Api)
        .reports.regionSafetyReport(Velmor.enterpriseId, SafetyMeasurement)
        .pipe(map(({ items: [item] }) => ({ item }))),
  }),
];
