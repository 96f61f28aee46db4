import { concatMap } from 'rxjs';
import type { Api } from '@app/api/api';
import {
  RectifyAction,
  type LocalActionRecord,
  type RectifySubmission,
  type ResultAssignment,
} from '@app/api/v2/checks/problem.model';
import { LocalTable } from '../local/local-table';
import type { Task } from '../local/task-queue';
import { appendJointly } from '../local/transfer/appended-rows';
import { throughHook } from './configured-hook';

/** The actions on a stage's problems that wait for their upload, one for each problem. */
export class LocalProblemRectifyRecords extends LocalTable<LocalActionRecord> {
  /** The changes of who answers for a problem, which travel with the actions. */
  readonly assignments: LocalTable<ResultAssignment>;

  constructor(
    private readonly api: Api,
    private readonly enterpriseId: string,
    stageId: string,
  ) {
    super(`core-batch-rectify-record-${stageId}`);
    this.assignments = new LocalTable(`core-batch-result-user-${stageId}`);
  }

  /** One request; a problem is reassigned before it is answered. What the server has taken is not sent again. */
  upload(): Task {
    return appendJointly(this.assignments, this, (assignments, actions) =>
      throughHook('problemoff:batchResults:up', [...assignments.map(division), ...actions], this).pipe(
        concatMap((rows) => this.api.batchs.rectifyRecordsPost(this.enterpriseId, rows)),
      ),
    );
  }
}

function division(assignment: ResultAssignment): RectifySubmission {
  return { ...assignment, records: [{ action: RectifyAction.Divide, values: '', groupId: '', remark: '' }] };
}
