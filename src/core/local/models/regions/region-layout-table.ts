/*
 * Downloads the pairs of house layout and region, and gives each the id that a table row needs.
 */
import type { Api } from '@app/api/api';
import type { RegionLayout } from '@app/api/v2/files/region-drawing.model';
import { DownloadTable } from '../../transfer/download-table';

/** Which house layout each region has. */
export class RegionLayoutTable extends DownloadTable<RegionLayout & { id: string }, RegionLayout> {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, {
      table: `regionAndHourse-${regionId}`,
      request: (options) => api.regions.regionAndLayoutQuery(enterpriseId, regionId, options),
      // The id joins both sides, so house `h1` in region `r1` becomes `h1-r1` in every download.
      toRow: ({ houseId, regionId }) => ({ id: `${houseId}-${regionId}`, houseId, regionId }),
    });
  }
}
