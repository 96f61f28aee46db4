/*
 * Joins the gallery entries of the problem pages into one list, taking those of the subfolders and
 * adding the two package pages. Pages are imported only when their function is called.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { recordSampleProblem } from '@app/gallery/offline/sample-problem';
import { answerEntries } from './answers/answers.gallery';
import { entrySamples } from './entry/entry.gallery';
import { problemPackages } from './packages/problem-packages';
import { recordEntries } from './records/records.gallery';
import { stageEntries } from './stage/stage.gallery';

/**
 * Used for both the sample package and the page's parameters, so that the two can't differ.
 */
const batchType = BatchType.SafetyInspection;

export default [
  ...stageEntries,
  ...entrySamples,
  entry({ name: 'region-package-list', page: () => import('./packages/region-package-list.page') }),
  entry({
    name: 'region-package',
    page: () => import('./packages/region-package.page'),
    // `inject` works only in an injection context, so this function has to be called within one.
    params: () =>
      samplePackage(problemPackages(batchType, inject(Api)), async (local) => {
        await recordSampleProblem(local, false);
        await recordSampleProblem(local, true);
      }).pipe(map((region) => ({ batchType, region }))),
  }),
  ...answerEntries,
  ...recordEntries,
];
