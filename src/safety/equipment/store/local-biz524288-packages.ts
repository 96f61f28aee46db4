/*
 * Hands out the local acceptance store of a region; each call builds a new one with the package's
 * own api and enterprise id.
 */
import type { Api } from '@app/api/api';
import { LocalMeasurePackages } from '@app/core/local/packages/local-measure-packages';
import { LocalBiz524288 } from './local-biz524288';

export class LocalBiz524288Packages extends LocalMeasurePackages<LocalBiz524288> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz524288');
  }

  getItem(regionId: string): LocalBiz524288 {
    return new LocalBiz524288(this.api, this.enterpriseId, regionId);
  }
}
