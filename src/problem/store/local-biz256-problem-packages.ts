/*
 * Ties the general package handling to the stores kept under 'biz256'; getItem builds a new store
 * object for a region at each call.
 */
import type { Api } from '@app/api/api';
import { LocalPackages } from '@app/core/local/packages/local-packages';
import { LocalBiz256Problems } from './local-biz256-problems';

export class LocalBiz256ProblemPackages extends LocalPackages<LocalBiz256Problems> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz256');
  }

  getItem(regionId: string): LocalBiz256Problems {
    return new LocalBiz256Problems(this.api, this.enterpriseId, regionId);
  }
}
