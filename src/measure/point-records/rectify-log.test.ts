/*
 * Checks that entries with the same status merge into one line.
 */
import type { RectifyLogEntry } from '@app/api/v2/checks/problem.model';
import { rectifyLog } from './rectify-log';

it('joins the records of an action, their values in the order of the results', () => {
  const entry = (status: number, resultId: string, values: string, remark: string) =>
    ({ status, resultId, values, remark }) as RectifyLogEntry;
  // By number 9 comes before 10, so 5 precedes 7 although it was entered later; the empty value of
  // 11 drops out.
  const log = rectifyLog([
    entry(1, '10', '7', '已整改'),
    entry(2, '9', '', '退回'),
    entry(1, '9', '5', '再次整改'),
    entry(1, '11', '', ''),
  ]);
  expect(log).toEqual([entry(1, '10', '5,7', '已整改'), entry(2, '9', '', '退回')]);
});
