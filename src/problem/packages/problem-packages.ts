import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/batch.model';
import { LocalBiz256ProblemPackages } from '@app/core/local/modules/local-biz256-problem-packages';
import { LocalBiz512ProblemPackages } from '@app/core/local/modules/local-biz512-problem-packages';
import type { LocalBizProblems } from '@app/core/local/modules/local-biz-problems';
import type { LocalPackages } from '@app/core/local/modules/local-packages';
import { Velmor } from '@app/core/velmor';

/** The businesses that record problems in offline packages: the daily inspection and the safety inspection. */
export type ProblemBusiness = typeof BatchType.DailyInspection | typeof BatchType.SafetyInspection;

/** The package list of a business on the current site. */
export function problemPackages(business: ProblemBusiness, api: Api): LocalPackages<LocalBizProblems> {
  const Packages = business === BatchType.DailyInspection ? LocalBiz256ProblemPackages : LocalBiz512ProblemPackages;
  return new Packages(api, Velmor.enterpriseId);
}
