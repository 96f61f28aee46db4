/*
 * Uses the key 'biz512', the same as the packages of the safety inspection, but opens a region as
 * a measurement store instead.
 */
import type { Api } from '@app/api/api';
import { LocalMeasurePackages } from '@app/core/local/packages/local-measure-packages';
import { LocalBiz512Measure } from './local-biz512-measure';

export class LocalBiz512MeasurePackages extends LocalMeasurePackages<LocalBiz512Measure> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz512');
  }

  getItem(regionId: string): LocalBiz512Measure {
    return new LocalBiz512Measure(this.api, this.enterpriseId, regionId);
  }
}
