/*
 * Builds the selection for panels that are shown without a work area. `sampleSelection` opens the
 * package, looks up a region and a library, and then creates the batch, the matter, the entry and
 * the target values in this order, as most of them are made from the one before. A marker from
 * `sampleMarker` completes it.
 */
import { concatMap, firstValueFrom, type Observable } from 'rxjs';
import type { LibraryExtendForm } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import { samplePackage } from '@app/gallery/offline/sample-package';
import type { BatchSelection, SelectedMarker } from '../select/batch-selection.model';

/**
 * Number 2 gives the id `marker2`, the text ZH02 and the latitude -40.
 */
export const sampleMarker = (number: number): SelectedMarker => ({
  id: `marker${number}`,
  latlng: [-20 * number, 60],
  drawingId: 'floor',
  tag: { text: `ZH0${number}` },
});

/** All targets of a library in a region of the first package, as the work area hands them to its panels. */
export function sampleSelection<Module extends LocalMeasure>(
  packages: LocalPackages<Module>,
  libraryName: string,
  regionType: number,
): Observable<{ local: Module; data: BatchSelection }> {
  // The callback has nothing to prepare; the work follows in `concatMap`, which gets the typed
  // module by the emitted id.
  return samplePackage(packages, async () => undefined).pipe(
    concatMap(async ({ id }) => {
      const local = packages.getItem(id);
      const region = firstOfType(await firstValueFrom(local.regions.findAll()), regionType);
      const library = (await firstValueFrom(local.libraries.find(({ name }) => name === libraryName)))!;
      const { targets, form } = library;

      const batch = local.newBatch(region, library, targets, 2, null, 1);
      const matter = local.newMatter(batch.id, region, library, targets, 2, null, 1);
      const entry = local.newLibraryValue(matter, region, library.id);
      const targetValues = targets.map((target) => local.newTargetValue(entry, region, target.id));
      const marker = sampleMarker(1);
      // Exists only for a library with a `form`, whose JSON text is parsed anew for each
      // selection. The marker's id and text tie it to the point.
      const libExtend: LibraryExtendForm | undefined = form
        ? { name: marker.tag.text, geomeryPointId: marker.id, type: 1, finishedRate: 40, fields: JSON.parse(form) }
        : undefined;
      // Entry and result share this object, so what a panel changes in `libExtend` is in the
      // record too.
      if (libExtend) entry.libraryExtends = [libExtend];
      const event = { region, regionPath: [region], library, targets };
      return { local, data: { event, batch, matter, targetValues, marker, libExtend } };
    }),
  );
}

/** The topmost one. */
function firstOfType(regions: Region[], regionType: number): Region {
  // Checks a whole level before going down, so a match higher up wins over one deeper in an
  // earlier branch. With no children left the search ends in undefined.
  const below = regions.flatMap(({ children }) => children ?? []);
  return regions.find((one) => one.regionType === regionType) ?? (below[0] && firstOfType(below, regionType));
}
