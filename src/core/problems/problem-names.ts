import type { ProblemResult } from '@app/api/v2/checks/problem.model';

/** "5-厨房" begins with the key of a part, which is not for reading. The dashes of "1-3轴" and "东侧-临边" are the user's. */
export const withoutKey = (text?: string | null) => text?.replace(/^\w+-(?!\w)/, '') ?? '';

export const shownDescription = ({ description }: ProblemResult) => withoutKey(description);

/** A problem in free text has no target: its description names it, after the words that the user typed as its item. */
export function itemName(problem: ProblemResult): string {
  const { targetId, targetName = '' } = problem;
  if (targetId !== targetName) return targetName;
  const words = /^[\w-]*$/.test(targetName) ? '' : targetName;
  return [...new Set([words, shownDescription(problem)])].filter(Boolean).join(' ') || targetName;
}
