/*
 * Lists the special inspection pages for the gallery, each with the parameters it needs to open by
 * itself. The map and the two point pages take theirs from the report of one fixed task, so their
 * ids and names fit together.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { examination, type Examination } from './examination';

const bid = 'heights';

/**
 * Returns a function instead of asking at once, because inject() needs an injection context and
 * there is none while this module loads.
 */
function of<Params>(params: (report: Examination) => Params) {
  return () =>
    inject(Api)
      .safe.specialExaminationReport(Velmor.enterpriseId, BatchType.SpecialInspectionPlan, bid)
      .pipe(map(examination), map(params));
}

export default [
  entry({ name: 'special-tasks', page: () => import('./special-inspection-report.page') }),
  entry({ name: 'special-report', page: () => import('./special-examination-report.page'), params: { id: bid } }),
  entry({
    name: 'special-map',
    page: () => import('./special-point-map.page'),
    params: of(({ regionId, items: [{ categoryName: libraryName, targetValues }] }) => {
      // One region id per value, so an id may repeat. That does no harm, as the map only asks
      // whether some id lies in a region.
      return { bid, regionId, libraryName, targetValues, selectedRegionIds: targetValues.map((one) => one.regionId) };
    }),
  }),
  entry({
    name: 'special-point',
    page: () => import('./special-point-detail.page'),
    params: of(({ rectifications: [{ value, targetName: name }] }) => {
      // The only target gets the value's own targetId, so the page finds this name when it looks
      // the id up. The pattern reads the first rectification, so the report must have one.
      return { bid, tagValue: value, checkTargets: [{ id: value.targetId, name }] };
    }),
  }),
  entry({
    name: 'special-rectification',
    page: () => import('./special-geo-detail.page'),
    params: of(({ rectifications: [{ value, regionName, categoryName: libraryName, targetName }] }) => {
      return { geoData: value, regionData: { regionName, libraryName, targetName } };
    }),
  }),
];
