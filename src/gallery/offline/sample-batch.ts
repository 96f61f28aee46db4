/*
 * Builds a batch and its check in memory from the package's first region and one of its libraries,
 * adds the values and a photo, and then stores batch, check and core record one after the other.
 * The package must already hold regions and libraries.
 */
import { firstValueFrom } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Velmor } from '@app/core/velmor';
import { addSamplePhoto } from './sample-photo';

/** Records a batch of the first building with its check, two values and a photo, as a user would. */
export async function recordSampleBatch(local: LocalMeasure, batchNo: number): Promise<void> {
  const [building] = await firstValueFrom(local.regions.findAll());
  // Batch numbers count from 1, so batch 1 takes the first library and batch 2 the second. There
  // must be at least as many libraries as the number says.
  const library = (await firstValueFrom(local.libraries.findAll())).at(batchNo - 1)!;
  const [target] = library.targets;

  const batch = {
    ...local.newBatch(building, library, [target], 2, null, batchNo),
    accountabilityUnitName: '临江建工',
  };
  // The check takes over the batch's id, so one id leads to both.
  const matter = { ...local.newMatter(batch.id, building, library, [target], 2, null, batchNo), id: batch.id };
  const value = local.newTargetValue(local.newLibraryValue(matter, building, library.id), building, target.id);
  for (const lat of [-40, -90]) {
    const point = local.newTargetValuePoint(value, Velmor.uuid(), Velmor.uuid(), lat, 60);
    point.values = ['3'];
  }
  await addSamplePhoto(local.files, `${local.model}-att-${batch.id}-2-${matter.id}`);
  await firstValueFrom(local.batchs.addOrUpdate(batch));
  await firstValueFrom(local.matters.addOrUpdate(matter));
  const core = { id: batch.id, regionId: building.id, libraryId: library.id, batchNo, s: 'local' };
  await firstValueFrom(local.coreBatch.addOrUpdate(core, buildingOf(building.id)));
}
