/*
 * Registers gallery entries for the record and division pages, each with a lazily imported page.
 * Except for the region list, their parameters come from a real request: the batch results are
 * fetched, the problem with the target 楼板开裂 is picked, and its fields are reshaped into what the
 * page takes. These entries therefore depend on that target being among the results.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { stageOf } from '@app/api/region-ids';
import { MarkLevel, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

/** Parameters made of a problem that has been answered, refused and answered again. */
function of<Params>(params: (problem: ProblemResult & { batchId?: string }) => Params) {
  // inject is called inside the returned function, so that function has to run in an injection
  // context. The first problem with the target name is used; the "!" only satisfies the compiler
  // and checks nothing at run time.
  return () =>
    inject(Api)
      .batchs.batchResults(Velmor.enterpriseId)
      .pipe(map((problems) => params(problems.find(({ targetName }) => targetName === '楼板开裂')!)));
}

const byId = of(({ id }) => ({ id }));
/**
 * The full problem goes along as data, so a page built on ProblemDetail has its fields to show
 * before the server answers.
 */
const whole = of((data) => ({ data, id: data.id }));

export const recordEntries = [
  entry({ name: 'records', page: () => import('./problem-records.component'), params: byId }),
  entry({ name: 'records-of-batch', page: () => import('./batch-rectify-records.page'), params: byId }),
  entry({
    name: 'records-of-point',
    // The problem's id stands as the single result id. No formula is passed, so valueText leaves
    // the values as they are stored.
    page: () => import('./operate-records.component'),
    params: of(({ id, geomeryPointId }) => ({ item: { geomeryPointId, resultId: id } })),
  }),
  entry({ name: 'records-report-view', page: () => import('./report-view.component'), params: whole }),
  entry({ name: 'records-view', page: () => import('./problem-record-view.page'), params: whole }),
  entry({ name: 'records-batch-result', page: () => import('./batch-result-rectify-detail.page'), params: whole }),
  entry({
    name: 'records-batch-photos',
    page: () => import('./batch-target-photos.page'),
    params: of(({ batchId = '', libraryId, batchType }) => ({ detailsData: { batchId, libraryId }, type: batchType })),
  }),
  entry({
    name: 'records-online-mark',
    // The problem's id becomes markId and its one target a list of one. The danger is fixed here
    // and not read from the problem.
    page: () => import('./insert-online-problem.component'),
    params: of(({ batchId, id, description, timeLimit, groupId, ...problem }) => ({
      params: {
        batchId,
        markId: id,
        description,
        timeLimit,
        groupId,
        danger: MarkLevel.Common,
        region: { id: problem.regionId, fullName: problem.regionName },
        targets: [{ id: problem.targetId, name: problem.targetName }],
      },
    })),
  }),
  entry({ name: 'division-regions', page: () => import('../division/problem-region-list.page'), user: 'jianshe' }),
  entry({
    name: 'division-problems',
    page: () => import('../division/problem-division-change.component'),
    params: of(({ regionId }) => ({ name: '临江花园>一期', regionId: stageOf(regionId) })),
    user: 'jianshe',
  }),
  entry({
    name: 'division-units',
    page: () => import('../division/partner-divide-select.page'),
    params: of((item) => ({ item })),
    user: 'jianshe',
  }),
];
