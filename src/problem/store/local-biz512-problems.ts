/*
 * Fixes the batch type of problems found on site to the safety inspection; the base class does the
 * rest.
 */
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { LocalBizProblems } from './local-biz-problems';

export class LocalBiz512Problems extends LocalBizProblems {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, BatchType.SafetyInspection);
  }
}
