/*
 * Feeds a small comparison to `contrastTable` and reads the cells back as text. No party name is
 * given, so each region has one column.
 */
import { tableLayout } from '@app/widgets/report/report-columns';
import { contrastTable } from './contrast-table';

it('pairs rows and headings depth first, prefers the second list of children, and shows 0 as missing', () => {
  const { columns, totals, rows } = contrastTable({
    headings: [
      { name: 'a', children: [{ name: 'unused' }], children2: [{ name: 'b', children: [{ name: 'c' }] }] },
      { name: 'd' },
    ],
    list: [
      {
        name: 'X',
        total: 90.126,
        child: [{ value: 1, child: [], child2: [{ value: 2, child: [{ value: 0 }] }] }, { value: 4.5 }],
      },
      { name: 'Y', child: [{ value: 5 }] },
    ],
  });
  // The totals go first, then the rows, each as its heading followed by the figures of X and Y.
  const cells = [totals!, ...rows].map((row) =>
    tableLayout(columns, 1)
      .columns.map(({ text }) => text!(row, 0))
      .join(' '),
  );
  // The scores of X flatten to 1, 2, 0, 4.5 and meet a, b, c, d by position. Y has a single score,
  // so b, c and d show "-" for it, as does its absent total.
  expect(cells).toEqual(['合计 90.13 -', 'a 1 5', 'b 2 -', 'c - -', 'd 4.5 -']);
});
