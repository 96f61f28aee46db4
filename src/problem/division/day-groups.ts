import dayjs from 'dayjs';
import type { ProblemResult, RectifyRecord } from '@app/api/v2/checks/problem.model';
import { itemName } from '@app/core/problems/problem-names';
import { readRemark, type Remark } from '../records/remark';

/** The problems that were raised on one day. */
export interface DayGroup {
  title: string;
  isClose: boolean;
  rows: { problem: ProblemResult; name: string; remark: Remark }[];
}

/** The oldest day first; within a day the problems keep their order. */
export function dayGroups(problems: ProblemResult[]): DayGroup[] {
  const days = new Map<string, DayGroup>();
  for (const problem of problems) {
    const day = dayjs(problem.creationTime).format('YYYY-MM-DD');
    if (!days.has(day)) days.set(day, { title: day.slice(5), isClose: false, rows: [] });
    days.get(day)!.rows.push({ problem, name: itemName(problem), remark: getNote(problem.rectifyRecords) });
  }
  return [...days.keys()].sort().map((day) => days.get(day)!);
}

/** Of the latest step: often why a unit has given the problem back. */
function getNote(records?: RectifyRecord[]): Remark {
  return readRemark(records?.at(-1)?.remark || '-');
}
