import { catchError, concatMap, map, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import {
  RectifyAction,
  type LocalActionRecord,
  type ProblemResult,
  type RectifyLogEntry,
  type RectifySubmission,
  type ResultAssignment,
} from '@app/api/v2/checks/problem.model';
import { LocalTable } from '../local/local-table';
import type { Task } from '../local/task-queue';
import { appendJointly } from '../local/transfer/appended-rows';
import { listOf } from '../local/transfer/download-table';
import { isRefusal, wordsOf, type UploadOutcome } from '../local/transfer/upload-outcome';
import { throughHook } from './configured-hook';
import { itemName } from './problem-names';
import { recordGroup } from './problem-photos';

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
  upload(outcome: UploadOutcome, named: (row: ResultAssignment, why: string) => Promise<string>): Task {
    const send = (assignments: ResultAssignment[], actions: LocalActionRecord[]) => {
      const own = [...assignments.map(division), ...actions.map(submission)];
      return throughHook('problemoff:batchResults:up', own, this).pipe(
        concatMap((rows) => this.api.batchs.rectifyRecordsPost(this.enterpriseId, rows, { appends: true })),
        catchError(async (failure) => {
          const [first, ...others] = [...actions, ...assignments];
          const isOfOne = first && others.every(({ id }) => id === first.id);
          throw isOfOne && isRefusal(failure) ? { ...failure, msg: await named(first, wordsOf(failure)) } : failure;
        }),
      );
    };
    return appendJointly(this.assignments, this, send, { outcome, hasArrived: (action) => this.hasArrived(action) });
  }

  /** Each step has a group of its own, by which the problem's log tells it. */
  hasArrived({ id, records: [step] }: LocalActionRecord): Observable<boolean> {
    const group = recordGroup(step);
    if (!group) return of(false);
    const isStep = ({ status, groupId, drawingId, remark }: RectifyLogEntry) =>
      status === step.action && (groupId || drawingId) === group && (remark ?? '') === step.remark;
    return listOf(this.api.batchs.queryCoreBatchsRectifyRecord(this.enterpriseId, id)).pipe(
      map((log) => log.some(isStep)),
    );
  }
}

/** What the user knew of a problem when he acted. It stays on the phone. */
export function knownOf(problem: ProblemResult): Pick<LocalActionRecord, 'knownSteps' | 'knownUnit' | 'problemName'> {
  const { rectifyRecords, accountabilityUnitId } = problem;
  return { knownSteps: rectifyRecords?.length, knownUnit: accountabilityUnitId ?? '', problemName: itemName(problem) };
}

const submission = ({ knownSteps, knownUnit, problemName, ...action }: LocalActionRecord): RectifySubmission => action;

function division({ knownUnit, ...assignment }: ResultAssignment): RectifySubmission {
  return { ...assignment, records: [{ action: RectifyAction.Divide, values: '', groupId: '', remark: '' }] };
}
