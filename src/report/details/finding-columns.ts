import { verdictOf } from '@app/measure/checks/party-fields';
import type { ColumnGroup } from '@app/widgets/report/report-columns';
import { rateColumn } from '../lists/list-columns';

/** What one check found of a target. */
export interface Finding {
  description?: string;
  /** 0 while it is not judged. */
  result?: string | number;
  rate?: number;
}

/** Where the server has no words for a result, the verdict stands. */
const resultText = ({ description, result }: Finding = {}) => description || verdictOf(Number(result) || null);

export const findingColumns = <Row>(title: string, of: (row: Row) => Finding | undefined): ColumnGroup<Row> => ({
  title,
  columns: [{ title: '结果', text: (row) => resultText(of(row)), width: 52 }, rateColumn((row: Row) => of(row)?.rate)],
});
