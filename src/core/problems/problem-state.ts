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

/** The server's states in which a problem is open, as a bit set. The first two have no name. */
export const ANY_OPEN_STATE: number = Object.values(RectifyStatus).reduce<number>((all, one) => all | one, 3);

/** Where each state that has a name is shown: `Open` while the rectifier is to answer, `Submitted` for the verifier. */
const ofServerState: Record<number, number | undefined> = {
  [RectifyStatus.Open]: Open,
  [RectifyStatus.Working]: Open,
  [RectifyStatus.Submitted]: Submitted,
  [RectifyStatus.Unable]: Submitted,
  [RectifyStatus.Undivided]: Open,
} satisfies Record<(typeof RectifyStatus)[keyof typeof RectifyStatus], number>;

/**
 * The `ProblemStatus` under which a problem is shown: the action that waits on the phone goes before the server. A
 * deadline is a day, and lasts until its end.
 */
export function problemState(
  { rectifyStatus, rectificationTimeLimit: deadline }: Pick<ProblemResult, 'rectifyStatus' | 'rectificationTimeLimit'>,
  pendingAction?: number,
  now: ConfigType = new Date(),
): number {
  const onServer = ofServerState[rectifyStatus] ?? (rectifyStatus & ANY_OPEN_STATE ? Open : Closed);
  const state = afterAction[pendingAction ?? NaN] ?? onServer;
  return state === Open && deadline && dayjs(now).isAfter(deadline, 'day') ? Overdue : state;
}

/** Whether an action judges an answer, and has no sense without one. */
export const isVerdict = (action?: number): boolean =>
  action === RectifyAction.Reject || action === RectifyAction.ConfirmUnable || action === RectifyAction.ConfirmDone;

/** Whether the server holds an answer that waits for the verifier. */
export function awaitsVerifier({ rectifyStatus }: Pick<ProblemResult, 'rectifyStatus'>): boolean {
  return ofServerState[rectifyStatus] === Submitted;
}
