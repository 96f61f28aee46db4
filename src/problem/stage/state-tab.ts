/*
 * Builds the tab of a status and decides which problems belong under it, so that counts and lists
 * can follow one rule.
 */
import { ProblemStatus } from '@app/api/v2/checks/problem.model';
import { lookOf } from '@app/core/problems/problem-looks';
import type { StateTab } from '@app/widgets/tabs/state-tabs.component';

export function stateTab(status: number, count: number): StateTab {
  const { label = '', colour } = lookOf(status);
  // Status 0 stands for all problems and gets no dot.
  return { name: label, value: status, count, dot: status ? colour : undefined };
}

/** Whether a problem is shown under a tab. */
export const isUnder = (status: number) => (problem: { compareValue?: number }) =>
  status === ProblemStatus.All || problem.compareValue === status;
