/*
 * Lists the open evaluation tasks of an enterprise and gives access to the local module of each.
 * queryEntries fetches the task records, nameOf derives from a record the ids and the name of its
 * package, and open builds the module from those ids.
 */
import { map } from 'rxjs';
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { EvaluationTaskRecord } from '@app/api/v2/safety/safety-evaluation.model';
import { PlanStatus } from '@app/api/v2/safety/special-check.model';
import { LocalTaskPackages, type ListedPackage } from '@app/core/local/packages/local-task-packages';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { LocalSafetyEvaluation } from './local-safety-evaluation';

/** The evaluations that have not ended. */
export class LocalSafetyEvaluationPackages extends LocalTaskPackages<LocalSafetyEvaluation, EvaluationTaskRecord> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, 'safetyEvaluation');
  }

  override getItem(id: string, task?: string | PackageRegion): LocalSafetyEvaluation {
    const local = super.getItem(id, task);
    // A listed package carries the task record with its members. Without it the module cannot tell
    // that the user leads the evaluation, and treats him as an ordinary member.
    if (typeof task === 'object') local.task = (task as ListedPackage<EvaluationTaskRecord>).entry;
    return local;
  }

  /**
   * The answer may be a bare array or an object with items; both come out as the list.
   */
  override queryEntries() {
    return this.api.safe
      .querySafetyEvaluationApp(this.enterpriseId, BatchType.SafetyEvaluation, PlanStatus.Open, 0, 9999)
      .pipe(map((answer) => (Array.isArray(answer) ? answer : (answer?.items ?? answer))));
  }

  protected nameOf({ id, engineeringId, taskName }: EvaluationTaskRecord) {
    return { regionId: engineeringId, taskId: id, name: taskName };
  }

  protected open(regionId: string, taskId: string): LocalSafetyEvaluation {
    // The two ids change places here, as the constructor takes the task before the engineering.
    // Both are strings, so the compiler would not notice a mix-up.
    return new LocalSafetyEvaluation(this.api, this.enterpriseId, taskId, regionId);
  }
}
