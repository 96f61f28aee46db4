/*
 * Declares the gallery entries for the progress pages, each a name, a lazily imported page and the
 * parameters an opener would otherwise supply. Most parameters are fixed samples; those for the
 * face and volume pages are first fetched through the API.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { footprintsOf, volumeOf } from '../faces/footprint';

/**
 * Shared by several entries. The building entry repeats its id as `regionId`, and the plan entry
 * appends `00001` to it to form a period's id, `STUVK010010000100001`.
 */
const project = { id: 'STUVK0100100001', name: '临江花园' };
const enterprise = 'STUVK01001';
const user = 'jianshe';

/** Of the project whose buildings are accepted face by face. */
const footprints = () => footprintsOf(inject(Api), 'STUVK0100100002');

export default [
  entry({ name: 'home', page: () => import('../home/progress-home.component'), user }),
  entry({ name: 'companies', page: () => import('../home/progress-company-list.page'), user }),
  entry({ name: 'company-map', page: () => import('../home/app-home.component') }),
  entry({ name: 'project', page: () => import('./progress-project.page'), params: { project } }),
  entry({ name: 'stages', page: () => import('./project-buildings.page'), params: { project } }),
  entry({ name: 'pass-rates', page: () => import('./batch-pass-rate-list.page'), params: { project } }),
  entry({
    name: 'buildings',
    page: () => import('../buildings/building.component'),
    params: { region: { ...project, regionId: project.id } },
  }),
  entry({
    name: 'faces',
    page: () => import('../faces/building-progress.page'),
    // A function, since `footprints` calls `inject`, which throws outside an injection context;
    // run while the module loads, it would fail. The first footprint supplies `bid`, so the sample
    // project needs at least one.
    params: () =>
      footprints().pipe(
        map((buildings) => ({
          data: { bid: buildings[0].properties.id, buildings, enterpriseId: Velmor.enterpriseId },
        })),
      ),
  }),
  entry({
    name: 'volume',
    page: () => import('../faces/building-map-modal.component'),
    // `volumeOf` gets a region with nothing but `progres`, hence the cast. Should it come to read
    // another field, this sample must supply it.
    params: () =>
      footprints().pipe(map(([first]) => ({ title: '1#楼', geoJSON: volumeOf(first, { progres: 3 } as Region) }))),
  }),
  entry({
    name: 'plan-nodes',
    page: () => import('../plans/node-schedule.page'),
    params: { navData: { id: `${project.id}00001`, name: '一期' } },
  }),
  entry({ name: 'plan-calendar', page: () => import('../plans/plan-calendar.page'), params: { enterprise } }),
  entry({
    name: 'plan-ring',
    page: () => import('../plans/enterprise-chart.page'),
    params: { enterprise: 'STUVK', enterpriseName: '临江城建集团' },
  }),
  entry({ name: 'resumption', page: () => import('../resumption/work-resumption-report.page') }),
];
