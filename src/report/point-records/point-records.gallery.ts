/*
 * Lists the gallery's entries for the pages around a point's records, each with a name, a lazily
 * imported page and the parameters it opens with. Most parameters are fixed samples, while one
 * entry looks its ids up through the API.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { ProblemOffCountType } from '@app/api/v2/reports/problem-report.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

/**
 * One unit for three entries. Each page names it differently: `id` in the statistics,
 * `accountabilityUnitId` in the report of closed problems.
 */
const CONTRACTOR = 'STUVK50001';
const batchType = BatchType.DailyInspection;

export default [
  entry({
    name: 'points-of-unit',
    page: () => import('./point-records.page'),
    params: { item: { id: CONTRACTOR, batchType }, type: ProblemOffCountType.All, projectId: 'STUVK0100100001' },
  }),
  entry({
    name: 'points-closed',
    page: () => import('./problem-off-report-detail.page'),
    params: { item: { accountabilityUnitId: CONTRACTOR, batchType }, type: ProblemOffCountType.Closed },
  }),
  entry({
    name: 'points-popups',
    page: () => import('./point-popups.page'),
    // A function, because the ids depend on an answer; `inject` requires that it is called in an
    // injection context. It takes the first problem, so the answer must hold at least one, and
    // renames `libraryId` to the page's `libarayId`.
    params: () =>
      inject(Api)
        .reports.batchProblemOffDetail(Velmor.enterpriseId, BatchType.ProcedureCheck, CONTRACTOR)
        .pipe(
          map(({ items }) => items[0]),
          map(({ geomeryPointId, regionId, libraryId, batchId }) => ({
            geomeryPointId,
            regionId,
            batchId,
            libarayId: libraryId,
          })),
        ),
  }),
  entry({
    name: 'points-values',
    // `libaray` is given here, so its name becomes the title in place of '测量记录'.
    page: () => import('./point-target-values-popup.page'),
    params: {
      libaray: { name: '现浇结构' },
      man: '李明远',
      createtime: '2026-03-18T10:05:00',
      targets: [{ id: 'sample', name: '垂直度', value: '6', formula: 2, isPassed: true }],
    },
  }),
  entry({
    name: 'points-roles',
    // One party is on and one is off, so that both states of the mark can be seen.
    page: () => import('./point-role-filter.page'),
    params: {
      filter: {
        roleTypes: [
          { roleType: 2, name: '施工单位', isFilter: true },
          { roleType: 1, name: '监理单位', isFilter: false },
        ],
      },
    },
  }),
];
