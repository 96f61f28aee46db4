/*
 * Gathers the gallery entries of the measurement: those of the area, entry and editor samples, and
 * one for the list of offline targets.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { recordSampleBatch } from '@app/gallery/offline/sample-batch';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { areaEntries } from './samples/area.gallery';
import { editorEntries } from './samples/editor.gallery';
import { entrySamples } from './samples/entry.gallery';
import { LocalBiz1MeasurePackages } from './store/local-biz1-measure-packages';

export default [
  ...areaEntries,
  ...entrySamples,
  ...editorEntries,
  entry({
    name: 'offline-target-list',
    page: () => import('./packages/offline-target-list.page'),
    // Records a sample batch in the package before the page gets its region. As inject is called
    // here, this must run in an injection context.
    params: () =>
      samplePackage(new LocalBiz1MeasurePackages(inject(Api), Velmor.enterpriseId), (local) =>
        recordSampleBatch(local, 1),
      ).pipe(map((region) => ({ region }))),
  }),
];
