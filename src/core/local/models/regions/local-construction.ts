/*
 * Downloads the division of a stage among its construction teams.
 */
import type { Api } from '@app/api/api';
import { stageOf } from '@app/api/region-ids';
import type { TeamDivision } from '@app/api/v2/organisation/partner.model';
import { DownloadTable } from '../../transfer/download-table';

/** The construction teams of a stage and what each works on. */
export class LocalConstruction extends DownloadTable<TeamDivision> {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, {
      table: `construction_${regionId}`,
      // The request goes to the stage even when a region below it is given, while the table keeps
      // the name of the given region.
      request: (options) => api.regions.constructionGet(enterpriseId, stageOf(regionId), 'divide', options),
    });
  }
}
