import type { Api } from '@app/api/api';
import { stageOf } from '@app/api/region-ids';
import type { UnitDivision } from '@app/api/v2/organisation/partner.model';
import { DownloadTable } from '../../transfer/download-table';

/** The construction units of a stage and the regions that each answers for. */
export class LocalRegionPartner extends DownloadTable<UnitDivision> {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, {
      table: `region_partner_${regionId}`,
      request: (options) => api.regions.unitDivisionGet(enterpriseId, stageOf(regionId), 'division', options),
    });
  }
}
