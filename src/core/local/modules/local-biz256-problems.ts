/*
 * Fixes the batch type of LocalBizProblems to DailyInspection, so a caller supplies only the api,
 * enterprise and region.
 */
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/batch.model';
import { LocalBizProblems } from './local-biz-problems';

export class LocalBiz256Problems extends LocalBizProblems {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, BatchType.DailyInspection);
  }
}
