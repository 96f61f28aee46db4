/*
 * Uses the key 'biz512', which the safety measurement's packages share, and opens each requested
 * region as a new safety inspection store.
 */
import type { Api } from '@app/api/api';
import { LocalMeasurePackages } from '@app/core/local/packages/local-measure-packages';
import { LocalBiz512 } from './local-biz512';

export class LocalBiz512Packages extends LocalMeasurePackages<LocalBiz512> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz512');
  }

  getItem(regionId: string): LocalBiz512 {
    return new LocalBiz512(this.api, this.enterpriseId, regionId);
  }
}
