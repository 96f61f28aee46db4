/*
 * Registers the report pages with the gallery, each entry pairing a name with a function that
 * imports the page. Because the imports sit inside functions, loading this list does not load the
 * pages themselves. Entries that share a page differ in their params, which stand in for what a
 * calling page would hand over. One entry passes a function as params, because it has to change
 * the configuration first.
 */
import { of } from 'rxjs';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

const regions = 'STUVK0100100001,STUVK0100100002,STUVK0100100005';
/**
 * Turns a total page into its problem variant: the type is one of the two that countsProblems
 * accepts, and the title names the matching report.
 */
const problems = { type: BatchType.DailyInspection, reportTitle: '日常巡检总表' };

const total = () => import('./compare-total-report.page');
const totalByParty = () => import('./total-report-party.page');
const contrastReport = () => import('../contrast/contrast-report.page');

/**
 * Handed over as a function, not called here, so the switch stays untouched while the list is
 * built. It is turned off before the params are returned, and partySettings then reads
 * showsParties as false.
 */
function withoutParties() {
  Velmor.config.set({ 'total-report-switch': false });
  return of({ regions });
}

export default [
  entry({ name: 'totals-total', page: total }),
  entry({ name: 'totals-total-problems', page: total, params: problems }),
  entry({ name: 'totals-parties', page: totalByParty }),
  entry({ name: 'totals-parties-problems', page: totalByParty, params: problems }),
  entry({ name: 'totals-contrast', page: () => import('../contrast/contrast.page') }),
  entry({ name: 'totals-contrast-report', page: contrastReport, params: { regions } }),
  entry({ name: 'totals-contrast-one-figure', page: contrastReport, params: withoutParties }),
  entry({ name: 'totals-weak-targets', page: () => import('../weak-targets/weak-target-report.page') }),
  entry({ name: 'totals-problem-statistics', page: () => import('../problem-counts/problem-report.page') }),
  entry({ name: 'totals-problem-off', page: () => import('../problem-counts/problem-off-report.page') }),
  entry({ name: 'totals-app-used', page: () => import('../usage/appused-report.page') }),
  entry({ name: 'totals-app-used-help', page: () => import('../usage/measure-batchs-help.page') }),
  entry({ name: 'totals-users', page: () => import('../usage/soft-option-statistics.page') }),
  entry({ name: 'totals-project-chooser', page: () => import('../usage/projects/project-form-chooser.page') }),
  entry({ name: 'totals-select-content', page: () => import('../usage/projects/select-content.page') }),
  entry({
    name: 'totals-persons',
    // No dates are given, so the page sends its request with an undefined start and end.
    page: () => import('../usage/person-statistics.page'),
    params: { regionId: 'STUVK010010000100001', type: EnterpriseType.Construction },
  }),
  entry({
    name: 'totals-person-detail',
    // The detail page fetches nothing itself, so its records come along here. They already carry
    // targetName, which the statistics page otherwise derives from the batch type.
    page: () => import('../usage/person-statistics-detail.page'),
    params: {
      navData: [
        { targetName: '实测实量', creationTime: '2026-03-02T09:20:00' },
        { targetName: '工序验收', creationTime: '2026-03-01T15:40:00' },
      ],
    },
  }),
  entry({ name: 'totals-barcode', page: () => import('../barcode/barcode-report.page') }),
  entry({ name: 'totals-barcode-detail', page: () => import('../barcode/barcode-report-detail.page') }),
];
