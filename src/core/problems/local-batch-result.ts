import { concatMap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import type { RequestOptions } from '../connection/api-client-base';
import type { Task } from '../local/task-queue';
import { DownloadTable } from '../local/transfer/download-table';
import { Velmor } from '../velmor';
import { throughHook } from './configured-hook';

/** The buildings and the other works of a stage. */
const PART_TYPES = 7047110;
const NOT_CLOSED = 1;
const ANY_OPEN_STATE = 127;
const ANY_REGION = 16777215;

/** The open problems of a stage, in one part for each region below it. Kept up to date by the version sync. */
export class LocalBatchResult extends DownloadTable<ProblemResult> {
  /** The businesses whose problems are asked for; the configured ones when empty. */
  static batchType?: number | null;

  override split = true;

  constructor(api: Api, enterpriseId: string, stageId: string) {
    super(api, enterpriseId, stageId, {
      table: `core-batch-results_${stageId}`,
      partType: PART_TYPES,
      request: (options, { regionId }) =>
        this.queryOpen(LocalBatchResult.batchType || Velmor.config.get('problemoff:batchtype'), regionId, options),
    });
  }

  /** The open problems of a region that concern the user's enterprise. */
  queryOpen(batchType: number, regionId: string, options?: RequestOptions): Observable<ProblemResult[]> {
    return this.api.batchs.batchResults(
      this.enterpriseId,
      batchType,
      NOT_CLOSED,
      Velmor.config.get('problemoff:result'),
      ANY_OPEN_STATE,
      ANY_REGION,
      'rectifyRecords',
      regionId,
      Velmor.user?.enterprise.id,
      options,
    );
  }

  protected override downloadParts(): Task {
    const task = super.downloadParts();
    const chosen = concatMap((regions: unknown[]) => throughHook('problemoff:batchResults:down', regions, this));
    return { ...task, observe: task.observe.pipe(chosen) };
  }
}
