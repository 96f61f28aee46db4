/*
 * Builds a new LocalBiz512 on every getItem call from its own api and enterprise, with 'biz512'
 * fixed for the base.
 */
import type { Api } from '@app/api/api';
import { LocalBiz512 } from './local-biz512';
import { LocalMeasurePackages } from './local-measure-packages';

export class LocalBiz512Packages extends LocalMeasurePackages<LocalBiz512> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz512');
  }

  getItem(regionId: string): LocalBiz512 {
    return new LocalBiz512(this.api, this.enterpriseId, regionId);
  }
}
