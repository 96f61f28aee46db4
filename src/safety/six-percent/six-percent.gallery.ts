/*
 * Lists the gallery entries of the six-percent pages, each with a lazily imported page and, where
 * the page needs inputs, an observable of them. The record entry takes its input from the first
 * failed check in the report. The photo, problem and log entries go one request further, to the
 * failed result within that check. The check page gets its region from a sample package instead.
 */
import { inject } from '@angular/core';
import { concatMap, map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { SixPercentResult } from '@app/api/v2/reports/safety-report.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { LocalSixPercentPackages } from './local-six-percent-packages';

/**
 * Fits both levels of the report, since a check and each of its results carry a `passStatus`.
 */
const isFailed = ({ passStatus }: { passStatus: number }) => passStatus === SixPercentResult.Fail;

/**
 * The report must hold a failed check: without one `find` gives undefined, and the callers fail
 * when they take `result` from it.
 */
const failedCheck = () =>
  inject(Api)
    .reports.querySixItemInspectionReport(Velmor.enterpriseId, null, BatchType.SixPercentCheck)
    .pipe(map(({ items }) => items.find(isFailed)!));

function problem() {
  // Injected before the pipe, because the `concatMap` callback runs later, outside the injection
  // context.
  const api = inject(Api);
  return failedCheck().pipe(
    concatMap(({ result }) => api.batchs.batchResultsGet(Velmor.enterpriseId, result.find(isFailed)!.targetValueId)),
  );
}

export default [
  entry({ name: 'six-percent-projects', page: () => import('./six-percent-inspection-list.page') }),
  entry({
    name: 'six-percent-check',
    page: () => import('./six-percent-check.page'),
    params: () =>
      samplePackage(new LocalSixPercentPackages(inject(Api), Velmor.enterpriseId), () => Promise.resolve()).pipe(
        map((region) => ({ region })),
      ),
  }),
  entry({ name: 'six-percent-report', page: () => import('./report/six-percent-report-list.page') }),
  entry({
    name: 'six-percent-record',
    page: () => import('./report/six-record.page'),
    params: () => failedCheck().pipe(map(({ result }) => ({ recordlist: result }))),
  }),
  entry({
    name: 'six-percent-photos',
    page: () => import('./report/six-percent-photo-list.page'),
    params: () => problem().pipe(map((one) => ({ data: [one] }))),
  }),
  entry({
    name: 'six-percent-problem',
    page: () => import('./report/six-percent-problem-view.page'),
    params: () => problem().pipe(map(({ id }) => ({ target: id }))),
  }),
  entry({
    name: 'six-percent-log',
    page: () => import('./report/six-percent-problem-records.page'),
    params: () => problem().pipe(map(({ rectifyRecords }) => ({ daysnav: rectifyRecords }))),
  }),
];
