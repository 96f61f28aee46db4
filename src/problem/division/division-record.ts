/*
 * Builds the submission that settles which unit answers for a problem, and sends it. Both builders
 * return the same shape with a single Divide record, so sendDivision takes either.
 */
import { map, tap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { throwIfRefused } from '@app/api/refusal';
import {
  RectifyAction,
  RectifyStatus,
  type ProblemResult,
  type RectifySubmission,
} from '@app/api/v2/checks/problem.model';
import type { Step } from '@app/widgets/sender';

const action = RectifyAction.Divide;

export function keepUnit(problem: ProblemResult): RectifySubmission {
  const { id, batchType, regionId, accountabilityUnitId, teamId, values = '', groupId } = problem;
  const records = [{ action, values, groupId, remark: '分工配置,不变更' }];
  return { id, batchType, regionId, accountabilityUnitId, teamId, records };
}

/**
 * The team defaults to an empty text, so the former unit's team is not carried over to the new
 * unit.
 */
export function changeUnit({ id, batchType, regionId }: ProblemResult, unitId: string, teamId = ''): RectifySubmission {
  const records = [{ action, values: '', groupId: '', remark: '分工配置,以变更' }];
  return { id, batchType, regionId, accountabilityUnitId: unitId, teamId, records };
}

/** The server logs every division that it gets: one whose answer got lost is not sent again. */
export function sendDivision(api: Api, enterpriseId: string, record: RectifySubmission, step: Step): Promise<unknown> {
  const isDivided = (): Observable<boolean> =>
    api.batchs
      .batchResultsGet(enterpriseId, record.id)
      .pipe(map(({ rectifyStatus }) => rectifyStatus !== RectifyStatus.Undivided));
  // throwIfRefused sits inside the request's stream, so whatever it throws fails the step like a
  // lost connection would.
  const send = () => api.batchs.rectifyRecordsPost(enterpriseId, [record], { appends: true }).pipe(tap(throwIfRefused));
  return step(JSON.stringify(record), send, isDivided);
}
