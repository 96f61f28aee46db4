import type { ProblemResult, RectifyRecord } from '@app/api/v2/checks/problem.model';
import { Velmor } from '../velmor';

export const recordGroup = (record?: RectifyRecord): string => record?.groupId || record?.GroupId || '';

/** The photos that were taken when the problem was raised. */
export const problemGroup = ({ groupId, rectifyRecords }: ProblemResult): string =>
  groupId || recordGroup(rectifyRecords?.[0]);

const replies = ({ id }: ProblemResult) => `corebatch-result-log-${id}-`;
const byUser = () => `_${Velmor.user?.id}`;

/** The photos of the user's next step; of a step that is recorded already, those that it names. */
export function replyGroup(problem: ProblemResult, pending?: { records: RectifyRecord[] }): string {
  return recordGroup(pending?.records[0]) || replies(problem) + (problem.rectifyRecords?.length ?? 0) + byUser();
}

/** Whether a group is that of the user's next step, or was before somebody else took one. */
export function isReplyTo(problem: ProblemResult, group = ''): boolean {
  return group.startsWith(replies(problem)) && group.endsWith(byUser());
}

/** The groups of a problem and of all its steps. */
export function photoGroups({ groupId, rectifyRecords }: Pick<Partial<ProblemResult>, 'groupId' | 'rectifyRecords'>) {
  return [groupId ?? '', ...(rectifyRecords ?? []).map(recordGroup)].filter(Boolean);
}
