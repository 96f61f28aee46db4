import { siteOf } from '@app/api/region-ids';
import { LocalTable } from '@app/core/local/local-table';
import type { EvaluationSetupRecord } from './evaluation-setup';

/** The choices of the task that was created last on this phone. */
export class LocalSafetyEvaluationInfo extends LocalTable<EvaluationSetupRecord> {
  constructor(private readonly enterpriseId: string) {
    super('safetyEvaluation-info');
  }

  /** Those made on another site are of no use here. */
  last() {
    return this.find(({ region }) => region && siteOf(region.id) === siteOf(this.enterpriseId));
  }

  keep(setup: EvaluationSetupRecord): void {
    this.replaceInvoke([setup]);
  }
}
