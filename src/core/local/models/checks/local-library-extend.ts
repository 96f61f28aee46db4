/*
 * Downloads the extension forms of a region into a table named after model and region.
 */
import type { Api } from '@app/api/api';
import type { LibraryExtendForm } from '@app/api/v2/checks/batch.model';
import { STAGE_WORKS } from '@app/api/v2/organisation/region.model';
import { DownloadTable } from '../../transfer/download-table';

/** The forms that were filled in for places and points. */
export class LocalLibraryExtend extends DownloadTable<LibraryExtendForm> {
  constructor(
    api: Api,
    enterpriseId: string,
    regionId: string,
    readonly model: string,
    batchType: number,
  ) {
    super(
      api,
      enterpriseId,
      regionId,
      {
        table: `libraryextend-${model}-${regionId}`,
        partType: STAGE_WORKS,
        // The region comes from `asked`, not from the constructor: the download can go part by
        // part, and the outer `regionId` would request the whole region each time.
        request: (options, asked) => api.batchs.libraryExtends(enterpriseId, batchType, asked.regionId, null, options),
      },
      [regionId, model, batchType],
    );
  }
}
