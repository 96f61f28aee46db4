/*
 * Downloads the regions below one into a table whose name also carries the model, if there is one.
 */
import type { Api } from '@app/api/api';
import type { Region } from '@app/api/v2/organisation/region.model';
import { DownloadTable } from '../../transfer/download-table';

/** The tree of the regions below one. */
export class RegionTable extends DownloadTable<Region> {
  constructor(api: Api, enterpriseId: string, regionId: string, regionType: number, model?: string | null) {
    super(
      api,
      enterpriseId,
      regionId,
      {
        table: `region_${model ?? ''}${regionId}`,
        name: '部位',
        regionType,
        // The region is the table's own whatever `asked` names; only the type of region follows
        // what is asked.
        request: (options, asked) =>
          api.regions.query(enterpriseId, regionId, asked.regionType, null, null, null, null, options),
      },
      [regionId, regionType, model],
    );
  }
}
