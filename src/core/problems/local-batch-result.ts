import { concatMap, map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import type { RequestOptions } from '../connection/api-client-base';
import type { Task } from '../local/task-queue';
import { DownloadTable, listOf } from '../local/transfer/download-table';
import { Velmor } from '../velmor';
import { throughHook } from './configured-hook';
import { ANY_OPEN_STATE } from './problem-state';

/** The buildings and the other works of a stage. */
const PART_TYPES = 7047110;
const NOT_CLOSED = 1;
const ANY_REGION = 16777215;

/** The open problems of a stage, in one part for each region below it and one for its own. Kept up to date by the version sync. */
export class LocalBatchResult extends DownloadTable<ProblemResult> {
  /** The businesses whose problems are asked for; the configured ones when empty. */
  static batchType?: number | null;

  override split = true;

  constructor(api: Api, enterpriseId: string, stageId: string) {
    super(api, enterpriseId, stageId, {
      table: `core-batch-results_${stageId}`,
      partType: PART_TYPES,
      request: (options, { regionId }) => {
        const types = LocalBatchResult.batchType || Velmor.config.get('problemoff:batchtype')!;
        // For the stage the server also answers what lies below it.
        const isOwn = (problem: ProblemResult) => regionId !== stageId || problem.regionId === stageId;
        return this.queryOpen(types, regionId, options).pipe(map((all) => all.filter(isOwn)));
      },
      toRow: (problem) => ({ ...problem, rectifyRecords: problem.rectifyRecords ?? [] }),
    });
  }

  /** The open problems of a region that concern the user's enterprise. */
  queryOpen(batchType: number, regionId: string, options?: RequestOptions): Observable<ProblemResult[]> {
    const { batchs } = this.api;
    const result = Velmor.config.get('problemoff:result');
    const unitId = Velmor.user?.enterprise.id;
    return listOf(
      batchs.batchResults(
        this.enterpriseId,
        batchType,
        NOT_CLOSED,
        result,
        ANY_OPEN_STATE,
        ANY_REGION,
        'rectifyRecords',
        regionId,
        unitId,
        options,
      ),
    );
  }

  protected override downloadParts(): Task {
    const task = super.downloadParts();
    const id = this.regionId;
    const chosen = concatMap((regions: { id: string }[]) => throughHook('problemoff:batchResults:down', regions, this));
    const withStage = map((regions: { id: string }[]) => [...regions.filter((region) => region.id !== id), { id }]);
    return { ...task, observe: task.observe.pipe(chosen, withStage) };
  }
}
