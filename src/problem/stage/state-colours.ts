import { ProblemStatus } from '@app/api/v2/checks/problem.model';
import { problemStatusLabel } from '@app/core/problems/problem-labels';
import type { StateTab } from '@app/widgets/tabs/state-tabs.component';

const { All, Open, Submitted, Closed, Overdue } = ProblemStatus;

/** Of the tabs' dots and the regions' buttons; violet is for a region with problems in several states. */
export const stateColours: Record<number, string> = {
  [Overdue]: '#ff5554',
  [Open]: '#ff9903',
  [Submitted]: '#2c91fc',
  [Closed]: '#8bc34a',
  [All]: '#8485f7',
};

/** Of a single problem's pin or mark. */
export const markColours: Record<number, { name: string; colour: string; sign?: string } | undefined> = {
  [Overdue]: { name: 'red', colour: '#ff5621', sign: '!' },
  [Open]: { name: 'yellow', colour: '#ffa81a' },
  [Submitted]: { name: 'blue', colour: '#00b0ff', sign: '?' },
  [Closed]: { name: 'wheat', colour: '#8bc34a', sign: '✓' },
};

export function stateTab(status: number, count: number): StateTab {
  return { name: problemStatusLabel(status), value: status, count, dot: status ? stateColours[status] : undefined };
}

/** Whether a problem is shown under a tab. */
export const isUnder = (status: number) => (problem: { compareValue?: number }) =>
  status === All || problem.compareValue === status;
