/*
 * Hands out a new measuring-point controller for a region on each call, built with the API and
 * enterprise of the package list itself.
 */
import type { Api } from '@app/api/api';
import { LocalMeasurePackages } from '@app/core/local/packages/local-measure-packages';
import { MeasurePointCtrl } from '../packages/measure-point-ctrl';

export class LocalMeasurePointPackages extends LocalMeasurePackages<MeasurePointCtrl> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'points');
  }

  getItem(regionId: string): MeasurePointCtrl {
    return new MeasurePointCtrl(this.api, this.enterpriseId, regionId);
  }
}
