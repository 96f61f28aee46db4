import type { Api } from '@app/api/api';
import type { CheckedTarget } from '@app/api/v2/checks/batch.model';
import { Velmor } from '../../../velmor';
import { DownloadTable } from '../../transfer/download-table';

/** The targets that the user's role has accepted, by region: the ids are those of both, joined by "-". */
export class LocalCheckedTarget extends DownloadTable<{ id: string }, CheckedTarget> {
  constructor(api: Api, enterpriseId: string, batchType: number, regionId: string) {
    // The user may have gone on to another site by the time of the download.
    const roleType = Velmor.user?.enterprise?.type;
    super(
      api,
      enterpriseId,
      regionId,
      {
        table: `checkedtarget-${batchType}-${regionId}`,
        request: (options) => api.batchs.batchTargetInfo(enterpriseId, batchType, roleType, regionId, options),
        toRow: ({ regionId, targetId }) => ({ id: `${regionId}-${targetId}` }),
      },
      [batchType, regionId],
    );
  }
}
