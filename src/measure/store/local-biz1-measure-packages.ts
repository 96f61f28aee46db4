/*
 * Gives the base class the key 'biz1' and builds a new measurement store for a region on each
 * request, passing on its own api and enterprise.
 */
import type { Api } from '@app/api/api';
import { LocalMeasurePackages } from '@app/core/local/packages/local-measure-packages';
import { LocalBiz1Measure } from './local-biz1-measure';

export class LocalBiz1MeasurePackages extends LocalMeasurePackages<LocalBiz1Measure> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz1');
  }

  getItem(regionId: string): LocalBiz1Measure {
    return new LocalBiz1Measure(this.api, this.enterpriseId, regionId);
  }
}
