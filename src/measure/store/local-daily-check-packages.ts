/*
 * Hands out a new daily-check store for a region on each call, built with the API and enterprise
 * of the package list itself.
 */
import type { Api } from '@app/api/api';
import { LocalMeasurePackages } from '@app/core/local/packages/local-measure-packages';
import { LocalDailyCheck } from './local-daily-check';

export class LocalDailyCheckPackages extends LocalMeasurePackages<LocalDailyCheck> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz1rc');
  }

  getItem(regionId: string): LocalDailyCheck {
    return new LocalDailyCheck(this.api, this.enterpriseId, regionId);
  }
}
