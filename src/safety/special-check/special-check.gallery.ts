/*
 * Supplies the gallery with entries for the special-check pages and real data to open them with.
 * Most local pages rest on one helper that lists the tasks, downloads a single one and hands over
 * its local check with the libraries. The record sheet takes its row from the report instead.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, last, map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { InspectionResult } from '@app/api/v2/reports/safety-report.model';
import { RETURNED } from '@app/api/v2/safety/special-check.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { LocalSpecialCheckPackages } from './local-special-check-packages';

/** A returned task where there is one, downloaded. */
function sampleTask() {
  // `inject` works only in an injection context, so this has to be called while one is active and
  // before anything asynchronous.
  const packages = new LocalSpecialCheckPackages(inject(Api), Velmor.enterpriseId);
  return packages.list().pipe(
    last(),
    concatMap(async (listed) => {
      // `last` has waited for the final list, so the choice is not made from an earlier one. At
      // least one task must be listed, as its id is read below.
      const one = listed.find(({ entry }) => entry.shipState === RETURNED) ?? listed[0];
      // The download reports through callbacks; wrapped in a promise, it must finish before the
      // libraries are read from the local store.
      await new Promise<unknown>((done, fail) => packages.download([], one, done, fail));
      const local = packages.getItem(one.id);
      return { task: one.entry, local, libraries: await firstValueFrom(local.libraries.findAll()) };
    }),
  );
}

/**
 * The outer call only fixes the index. The download starts when the returned function runs, not
 * when the entries are defined.
 */
const withLibrary = (index: number) => () =>
  sampleTask().pipe(map(({ task, local, libraries }) => ({ task, local, item: libraries[index] })));

export default [
  entry({
    name: 'special-tasks',
    page: () => import('./special-task-list.page'),
    // The list page takes nothing from the sample. The helper runs so that a downloaded task is
    // there to be shown, and its result is dropped.
    params: () => sampleTask().pipe(map(() => ({}))),
  }),
  entry({ name: 'special-projects', page: () => import('./special-check-project-list.page') }),
  entry({
    name: 'special-task',
    page: () => import('./special-task.page'),
    params: () => sampleTask().pipe(map(({ task, local }) => ({ task, local }))),
  }),
  entry({ name: 'special-answers', page: () => import('./entry/special-check-list.page'), params: withLibrary(0) }),
  entry({ name: 'special-conclusions', page: () => import('./entry/special-check-list.page'), params: withLibrary(1) }),
  entry({
    name: 'special-problem',
    page: () => import('./entry/special-check-problem.page'),
    // The item is made up, with a new `group` id at each call; only the local check comes from the
    // sample.
    params: () =>
      sampleTask().pipe(
        map(({ local }) => ({ local, item: { id: 'sample', name: '临边洞口防护到位', group: Velmor.uuid() } })),
      ),
  }),
  entry({
    name: 'special-records',
    page: () => import('./records/special-check-records.page'),
    params: { type: BatchType.SpecialCheck, SelfExamTitle: '专项检查记录' },
  }),
  entry({ name: 'special-filter', page: () => import('./records/special-check-filter.page') }),
  entry({
    name: 'special-sheet',
    page: () => import('./records/special-check-record-sheet.page'),
    // Takes the first row with a problem, since only such a result has a closing label to show.
    params: () =>
      inject(Api)
        .safe.professionalCheckReport(Velmor.enterpriseId)
        .pipe(map(({ items }) => ({ navData: items.find((row) => row.targetResultMax === InspectionResult.Problem) }))),
  }),
];
