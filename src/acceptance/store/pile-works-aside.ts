import { firstValueFrom as get } from 'rxjs';
import type { MatterRecord } from '@app/api/v2/checks/batch.model';
import { byMarkerAndTarget, joinedCheck } from '@app/core/local/modules/joined-check';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';

/**
 * The works on a region's piles have one batch without a number, and no panel lists what of it was put aside: who chooses
 * them again goes on from there. What was recorded at other piles since stays. Whoever ends it in the middle finds both
 * the next time.
 */
export async function resumeWorks(local: LocalMeasure, batchId: string, isHeld = () => false): Promise<boolean> {
  const { batchs, matters, stashBatchs, stashMatters, coreBatchStash } = local;
  const batch = await get(stashBatchs.get(batchId));
  if (!batch || batch.times) return true;
  if (isHeld()) return false;
  const ofBatch = (matter: MatterRecord) => matter.batchId === batchId;
  const aside = await get(stashMatters.findAll(ofBatch));
  const joined = (rows: MatterRecord[]) => {
    const before = new Map(aside.map((matter) => [matter.id, matter]));
    const known = rows.map((row) =>
      before.has(row.id) ? joinedCheck(row, before.get(row.id)!.libraries, byMarkerAndTarget) : row,
    );
    return [...known, ...aside.filter(({ id }) => !rows.some((row) => row.id === id))];
  };
  await get(batchs.patch(batch, { id: batchId }));
  await get(matters.local.edit(joined));
  await get(stashMatters.removeAll(ofBatch));
  await get(coreBatchStash.delete(batchId));
  await get(stashBatchs.delete(batchId));
  return true;
}

/** Before an upload: what the end of the app has left in both places, on its way to the stash or back, would come again. */
export async function dropCopies({ batchs, matters, stashBatchs, stashMatters, coreBatchStash }: LocalMeasure) {
  const works = await get(stashBatchs.findAll(({ times }) => !times));
  for (const { id } of works) {
    if (!(await get(batchs.get(id)))) continue;
    const ofBatch = (matter: MatterRecord) => matter.batchId === id;
    const waiting = new Set((await get(matters.findAll(ofBatch))).map((matter) => JSON.stringify(matter)));
    await get(stashMatters.removeAll((matter) => ofBatch(matter) && waiting.has(JSON.stringify(matter))));
    if (await get(stashMatters.find(ofBatch))) continue;
    await get(coreBatchStash.delete(id));
    await get(stashBatchs.delete(id));
  }
}
