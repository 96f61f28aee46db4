import type { Api } from '@app/api/api';
import type { MeasuredPoint } from '@app/api/v2/checks/batch.model';
import { STAGE_WORKS } from '@app/api/v2/organisation/region.model';
import { DownloadTable } from '../../transfer/download-table';

export type PointPosition = Pick<
  MeasuredPoint,
  'id' | 'batchId' | 'regionId' | 'libraryId' | 'geomeryPointId' | 'groupId' | 'targetId' | 'lat' | 'lng'
>;

/** Where on the drawings the server has values of points already, building by building. */
export class LocalValues extends DownloadTable<PointPosition, MeasuredPoint> {
  constructor(api: Api, enterpriseId: string, regionId: string, model: string, batchType: number) {
    super(
      api,
      enterpriseId,
      regionId,
      {
        table: `values_${model}-${regionId}`,
        partType: STAGE_WORKS,
        request: (options, asked) =>
          api.batchs.targetValues(enterpriseId, batchType, asked.regionId, null, null, null, null, null, null, options),
        toRow: ({ id, batchId, regionId, libraryId, geomeryPointId, groupId, targetId, lat, lng }) => ({
          id,
          batchId,
          regionId,
          libraryId,
          geomeryPointId,
          groupId,
          targetId,
          lat,
          lng,
        }),
      },
      [regionId, model, batchType],
    );
    this.split = true;
  }
}
