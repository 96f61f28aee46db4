/*
 * Checks the columns through the texts they give for one sample problem, once by their number for
 * each count and once by the wording of the states.
 */
import { expect, it } from 'vitest';
import type { ProblemOffDetail } from '@app/api/v2/reports/problem-report.model';
import { tableLayout } from '@app/widgets/report/report-columns';
import { problemColumns } from './problem-columns';

/**
 * Only the lower-case `creatorunitname` is set, so the unit's cell proves the fallback to it.
 */
const problem = {
  regionName: '临江花园一期东单元十二层',
  targetName: '露筋',
  creatorunitname: '明衡',
  creationTime: '2026-03-05T23:10:00',
};

/**
 * `tableLayout` flattens the groups, so a cell's index counts across them.
 */
const cells = (type: number, fields: Partial<ProblemOffDetail> = {}) =>
  tableLayout(
    problemColumns(type, () => {}),
    1,
  ).columns.map(({ text }) => text!({ ...problem, ...fields } as ProblemOffDetail, 0));

it('tells more the further the problems have come', () => {
  expect(cells(3)).toEqual(['一期东单元十二层', '自定义', '露筋', '明衡', undefined, '26-03-05']);
  // Six columns are common; feedback adds four and acceptance four more, which gives 10 and 14.
  expect([1, 2, 4, 5].map((type) => cells(type).length)).toEqual([6, 14, 6, 10]);
});

it.each([
  [2, 4, '', '已关闭'],
  [1, 4, '未整改', '未关闭'],
  [4, 32, '无法整改', '无法整改'],
  [8, 64, '', '整改完成'],
])('reads status %i with rectification %i as "%s" and "%s"', (status, rectifyStatus, feedback, acceptance) => {
  const row = cells(2, { status, rectifyStatus });
  // Index 9 is the last feedback column (6 + 4 - 1), and 13 the last acceptance column.
  expect([row[9], row[13]]).toEqual([feedback, acceptance]);
});
