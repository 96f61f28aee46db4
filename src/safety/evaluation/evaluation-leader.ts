/*
 * Finds the member who leads an evaluation, passing over deleted ones, and tells whether that is
 * the current user.
 */
import { MemberType, type EvaluationTaskRecord } from '@app/api/v2/safety/safety-evaluation.model';
import { Velmor } from '@app/core/velmor';

/** Asked before the leader's upload. */
export const ENDS = '上传后本次评价即结束，是否上传？';

export function isLedByUser({ members }: Pick<EvaluationTaskRecord, 'members'>): boolean {
  const leader = members?.find(({ type, isDeleted }) => type === MemberType.Leader && !isDeleted);
  // Compared as text, so a numeric 7 matches '7'.
  return String(leader?.userId) === String(Velmor.user?.id);
}
