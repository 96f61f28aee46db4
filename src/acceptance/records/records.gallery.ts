/*
 * Gallery entries for the acceptance pages, with parameters from a batch that is looked up on the
 * server when they are asked for. The record table opens either with that batch or with its whole
 * floor; the detail page gets the floor, and the sheet only the id.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

/** The batch that every party has checked. It is the first of five on its floor. */
const checkedByAll = () =>
  inject(Api)
    .batchs.acceptanceBatchsQuery(Velmor.enterpriseId, BatchType.ProcedureAcceptance)
    .pipe(map(({ items }) => items.find((batch) => batch.thirdFirstDate && batch.partyAFirstDate)!));

const oneBatch = () => checkedByAll().pipe(map((item) => ({ item })));
/**
 * The empty `id` comes after the spread to overwrite the batch's own. Region and library stay, by
 * which `BatchRecordPage` then lists the batches.
 */
const itsFloor = () => checkedByAll().pipe(map((batch) => ({ item: { ...batch, id: '' } })));

const recordTable = () => import('./acceptance-record-table.page');
const batchDetail = () => import('../batch-detail/acceptance-batch-detail.page');

export default [
  entry({ name: 'report', page: () => import('../batch-lists/acceptance-batch-report.page') }),
  entry({ name: 'list', page: () => import('../batch-lists/acceptance-batch-list.page') }),
  entry({ name: 'table', page: recordTable, params: oneBatch }),
  entry({ name: 'floor-table', page: recordTable, params: itsFloor, user: 'jianshe' }),
  entry({ name: 'detail', page: batchDetail, params: itsFloor, user: 'jianshe' }),
  entry({
    name: 'sheet',
    page: () => import('../targets-sheet/acceptance-batch-targets.component'),
    params: () => checkedByAll().pipe(map(({ id }) => ({ batchId: id }))),
  }),
];
