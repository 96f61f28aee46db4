import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { LocalBiz524288Packages } from '@app/core/local/modules/local-biz524288-packages';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { recordSampleBatch } from '@app/gallery/offline/sample-batch';
import '@app/gallery/offline/sample-entry-pages';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { educationEntries } from './education/education.gallery';
import { threeLevelEntries } from './three-level/three-level.gallery';
import sixPercent from './six-percent/six-percent.gallery';
import specialCheck from './special-check/special-check.gallery';

export default [
  ...sixPercent,
  ...specialCheck,
  ...educationEntries,
  ...threeLevelEntries,
  entry({
    name: 'offline-records',
    page: () => import('./packages/offline-records.page'),
    params: () =>
      samplePackage(new LocalBiz524288Packages(inject(Api), Velmor.enterpriseId), (local) =>
        recordSampleBatch(local, 1),
      ).pipe(map((region) => ({ region }))),
  }),
];
