/*
 * Registers the equipment report pages in the gallery, each behind a lazy import. The table of
 * counts and the detail need data to show, so their parameters come from a query of acceptances;
 * the others open with their defaults.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

/**
 * Calls `inject`, so it has to run in an injection context. As a function it builds a new request
 * for each entry that uses it.
 */
const records = () =>
  inject(Api)
    .reports.queryEquipmentAcceptance(Velmor.enterpriseId)
    .pipe(map(({ items }) => items));

export const equipmentReportEntries = [
  entry({ name: 'equipment-filter', page: () => import('./equipment-acceptance-filter.page') }),
  entry({ name: 'equipment-phases', page: () => import('./project-phase-select.page') }),
  entry({ name: 'equipment-projects', page: () => import('./supply-part-select.page') }),
  entry({
    name: 'equipment-counts',
    page: () => import('./security-record-table.page'),
    // The whole list becomes `navData`, the form in which the record query passes it.
    params: () => records().pipe(map((navData) => ({ navData }))),
  }),
  entry({ name: 'equipment-report', page: () => import('./equipment-acceptance-report.page') }),
  entry({
    name: 'equipment-detail',
    page: () => import('./equipment-acceptance-detail.page'),
    // Takes the first record, with its project name as `region`, just as the report page does.
    params: () => records().pipe(map(([navData]) => ({ navData, region: navData.projectName }))),
  }),
];
