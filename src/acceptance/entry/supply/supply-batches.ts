/*
 * Prepares the record of a supply batch for storing by thinning out the points of failing
 * pass-or-fail targets. Measured targets and passing ones go through with their points unchanged.
 */
import { PointResult, type MatterRecord } from '@app/api/v2/checks/batch.model';
import { copyRecord } from '@app/core/local/storage/copy-record';
import type { BatchEntry } from '@app/measure/checks/batch/batch-entry.model';
import { isPassFail } from '@app/measure/checks/batch/checked-result';
import { PlaceBatches } from '@app/measure/checks/batch/place-batches';

/** Of a pass-or-fail target that fails, only the marks on the drawing are stored. */
export class SupplyBatches extends PlaceBatches {
  protected override matterToSave(entry: BatchEntry): MatterRecord {
    const matter = copyRecord(entry.matter);
    const judged = this.data.event.targets.filter(isPassFail).map(({ id }) => id);
    // A failing target with one point on the drawing and one without lat keeps the first only. A
    // target with no result is treated as failing too.
    for (const value of this.local.flatMatterChildCollection(matter).targets)
      if (judged.includes(value.targetId) && value.result !== PointResult.Pass)
        value.values = value.values.filter(({ lat }) => lat);
    return matter;
  }
}
