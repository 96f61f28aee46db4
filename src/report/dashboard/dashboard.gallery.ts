/*
 * Lists the gallery entries of the dashboard, pairing lazily imported pages with the parameters
 * they start from. Most parameters are fixed values; those of the summary page have to be loaded
 * first, which `summary` does.
 */
import { inject } from '@angular/core';
import { forkJoin, map } from 'rxjs';
import { Api } from '@app/api/api';
import { ProjectStatus, RegionType } from '@app/api/v2/organisation/region.model';
import { PhaseProgress } from '@app/api/v2/reports/quality-score.model';
import { entry } from '@app/gallery/gallery-entry';
import { QualityFigures } from './quality-figures.service';
import { scoreSet, withSafeDays } from './quality-scores';

const group = { id: 'STUVK', aliasName: '临江城建集团' };
const dashboard = () => import('./quality-composite.page');
const phases = () => import('./project-phase-list.page');
/**
 * The same shape of `item` that `normalProject` of the dashboard passes on.
 */
const phasesOf = (type: string) => ({ item: { type, StatisticsType: 'Company', id: group.id } });

/**
 * Gathers what `goSummary` of the dashboard hands over, under the field names of the summary page.
 * It has to run in an injection context, and the `inject` calls stand outside the `map` callback
 * because that runs too late for them.
 */
function summary() {
  const figures = inject(QualityFigures);
  return forkJoin([
    inject(Api).regions.query(group.id, group.id, RegionType.Project, null, ProjectStatus.UnderConstruction),
    figures.scores(group.id),
    figures.safeDays(group.id),
  ]).pipe(
    map(([projects, scores, days]) => ({
      data: group,
      current: scoreSet(scores),
      _saftDays: days?.timeDay,
      listitem: withSafeDays(projects, days),
    })),
  );
}

export default [
  entry({ name: 'dashboard', page: dashboard }),
  entry({ name: 'dashboard-group', page: dashboard, user: 'admin' }),
  entry({ name: 'dashboard-summary', page: () => import('./group-summary.component'), params: summary, user: 'admin' }),
  entry({
    name: 'dashboard-search',
    page: () => import('@app/widgets/project/company-search.page'),
    params: { isOwnOnly: true, withRegions: true },
    user: 'admin',
  }),
  entry({ name: 'dashboard-phases-normal', page: phases, params: phasesOf(PhaseProgress.Normal) }),
  entry({ name: 'dashboard-phases-lost', page: phases, params: phasesOf(PhaseProgress.Lost) }),
  entry({
    name: 'dashboard-towers',
    // This id has 20 characters, beyond the 15 up to which `openFound` takes an id for a
    // project's.
    page: () => import('./buildings/building-floor-score.page'),
    params: { region: { id: 'STUVK010010000100001', name: '一期' } },
  }),
  entry({ name: 'dashboard-cards', page: () => import('./cards/project-cards.page'), params: { item: group } }),
  entry({
    name: 'dashboard-pictures',
    page: () => import('./cards/image-list.page'),
    params: {
      imagesList: [
        { url: '/api/v2/files/problem-photo/content', alt: '现场照片' },
        { url: '/api/v2/files/site/content', alt: '施工总平面图' },
      ],
    },
  }),
];
