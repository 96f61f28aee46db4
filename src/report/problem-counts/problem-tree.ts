import type { ProblemStatisticsRow } from '@app/api/v2/reports/problem-report.model';
import { groupedBy } from '@app/core/values/grouped-by';
import type { FoldRow } from '../folding/fold-rows';

/** A company, a project or a unit with its problems. */
export interface ProblemStatisticsNode extends FoldRow {
  /** All, to be put right, overdue, to be verified, closed. */
  counts: number[];
  /** None without problems. */
  closeRate?: number;
  /** Only on the line of a unit. */
  unit?: ProblemStatisticsRow;
}

const COUNTS = ['totalnum', 'rectifyNum', 'overTimeNum', 'verifyNum', 'closeNum'] as const;
const NAME_LENGTH = 12;

function lineOf(name: string | null, rows: ProblemStatisticsRow[]): ProblemStatisticsNode {
  const counts = COUNTS.map((count) => rows.reduce((sum, row) => sum + (row[count] ?? 0), 0));
  name ??= '';
  return {
    name: name.length > NAME_LENGTH ? `${name.slice(0, NAME_LENGTH)}...` : name,
    counts,
    closeRate: counts[0] ? counts.at(-1)! / counts[0] : undefined,
  };
}

/** Companies and projects in the order of their first rows; every row is the line of a unit. */
export const problemTree = (rows: ProblemStatisticsRow[]): ProblemStatisticsNode[] =>
  groupedBy(rows, (row) => row.enterpriseId).map((company) => ({
    ...lineOf(company[0].enterpriseName, company),
    children: groupedBy(company, (row) => row.projectId).map((project) => ({
      ...lineOf(project[0].projectName, project),
      children: project.map((unit) => ({
        ...lineOf(unit.accountabilityUnitName, [unit]),
        note: unit.contractCode && `(${unit.contractCode})`,
        unit,
      })),
    })),
  }));
