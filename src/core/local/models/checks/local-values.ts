import { map } from 'rxjs';
import type { Api } from '@app/api/api';
import type { MeasuredPoint } from '@app/api/v2/checks/batch.model';
import { STAGE_WORKS } from '@app/api/v2/organisation/region.model';
import { groupedBy } from '../../../values/grouped-by';
import { DownloadTable, listOf } from '../../transfer/download-table';

export type PointPosition = Pick<
  MeasuredPoint,
  'id' | 'batchId' | 'regionId' | 'libraryId' | 'geomeryPointId' | 'groupId' | 'targetId' | 'lat' | 'lng'
>;

/** Where on the drawings the server has values of points already, building by building. */
export class LocalValues extends DownloadTable<PointPosition> {
  constructor(api: Api, enterpriseId: string, regionId: string, model: string, batchType: number) {
    super(
      api,
      enterpriseId,
      regionId,
      {
        table: `values_${model}-${regionId}`,
        partType: STAGE_WORKS,
        request: (options, { regionId }) =>
          listOf(
            api.batchs.targetValues(enterpriseId, batchType, regionId, null, null, null, null, null, null, options),
          ).pipe(map(marked)),
      },
      [regionId, model, batchType],
    );
    this.split = true;
  }
}

/**
 * A building has thousands of values. Those without a mark on a drawing tell nobody anything, nor do those of further
 * checks of a batch at the same marks.
 */
function marked(points: MeasuredPoint[]): PointPosition[] {
  const places = groupedBy(
    points.filter(({ geomeryPointId }) => geomeryPointId),
    ({ batchId, regionId, libraryId, targetId, geomeryPointId }) =>
      [batchId, regionId, libraryId, targetId, geomeryPointId].join(),
  );
  return places.map(([first]) => positionOf(first));
}

function positionOf({ id, batchId, regionId, libraryId, geomeryPointId, groupId, targetId, lat, lng }: MeasuredPoint) {
  return { id, batchId, regionId, libraryId, geomeryPointId, groupId, targetId, lat, lng };
}
