/*
 * Links a batch to the regions it covers, and turns such links back into text. The names follow
 * the order of the given regions, not of the links; without links the text is empty.
 */
import type { BatchRecord, BatchRegionShip } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';

export function shipsOf({ id, libraryId }: BatchRecord, regions: Pick<Region, 'id'>[]): BatchRegionShip[] {
  return regions.map((region) => ({ batchId: id, regionId: region.id, finishRate: 0, defaultLibraryId: libraryId }));
}

/** The names of those regions that the batch covers. */
export function rangeText(ships: BatchRegionShip[] | undefined, regions: Region[]): string {
  const covered = regions.filter(({ id }) => ships?.some(({ regionId }) => regionId === id));
  return covered.map(({ name }) => name).join(',');
}
