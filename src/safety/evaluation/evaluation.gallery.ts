/*
 * Supplies the gallery with the evaluation pages and the parameters they open with. Pages that
 * work on the phone's data start from ratedTask, which rates a sample package and saves it. The
 * record and score pages start from endedTask, which asks the server for a finished evaluation.
 * The map behind either source renames its fields to what the page declares, so a renamed page
 * field must be followed here. The report and the statistics open without parameters.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { FAILS_STANDARD, type EvaluationTaskRecord } from '@app/api/v2/safety/safety-evaluation.model';
import { PlanStatus } from '@app/api/v2/safety/special-check.model';
import type { ListedPackage } from '@app/core/local/packages/local-task-packages';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { addSamplePhoto } from '@app/gallery/offline/sample-photo';
import { EvaluationSheet } from './check/evaluation-sheet';
import { LocalSafetyEvaluationPackages } from './local-safety-evaluation-packages';

/** The first task on the phone, with one target that passes with a photo and one that fails. */
function ratedTask() {
  // inject needs an injection context, so it is called here, before the async callback below runs.
  const packages = new LocalSafetyEvaluationPackages(inject(Api), Velmor.enterpriseId);
  return samplePackage(packages, async () => undefined).pipe(
    concatMap(async (one) => {
      const task = (one as unknown as ListedPackage<EvaluationTaskRecord>).entry;
      const local = packages.getItem(one.id);
      const categories = await firstValueFrom(local.libraries.categories.findAll(({ extend }) => extend === '市政'));
      // Takes the second matching category and its first child. The library must therefore hold at
      // least two categories of this kind, or the sample fails here.
      const [subCategory] = categories[1].children;
      const sheet = await firstValueFrom(EvaluationSheet.open(local, subCategory));
      const [library] = sheet.items;
      // The first library needs two targets: the first will pass, the second gets the problem.
      const [passing, target] = library.targets;
      // The region's id is the engineering's id with a fixed tail: 55 gives 550000100002.
      const region = { id: `${task.engineeringId}0000100002`, name: '1#楼2层' };
      const [unit] = await firstValueFrom(local.regionPartner.findAll());
      // The uuid gives the problem a photo group of its own, apart from the group of its target.
      const group = `${sheet.photoGroup(target)}-${Velmor.uuid()}`;
      // The last three values are lat, lng and drawingId, in that order. No id is passed, so the
      // method draws one.
      const point = local._newTargetValuePoint(region, target, Velmor.uuid(), group, -90, 60, 'floor');
      const value = { ...point, region, unitId: unit.id, unitName: unit.aliasName };
      passing.scoreType = sheet.options[0].id;
      Object.assign(target, { scoreType: FAILS_STANDARD, problems: [value] });
      // The photos are added one after the other and before the save, so the ratings are not
      // stored ahead of them.
      for (const photos of [sheet.photoGroup(passing), group]) await addSamplePhoto(local.files, photos);
      await sheet.save();
      return { task, taskId: task.id, local, subCategory, library, target, region, value };
    }),
  );
}

/**
 * Takes the last finished evaluation in the server's answer. The answer must hold at least one, as
 * the pages read the id of what comes out.
 */
function endedTask() {
  return inject(Api)
    .safe.querySafetyEvaluation(Velmor.enterpriseId, BatchType.SafetyEvaluation, null, PlanStatus.Done)
    .pipe(map(({ items }) => items.at(-1)!));
}

export const evaluationEntries = [
  entry({
    name: 'evaluation-tasks',
    page: () => import('./safety-evaluation-plan-list.component'),
    // ratedTask runs here for what it leaves on the phone; the page itself gets no parameters.
    params: () => ratedTask().pipe(map(() => ({}))),
  }),
  entry({
    name: 'evaluation-setup',
    page: () => import('./setup/safety-evaluation-plan.page'),
    params: () => ratedTask().pipe(map(({ task }) => ({ item: task }))),
  }),
  entry({
    name: 'evaluation-categories',
    page: () => import('./check/safety-evaluation-category.page'),
    params: () => ratedTask().pipe(map(({ task }) => ({ item: task }))),
  }),
  entry({
    name: 'evaluation-check',
    page: () => import('./check/safety-evaluation-check.page'),
    params: () =>
      ratedTask().pipe(map(({ task, local, subCategory }) => ({ navData: task, local, item: subCategory }))),
  }),
  entry({
    name: 'evaluation-problems',
    page: () => import('./check/evaluation-target-problems.page'),
    params: () =>
      ratedTask().pipe(
        map(({ local, library, target, taskId, region }) => ({ local, library, item: target, taskId, region })),
      ),
  }),
  entry({
    name: 'evaluation-problem',
    page: () => import('./check/safety-evaluation-problem.page'),
    // With value the form opens on the listed problem. Without it the page would start a new one
    // and need a region, which is not passed here.
    params: () => ratedTask().pipe(map(({ local, target, taskId, value }) => ({ local, target, taskId, value }))),
  }),
  entry({ name: 'evaluation-report', page: () => import('./reports/safety-evaluation-report.page') }),
  entry({ name: 'evaluation-statistics', page: () => import('./reports/safety-evaluation-statistical.page') }),
  entry({
    name: 'evaluation-record',
    page: () => import('./reports/safety-evaluation-record.page'),
    params: () => endedTask().pipe(map((data) => ({ data }))),
  }),
  entry({
    name: 'evaluation-score',
    page: () => import('./reports/safety-evaluation-score.page'),
    params: () => {
      // Taken out before the stream starts, since the async callback below runs outside the
      // injection context.
      const { safe } = inject(Api);
      return endedTask().pipe(
        concatMap(async ({ id }) => {
          const data = await firstValueFrom(safe.querySafetyEvaluationRecordDetail(Velmor.enterpriseId, id));
          const problems = await firstValueFrom(safe.queryProblemResult(Velmor.enterpriseId, id!));
          // Shows the second category, so the evaluation needs at least two. The problems go along
          // whole, whereas the record page first narrows them to the category.
          return { data, item: data.details[1], problems };
        }),
      );
    },
  }),
];
