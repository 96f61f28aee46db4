/*
 * Lists the filter modals under names, each with a function that imports its page and, where
 * needed, the parameters it opens with. A page is loaded only when its function is called. The
 * sample batch type and targets are shared by several entries, and the three pick entries open one
 * page, which their type parameter tells apart.
 */
import { BatchType } from '@app/api/v2/checks/batch.model';
import { entry } from '@app/gallery/gallery-entry';

const batchType = BatchType.ProcedureAcceptance;
/**
 * The ids count from 1, so 垂直度 has 1 and 阴阳角方正 has 3.
 */
const libraries = ['垂直度', '平整度', '阴阳角方正'].map((name, index) => ({ id: index + 1, name }));
const picker = () => import('../report-filter/report-filter-modal.page');

export default [
  entry({ name: 'report', page: () => import('../samples/report-sample.page') }),
  entry({ name: 'all', page: () => import('../samples/filter-samples.page') }),
  entry({ name: 'date-range', page: () => import('./date-range-filter.page') }),
  entry({ name: 'time-range', page: () => import('./report-time-range.page'), params: { batchType } }),
  entry({ name: 'days', page: () => import('./report-days-filter.page'), params: { batchType } }),
  entry({ name: 'problem', page: () => import('./problem-filter.page'), params: { batchType } }),
  entry({ name: 'target-role', page: () => import('./target-role-filter.page'), params: { batchType } }),
  entry({ name: 'status', page: () => import('./report-status-filter.page') }),
  entry({ name: 'time', page: () => import('./report-time-filter.page') }),
  entry({
    name: 'month',
    // Opens with one month already chosen, in the "YYYY-MM" form that the page answers.
    page: () => import('./project-month-filter.page'),
    params: { selecteds: { jcsj: ['2026-11'] } },
  }),
  entry({
    name: 'closed-state',
    page: () => import('./closed-state-filter.page'),
    params: { selecteds: { oneself: 1 } },
  }),
  entry({
    name: 'results',
    // Opens with 不合格 and 爆点 ticked, whose codes are 2 and 4, and with three targets on offer but
    // none chosen.
    page: () => import('./filter.page'),
    params: { libraries, filterData: [{ type: 'state', val: [{ status: 2 }, { status: 4 }] }] },
  }),
  entry({ name: 'targets', page: () => import('./problem-targets.page'), params: { libraries } }),
  entry({ name: 'pick-places', page: picker, params: { type: 1 } }),
  entry({ name: 'pick-libraries', page: picker, params: { type: 2, batchType } }),
  entry({ name: 'pick-members', page: picker, params: { type: 3 } }),
];
