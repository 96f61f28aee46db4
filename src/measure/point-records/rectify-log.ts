import type { RectifyLogEntry } from '@app/api/v2/checks/problem.model';
import { filled } from '../formula/formula-provider';

/** One line for each action of a point's log, in the order of the actions, with all values recorded in it. */
export function rectifyLog(entries: RectifyLogEntry[]): RectifyLogEntry[] {
  const statuses = [...new Set(entries.map(({ status }) => status))];
  return statuses.map((status) => {
    const group = entries.filter((entry) => entry.status === status);
    const byResult = [...group].sort((a, b) => a.resultId.localeCompare(b.resultId, undefined, { numeric: true }));
    return { ...group[0], values: filled(byResult.map(({ values }) => values)).join(',') };
  });
}
