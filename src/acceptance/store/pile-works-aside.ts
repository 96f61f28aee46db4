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
export async function dropCopies(local: LocalMeasure): Promise<void> {
  const { batchs, matters, stashBatchs, stashMatters, coreBatchStash } = local;
  const waiting = new Map((await get(matters.findAll())).map((matter) => [matter.id, matter]));
  await get(stashMatters.removeAll((matter) => JSON.stringify(matter) === JSON.stringify(waiting.get(matter.id))));
  const left = new Set((await get(stashMatters.findAll())).map(({ batchId }) => batchId));
  const copies = new Set((await get(batchs.findAll())).flatMap(({ id }) => (left.has(id) ? [] : id)));
  await get(coreBatchStash.removeAll(({ id }) => copies.has(id)));
  await get(stashBatchs.removeAll(({ id }) => copies.has(id)));
}
