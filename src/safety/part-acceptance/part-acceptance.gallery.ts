/*
 * Prepares the gallery's entries for the pages on which parts are accepted. `sample` fills an
 * offline package, records two points on its last region and emits the objects that the pages take
 * as parameters. The entries for the list, the drawing and the point each pick their own share of
 * it, while the project list needs none.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, map } from 'rxjs';
import { Api } from '@app/api/api';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { addSamplePhoto } from '@app/gallery/offline/sample-photo';
import { LocalSecurityAcceptancePackages } from './local-security-acceptance-packages';
import { PartPoints } from './part-points';
import { FIT_ITEM } from './point-entry.model';

/** The top floor of the first building, with a point that passes and one with a problem. */
function sample() {
  // `inject` is called here, before any asynchronous step, so `sample` must itself be called in an
  // injection context.
  const packages = new LocalSecurityAcceptancePackages(inject(Api), Velmor.enterpriseId);
  return samplePackage(packages, async () => {}).pipe(
    concatMap(async (building) => {
      const local = packages.getItem(building.id);
      const region = (await firstValueFrom(local.regions.findAll())).at(-1)!;
      const [secItem] = (await firstValueFrom(local.libraries.categories.findAll()))[0].children;
      // The library must be of the same sub-item as the points, and the `!` relies on the sample
      // having one.
      const library = (await firstValueFrom(local.libraries.find(({ categoryId }) => categoryId === secItem.id)))!;
      const points = new PartPoints(local, region, secItem, EnterpriseType.Construction);
      const problem = { ...library.targets[0], libraryId: library.id };
      // Index 0 is the passing point `sample-0` at 60, and index 1 the problem `sample-1` at 60 +
      // 120 = 180, so they don't overlap.
      for (const [index, item] of [FIT_ITEM, problem].entries()) {
        const id = `sample-${index}`;
        await addSamplePhoto(local.files, points.groupOf(id));
        const spot = { id, latlng: [-100, 60 + index * 120] as [number, number], drawingId: 'floor' };
        await points.reSet(spot, { problems: [item], timeLimit: '7' });
      }
      // Read back after saving, so the page gets the problem's points as they are stored.
      const ponits = (await points.read()).get('sample-1')!;
      return { building, part: { local, region, secItem }, ponits };
    }),
  );
}

export const partAcceptanceEntries = [
  entry({ name: 'part-packages', page: () => import('./security-project-list.page') }),
  entry({
    name: 'part-list',
    page: () => import('./security-target-list.page'),
    params: () => sample().pipe(map(({ building, part }) => ({ region: building, local: part.local }))),
  }),
  entry({
    name: 'part-drawing',
    page: () => import('./security-drawing-marker.page'),
    params: () => sample().pipe(map(({ part }) => part)),
  }),
  entry({
    name: 'part-point',
    page: () => import('./security-problem-entry.page'),
    params: () => sample().pipe(map(({ part, ponits }) => ({ ...part, ponits, group: ponits[0].groupId }))),
  }),
];
