/*
 * Tells the shared package handling where scoring tasks come from, how they are named and which
 * local module holds one. An entry from the query is reduced to region, task id and name, and the
 * same pair of ids then opens its `LocalSecMonth`.
 */
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { SpecialTaskGroup } from '@app/api/v2/safety/special-check.model';
import { LocalTaskPackages } from '@app/core/local/packages/local-task-packages';
import { LocalSecMonth } from './local-sec-month';

/** The monthly scoring tasks. */
export class LocalSecMonthPackages extends LocalTaskPackages<LocalSecMonth, SpecialTaskGroup> {
  constructor(api: Api, enterpriseId: string) {
    // `LocalSecMonth` starts its own model name with the same prefix and adds the task id, so the
    // two must change together.
    super(api, enterpriseId, `biz${BatchType.SafetyScoring}`);
  }

  /** The completed ones too: their packages stay on the phone until the user deletes them. */
  protected queryEntries() {
    return this.api.safe.querySpecialTaskGroups(this.enterpriseId, BatchType.SafetyScoring);
  }

  protected nameOf({ id, regionId, taskName }: SpecialTaskGroup) {
    return { regionId, taskId: id, name: taskName };
  }

  protected open(regionId: string, taskId: string): LocalSecMonth {
    return new LocalSecMonth(this.api, this.enterpriseId, regionId, taskId);
  }
}
