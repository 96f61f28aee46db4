/*
 * Lists gallery entries that open the self-inspection table, its filter and its detail page on
 * their own. The table appears twice, with a different batch type and title.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { InspectionResult } from '@app/api/v2/reports/safety-report.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

/**
 * The import sits in a function, so the page's code is loaded only when called for.
 */
const table = () => import('./self-exam.component');
const batchType = BatchType.PicketCheck;

export const selfExamEntries = [
  entry({ name: 'self-exam-pickets', page: table, params: { type: batchType, SelfExamTitle: '安全纠察' } }),
  entry({ name: 'self-exam-patrols', page: table, params: { type: BatchType.Patrol, SelfExamTitle: '安全巡查' } }),
  entry({ name: 'self-exam-filter', page: () => import('./self-exam-filter.component') }),
  entry({
    name: 'self-exam-detail',
    page: () => import('./self-exam-detail.component'),
    // A function, because the sample must be requested first: it is the first problem among the
    // picket checks. With an empty report `detailsData` is undefined.
    params: () =>
      inject(Api)
        .reports.queryThreeLevelInspectionReport(Velmor.enterpriseId, null, batchType, null, InspectionResult.Problem)
        .pipe(map(({ items: [detailsData] }) => ({ detailsData, batchType, name: '安全纠察' }))),
  }),
];
