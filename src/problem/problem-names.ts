import type { ProblemResult } from '@app/api/v2/problem.model';

/** What the user reads of a text that begins with a key: all after its first "-". */
export const afterDash = (text?: string | null) => text?.slice(text.indexOf('-') + 1) ?? '';

export const shownDescription = ({ description }: ProblemResult) => afterDash(description);

/** A problem in free text has no target: its description names it, after the words that the user typed as its item. */
export function itemName(problem: ProblemResult): string {
  const { targetId, targetName = '' } = problem;
  if (targetId !== targetName) return targetName;
  const words = /^[\w-]*$/.test(targetName) ? '' : targetName;
  return [...new Set([words, shownDescription(problem)])].filter(Boolean).join(' ') || targetName;
}
