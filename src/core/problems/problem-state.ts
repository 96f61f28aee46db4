import dayjs, { type ConfigType } from 'dayjs';
import { ProblemStatus, RectifyAction, RectifyStatus, type ProblemResult } from '@app/api/v2/checks/problem.model';

const { Open, Submitted, Closed, Overdue } = ProblemStatus;

/** A report of the wrong unit changes nothing. */
const afterAction: Record<number, number | undefined> = {
  [RectifyAction.Submit]: Submitted,
  [RectifyAction.Unable]: Submitted,
  [RectifyAction.Reject]: Open,
  [RectifyAction.Close]: Closed,
  [RectifyAction.ConfirmUnable]: Closed,
  [RectifyAction.ConfirmDone]: Closed,
};

const ofServerState: Record<number, number | undefined> = {
  [RectifyStatus.Open]: Open,
  [RectifyStatus.Working]: Open,
  [RectifyStatus.Undivided]: Open,
  [RectifyStatus.Submitted]: Submitted,
  [RectifyStatus.Unable]: Submitted,
};

/** The `ProblemStatus` under which a problem is shown: the action that waits on the phone goes before the server. */
export function problemState(
  { rectifyStatus, rectificationTimeLimit: deadline }: Pick<ProblemResult, 'rectifyStatus' | 'rectificationTimeLimit'>,
  pendingAction?: number,
  now: ConfigType = new Date(),
): number {
  const state = afterAction[pendingAction ?? NaN] ?? ofServerState[rectifyStatus] ?? Closed;
  return state === Open && deadline && dayjs(now).isAfter(deadline) ? Overdue : state;
}

/** Whether the server holds an answer that waits for the verifier. */
export function awaitsVerifier({ rectifyStatus }: Pick<ProblemResult, 'rectifyStatus'>): boolean {
  return ofServerState[rectifyStatus] === Submitted;
}
