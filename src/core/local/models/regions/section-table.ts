import type { Api } from '@app/api/api';
import { stageOf } from '@app/api/region-ids';
import type { Section } from '@app/api/v2/organisation/region.model';
import { DownloadTable } from '../../transfer/download-table';

/** The sections (标段) of a stage and the regions that they hold. */
export class SectionTable extends DownloadTable<Section> {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, {
      table: `section_${regionId}`,
      request: (options) => api.regions.sections(enterpriseId, stageOf(regionId), 1, 'regions', options),
    });
  }
}
