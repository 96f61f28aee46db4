import { parentOf } from '@app/api/region-ids';
import type { CoreBatchRecord } from '@app/api/v2/checks/batch.model';

/** The batch that the contractor, or else the supervisor, has accepted last at this place or one beside it. */
export function copyBatchOf(batches: CoreBatchRecord[], regionId: string): CoreBatchRecord | undefined {
  const near = batches.filter((batch) => parentOf(batch.regionId) === parentOf(regionId));
  const latest = (date: 'mainDate' | 'superDate') =>
    near.filter((batch) => batch[date]).sort((one, other) => Date.parse(other[date]!) - Date.parse(one[date]!))[0];
  return latest('mainDate') ?? latest('superDate');
}
