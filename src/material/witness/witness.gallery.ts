/*
 * Describes the witness pages as gallery entries and fetches the parameters they open with. The
 * detail pages need an existing test, so the sample engineering is loaded first and its station is
 * then asked for one that passed. The helpers call `inject()` and must therefore run in an
 * injection context.
 */
import { inject } from '@angular/core';
import { concatMap, map } from 'rxjs';
import { Api } from '@app/api/api';
import { DocumentServers } from '@app/api/station/document-servers';
import { WitnessStatus, type ConcreteTest, type MaterialTest } from '@app/api/v2/materials/witness.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import type { witnessLists } from './witness-lists';
import { WitnessStation } from './witness-station';

/**
 * Copies `fullName` to `allName`, which the list page prefers to `name` in its subtitle.
 */
const sampleEngineering = () =>
  inject(Api)
    .regions.get(Velmor.enterpriseId, 'STUVK010010000100001')
    .pipe(map((stage) => ({ ...stage, allName: stage.fullName })));

function passedTest<Test>(kind: keyof typeof witnessLists) {
  // Injected before the pipe starts, because the callback of `concatMap` runs when the answer
  // arrives, outside the injection context.
  const servers = inject(DocumentServers);
  return sampleEngineering().pipe(
    concatMap((engineeringItem) =>
      new WitnessStation(servers, engineeringItem)
        .tests<Test>(kind, { Status: WitnessStatus.Pass, Skip: 0, Limit: 1 })
        .pipe(map(({ items }) => ({ item: items![0], engineeringItem }))),
    ),
  );
}

export default [
  entry({
    name: 'witness-engineerings',
    page: () => import('@app/widgets/project/project-tree.page'),
    params: { next: () => import('./witness-inspection.component') },
  }),
  entry({
    name: 'witness-list',
    page: () => import('./witness-inspection.component'),
    // The key has to be `region`, the field from which the list page makes its station.
    params: () => sampleEngineering().pipe(map((region) => ({ region }))),
  }),
  entry({ name: 'witness-filter', page: () => import('./witness-inspection-filter.component') }),
  entry({
    name: 'witness-material',
    page: () => import('./supervise-witness-inspection-detail.component'),
    params: () => passedTest<MaterialTest>('material'),
  }),
  entry({
    name: 'witness-concrete',
    page: () => import('./witness-inspection-detail.component'),
    params: () => passedTest<ConcreteTest>('concrete'),
  }),
];
