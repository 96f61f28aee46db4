/*
 * Manages the offline packages of the dust-control check for one enterprise and builds the local
 * check of a region from its id.
 */
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { LocalMeasurePackages } from '@app/core/local/packages/local-measure-packages';
import { LocalSixPercent } from './local-six-percent';

export class LocalSixPercentPackages extends LocalMeasurePackages<LocalSixPercent> {
  constructor(api: Api, enterpriseId: string) {
    // `LocalSixPercent` passes the same text; change both together.
    super(api, enterpriseId, `biz${BatchType.SixPercentCheck}`);
  }

  getItem(regionId: string): LocalSixPercent {
    return new LocalSixPercent(this.api, this.enterpriseId, regionId);
  }
}
