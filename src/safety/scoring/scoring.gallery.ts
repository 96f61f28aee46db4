/*
 * Supplies the gallery with the scoring pages and the sample data they open on. `scoredTask`
 * prepares a task in local storage for the pages that record scores, and `reportedTask` fetches a
 * completed one for the report pages. `from` joins such a sample to a function that picks the
 * page's parameters out of it. The samples lean on the first records they find, so they need data
 * in which these exist.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, map, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { PlanStatus, type SpecialTaskGroup } from '@app/api/v2/safety/special-check.model';
import type { ListedPackage } from '@app/core/local/packages/local-task-packages';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { addSamplePhoto } from '@app/gallery/offline/sample-photo';
import { LocalSecMonthPackages } from './local-sec-month-packages';
import { ScoreSheet } from './sheets/score-sheet';

const TYPE = BatchType.SafetyScoring;

/** The first task on the phone, with one problem recorded on its first sheet. */
function scoredTask() {
  // `inject` has to run here, in the synchronous part, because Angular's injection context is gone
  // inside the async callback below.
  const packages = new LocalSecMonthPackages(inject(Api), Velmor.enterpriseId);
  return samplePackage(packages, async () => undefined).pipe(
    concatMap(async (task) => {
      // The package is typed as something else, hence the cast. The task itself lies under
      // `entry`, and its pages take it as `navData`.
      const navData = (task as unknown as ListedPackage<SpecialTaskGroup>).entry;
      const local = packages.getItem(task.id);
      // Takes the first category and its sheets. Without a category this destructuring throws and
      // the sample fails.
      const [{ children: sheets }] = await firstValueFrom(local.libraries.categories.findAll());
      const region = { id: navData.regionId, name: navData.regionName };
      const sheet = await firstValueFrom(ScoreSheet.open(local, sheets[0].id, { region, roleType: 2 }));
      const [library] = sheet.items;
      // The second problem of the item, so the first item needs at least two.
      const problem = library.targets[1];
      // The tick comes before the next lines because they take the target from `sheet.matter` and
      // expect it to be there.
      sheet.tick(library, problem);

      const [target] = sheet.matter!.libraries[0].targets;
      const floor = { id: `${region.id}0000100002`, name: '1#楼2层' };
      const [unit] = await firstValueFrom(local.constructionUser.findAll());
      // The new point is spread first, so the region and the accountable unit written after it win
      // over fields of the same name.
      const value = {
        ...local._newTargetValuePoint(floor, target, Velmor.uuid(), `biz${TYPE}_${Velmor.uuid()}`, -90, 60, 'floor'),
        region: floor,
        accountabilityUnitId: unit.id,
        accountabilityUnitName: unit.aliasName,
      };
      // Replaces what the target held, leaving exactly one value on it.
      target.values = [value];
      // The photo is tied to the point by `groupId`, so the point must exist first.
      await addSamplePhoto(local.files, value.groupId);
      // Stored last, once the value is in place, so that pages which read local storage find the
      // problem too.
      await firstValueFrom(local.matters.addOrUpdate(sheet.matter!));
      return { navData, local, sheet, item: sheets[0], library, problem, value };
    }),
  );
}

/** A completed task with its first sheet and that sheet's first item. */
function reportedTask() {
  // As above, the injection happens before anything asynchronous starts.
  const { reports } = inject(Api);
  const site = Velmor.enterpriseId;
  // Asks for completed tasks and takes the first. If there is none, `data` is undefined and
  // reading its id below throws.
  return reports.querySafeCheckSum(site, TYPE, null, PlanStatus.Done).pipe(
    concatMap(async ({ items: [data] }) => {
      const { subCategoryResult } = await firstValueFrom(reports.querySafeCheckSumCategoryDetail(site, data.id));
      // Renames the sub-category to the `categoryId` and `categoryName` that the sheet page
      // expects, the same mapping that `SafeScoreReportPage` makes.
      const [{ subCategoryId: categoryId, subCategoryName: categoryName }] = subCategoryResult;
      const [row] = await firstValueFrom(reports.querySafeCheckSumLibraryDetail(site, data.id, TYPE, null, categoryId));
      return { data, item: { categoryId, categoryName }, row };
    }),
  );
}

/**
 * Returns a function instead of an observable, so building the entries runs no sample. The sample
 * starts when the gallery calls that function, which must happen in an injection context.
 */
const from =
  <Sample, Params>(sample: () => Observable<Sample>, read: (sample: Sample) => Params) =>
  () =>
    sample().pipe(map(read));

export const scoringEntries = [
  entry({
    name: 'scoring-tasks',
    // The page takes no parameters, yet the sample still has to run so that a task is in local
    // storage.
    page: () => import('./smi-task-list.component'),
    params: from(scoredTask, () => ({})),
  }),
  entry({ name: 'scoring-create', page: () => import('./smi-create-task.component') }),
  entry({ name: 'scoring-structure', page: () => import('./structure-type-select.page') }),
  entry({
    name: 'scoring-sheets',
    page: () => import('./sheets/check-library-list.component'),
    params: from(scoredTask, ({ navData }) => ({ navData })),
  }),
  entry({
    name: 'scoring-sheet',
    page: () => import('./sheets/check-library-detail.component'),
    params: from(scoredTask, ({ navData, local, item }) => ({ navData, local, item })),
  }),
  entry({
    name: 'scoring-points',
    // `item` is the ticked problem here, while in the sheet entry above it is the score sheet. The
    // sheet object itself serves as `data`, since it carries `batch` and `matter`.
    page: () => import('./sheets/check-item-points.page'),
    params: from(scoredTask, ({ local, library, problem, sheet }) => ({ local, library, item: problem, data: sheet })),
  }),
  entry({
    name: 'scoring-problem',
    // The same shape that `CheckItemPointsPage` passes to this form, the key `bathch` included.
    page: () => import('@app/problem/entry/scored/problem-edit.page'),
    params: from(scoredTask, ({ local, problem, value, sheet }) => ({
      local,
      value,
      item: problem,
      data: { matter: sheet.matter, bathch: sheet.batch },
    })),
  }),
  entry({ name: 'scoring-summary', page: () => import('./reports/security-monthly-inspection-report.page') }),
  entry({
    name: 'scoring-report',
    page: () => import('./reports/safe-score-report.page'),
    params: from(reportedTask, ({ data }) => ({ data })),
  }),
  entry({
    name: 'scoring-report-sheet',
    page: () => import('./reports/safe-check-sum-library-detail.page'),
    params: from(reportedTask, ({ data, item }) => ({ data, item })),
  }),
  entry({
    name: 'scoring-deductions',
    // The first item of the loaded sheet becomes the page's `data`.
    page: () => import('./reports/library-problem-points.page'),
    params: from(reportedTask, ({ row }) => ({ data: row })),
  }),
];
