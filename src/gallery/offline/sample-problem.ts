/*
 * Builds a batch, a check and one point from the package's first region, library and target, then
 * stores the photo, the batch and the check in that order. The flag for stashing goes to both
 * stores, so the two records stay together.
 */
import { firstValueFrom } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import type { LocalBizProblems } from '@app/problem/store/local-biz-problems';
import { addSamplePhoto } from './sample-photo';

/** Records a problem with a photo, as a user would. */
export async function recordSampleProblem(local: LocalBizProblems, isStashed: boolean): Promise<void> {
  const [building] = await firstValueFrom(local.regions.findAll());
  const [library] = await firstValueFrom(local.libraries.findAll());
  const [target] = library.targets;

  const batch = local.newBatch(building, library, [target], 2);
  const matter = local.newMatter(batch.id, building, library, [target], 2);
  const value = local.newTargetValue(local.newLibraryValue(matter, building, library.id), building, target.id);
  // The point and the photo share this group, which is how they find each other; the new uuid
  // keeps it apart from other problems.
  const group = `${local.model}_v2_${Velmor.uuid()}`;
  const point = local.newTargetValuePoint(value, Velmor.uuid(), group);
  // Copies the region without its children; the stored check gets an empty list instead.
  const { children, ...region } = building;
  await addSamplePhoto(local.files, group);
  await firstValueFrom(local.batchsEx.addOrUpdate(isStashed, batch));
  await firstValueFrom(
    local.mattersEx.addOrUpdate(isStashed, {
      ...matter,
      region: { ...region, children: [] },
      level: 1,
      _target: [target],
      _library: [library],
      _value: point,
    }),
  );
}
