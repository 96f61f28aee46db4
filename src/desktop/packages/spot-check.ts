import { parentOf } from '@app/api/region-ids';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import type { MeasureCheckBatchEvent } from '@app/core/values/measure-check-batch.model';

/** Works whose parts are entered under the works themselves. */
const WHOLE_WORKS: number[] = [RegionType.Pile, RegionType.Outdoor, RegionType.Anchor];

/** Names the region under which the batch is found in the region tree of its package. */
export function placeSpotCheck(event: MeasureCheckBatchEvent, tree: Region[]): MeasureCheckBatchEvent {
  const { regionId } = event;
  const parent = pathTo(regionId, tree).at(-2);
  if (!parent || !WHOLE_WORKS.includes(parent.regionType)) return event;
  return { ...event, real: regionId, regionId: parentOf(regionId) };
}

/** The regions on the way down to the deepest one that holds the region. */
function pathTo(regionId: string, tree: Region[] = []): Region[] {
  const next = tree.find(({ id }) => regionId.startsWith(id));
  return next ? [next, ...pathTo(regionId, next.children)] : [];
}
