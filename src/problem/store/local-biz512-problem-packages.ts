/*
 * Ties the general package handling to the stores kept under 'biz512'; getItem builds a new store
 * object for a region at each call.
 */
import type { Api } from '@app/api/api';
import { LocalPackages } from '@app/core/local/packages/local-packages';
import { LocalBiz512Problems } from './local-biz512-problems';

export class LocalBiz512ProblemPackages extends LocalPackages<LocalBiz512Problems> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz512');
  }

  getItem(regionId: string): LocalBiz512Problems {
    return new LocalBiz512Problems(this.api, this.enterpriseId, regionId);
  }
}
