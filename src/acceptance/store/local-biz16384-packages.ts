/*
 * Builds the store of one region from its id, handing on the api and the enterprise that this
 * object was given.
 */
import type { Api } from '@app/api/api';
import { LocalBiz16384 } from './local-biz16384';
import { LocalBizPackages } from './local-biz-packages';

export class LocalBiz16384Packages extends LocalBizPackages<LocalBiz16384> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz16384');
  }

  getItem(regionId: string): LocalBiz16384 {
    return new LocalBiz16384(this.api, this.enterpriseId, regionId);
  }
}
