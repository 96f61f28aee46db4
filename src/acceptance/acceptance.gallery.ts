/*
 * Lists the acceptance pages and panels for the gallery, with two pages on offline packages added
 * to the entries of the other lists. Both of these wait for `recorded`, which writes two batches
 * into a local package store first.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { recordSampleBatch } from '@app/gallery/offline/sample-batch';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { chartEntries } from './charts/charts.gallery';
import { entryPageEntries } from './entry/entry.gallery';
import { panelEntries } from './entry/panels.gallery';
import { LocalBiz16384Packages } from './store/local-biz16384-packages';

/**
 * Called from within `params` and not at module load, since `inject` throws outside an injection
 * context.
 */
const recorded = () =>
  samplePackage(new LocalBiz16384Packages(inject(Api), Velmor.enterpriseId), async (local) => {
    await recordSampleBatch(local, 1);
    await recordSampleBatch(local, 2);
  });

export default [
  ...panelEntries,
  ...chartEntries,
  ...entryPageEntries,
  entry({
    name: 'offline-packages',
    page: () => import('./packages/offline-packages.page'),
    // The page takes no parameters, so the emitted region is dropped.
    params: () => recorded().pipe(map(() => ({}))),
  }),
  entry({
    name: 'offline-region-targets',
    page: () => import('./packages/offline-region-targets.page'),
    params: () => recorded().pipe(map((region) => ({ region }))),
  }),
];
