/*
 * Builds a new LocalDailyCheck on every getItem call, handing on its own api and enterprise;
 * 'biz1rc' is fixed for the base class.
 */
import type { Api } from '@app/api/api';
import { LocalDailyCheck } from './local-daily-check';
import { LocalMeasurePackages } from './local-measure-packages';

export class LocalDailyCheckPackages extends LocalMeasurePackages<LocalDailyCheck> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'biz1rc');
  }

  getItem(regionId: string): LocalDailyCheck {
    return new LocalDailyCheck(this.api, this.enterpriseId, regionId);
  }
}
