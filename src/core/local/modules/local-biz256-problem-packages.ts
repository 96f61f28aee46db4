/*
 * Builds a new LocalBiz256Problems on every getItem call, handing on its own api and enterprise;
 * 'biz256' is fixed for the base class.
 */
import type { Api } from '@app/api/api';
import { LocalBiz256Problems } from './local-biz256-problems';
import { LocalPackages } from './local-packages';

export class LocalBiz256ProblemPackages extends LocalPackages<LocalBiz256Problems> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz256');
  }

  getItem(regionId: string): LocalBiz256Problems {
    return new LocalBiz256Problems(this.api, this.enterpriseId, regionId);
  }
}
