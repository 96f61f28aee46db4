/*
 * Builds a new LocalBiz512Problems on every getItem call, handing on its own api and enterprise;
 * 'biz512' is fixed for the base class.
 */
import type { Api } from '@app/api/api';
import { LocalBiz512Problems } from './local-biz512-problems';
import { LocalPackages } from './local-packages';

export class LocalBiz512ProblemPackages extends LocalPackages<LocalBiz512Problems> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz512');
  }

  getItem(regionId: string): LocalBiz512Problems {
    return new LocalBiz512Problems(this.api, this.enterpriseId, regionId);
  }
}
