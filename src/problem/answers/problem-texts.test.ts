/*
 * Pins down the texts of answers and the grouping by day with small made-up problems. Each problem
 * gets default fields that a case overrides, and its history as the remaining arguments.
 */
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { dayGroups } from '../division/day-groups';
import { operationLines } from '../records/record-line';
import { answerLog, stepRemark, stepValues } from './problem-texts';

/**
 * The history is spread last, so a rectifyRecords among the fields would be replaced. The cast
 * allows problems with only the fields that a case needs.
 */
const problem = (fields: object, ...rectifyRecords: object[]) =>
  ({ batchType: 1, dataType: 1, tag_Formula: 2, ...fields, rectifyRecords }) as ProblemResult;

it.each([
  [256, '{"remark":"","sel":"GB 50204"}', { note: '-', standard: 'GB 50204' }],
  [256, '{"remark":"断', { note: '{"remark":"断', isStructured: false }],
  [256, '见{图3}', { note: '见{图3}', isStructured: false }],
  [256, '1-3轴', { note: '1-3轴' }],
  [262144, '07-厨房-东侧', { note: '厨房-东侧' }],
  [262144, '1-3轴临边', { note: '1-3轴临边' }],
  [262144, 'A-B轴', { note: 'A-B轴' }],
  [262144, '已整改-见照片', { note: '已整改-见照片' }],
  [262144, '{"remark":"1-3轴"}', { note: '1-3轴', standard: '-' }],
])('business %i reads the remark %s', (batchType, remark, read) => {
  // toMatchObject compares just the listed fields, so a row may leave out isStructured.
  expect(stepRemark(-1, problem({ batchType }, { remark }))).toMatchObject(read);
});

it.each([
  [{}, 1, '3,4'],
  [{}, 1024, ''],
  [{ tag_Formula: 512 }, 1, ''],
  [{ tag_Formula: '1' }, 1, '不合格'],
  [{ tag_Formula: 1 }, 1, '合格', '1,1'],
  [{ tag_Formula: 1 }, 1, '不合格', '1,4'],
  [{ tag_Formula: 8192 }, 1, '不合格', '4'],
  [{ dataType: 2 }, 1, ''],
])('the values of %o in a step %i read "%s"', (fields, status, text, values = '3,4') => {
  // The empty list of items makes stepValues fall back to the problem itself.
  expect(stepValues(-1, problem(fields, { status, values }), [])).toBe(text);
});

it('the log keeps the place of an item with a shorter history', () => {
  const items = [['9', '3'], ['8'], ['7', '1']].map((all) => problem({}, ...all.map((values) => ({ values }))));
  // The second item has no second step, which leaves the gap in 3//1.
  expect(answerLog(items[0], items).map(({ values }) => values)).toEqual(['录入测量值：9/8/7', '录入测量值：3//1']);
});

it.each([
  ['4', '不合格'],
  ['1', '合格'],
  ['1,1', '合格'],
  ['合格', '合格'],
  ['合格,不合格', '不合格'],
])('of a point that passes or fails, %s is logged as %s', (values, text) => {
  const entries = [{ status: 128, values, resultId: 'a' }];
  // One failing value among several makes the whole text a failure.
  expect(operationLines(entries as never, 8192).map((line) => line.values)).toEqual([`更新测量值：${text}`]);
});

it('days are ordered as dates, and those of two years stay apart', () => {
  const days = ['2025-10-01', '2025-09-10', '2024-10-01', '2025-09-09', '2025-09-10'];
  // Without a zone the time is read as local, so 23:30 stays on its day wherever the test runs.
  const groups = dayGroups(days.map((day) => problem({ creationTime: `${day}T23:30:00` })));
  expect(groups.map(({ title, rows }) => `${title}×${rows.length}`)).toEqual([
    '10-01×1',
    '09-09×1',
    '09-10×2',
    '10-01×1',
  ]);
});
