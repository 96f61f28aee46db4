import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import { Velmor } from '@app/core/velmor';
import type { LocalBizProblems } from '../store/local-biz-problems';
import { LocalBiz256ProblemPackages } from '../store/local-biz256-problem-packages';
import { LocalBiz512ProblemPackages } from '../store/local-biz512-problem-packages';

/** The businesses that record problems in offline packages: the daily inspection and the safety inspection. */
export type ProblemBusiness = typeof BatchType.DailyInspection | typeof BatchType.SafetyInspection;

/** The package list of a business on the current site. */
export function problemPackages(business: ProblemBusiness, api: Api): LocalPackages<LocalBizProblems> {
  const Packages = business === BatchType.DailyInspection ? LocalBiz256ProblemPackages : LocalBiz512ProblemPackages;
  return new Packages(api, Velmor.enterpriseId);
}
