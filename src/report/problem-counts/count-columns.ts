import { ProblemOffCountType } from '@app/api/v2/reports/problem-report.model';
import type { ReportColumn } from '@app/widgets/report/report-columns';

const { All, Open, Overdue, Submitted, Closed } = ProblemOffCountType;

const counts = [
  ['总数', All],
  ['待整改', Open],
  ['已逾期', Overdue],
  ['待验证', Submitted],
  ['已关闭', Closed],
] as const;

/** The five counts of problems, each a link to the problems behind it. `figures` gives them in the order above. */
export const countColumns = <Row>(
  figures: (row: Row) => number[],
  open: (row: Row, countType: number) => void,
  canTap?: (row: Row) => boolean,
): ReportColumn<Row>[] =>
  counts.map(([title, countType], position) => ({
    title,
    width: 58,
    text: (row) => figures(row)[position],
    tap: (row) => open(row, countType),
    canTap,
  }));
