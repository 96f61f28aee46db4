/*
 * Runs sample batches through the conversion to a record, and feeds that record to the sheets to
 * see what they show. The sheets are plain objects here: a test assigns their inputs and then
 * calls `ngOnChanges` itself, in that order. In the samples the role 1 is the supervisor, 2 the
 * construction unit and 4 the third party, while 16, 64 and 128 are levels of the developer.
 */
import { expect, test } from 'vitest';
import type { AcceptanceTarget } from '@app/api/v2/checks/acceptance-batch.model';
import { batchDetail } from '../batch-detail/batch-detail';
import { acceptanceRecord } from './acceptance-record';
import { batch, control, general, matter } from './sample-records';
import { AcceptanceRateSheetComponent } from './sheets/acceptance-rate-sheet.component';
import { AcceptanceRecordSheetComponent } from './sheets/acceptance-record-sheet.component';
import { ScoreDetailTableComponent } from './sheets/score-detail-table.component';

/**
 * Ids come from the position, so the first result of two checks belongs to the same item `c0`.
 */
const controls = (role: number, ...results: (string | number)[]) =>
  matter(role, ...results.map((result, index) => control(`c${index}`, result)));
const rates = (role: number, ...values: number[]) =>
  matter(role, ...values.map((rate, index) => general(`g${index}`, { rate })));

// In the first case the supervisor passes three items and the third party two of them: 2 / 3 gives
// 66.67%. In the third both refuse the second item, yet that doesn't count as agreement, so 1 of 2
// remains.
test.each([
  ['text and number are the same', [controls(1, '1', 1, 1), controls(4, 1, '1', 2)], '合格', '66.67%'],
  ['one refusal decides', [controls(1, '2', 1)], '不合格', ''],
  ['also as the phone writes it', [controls(1, 1, 4), controls(4, 1, 4)], '不合格', '50.00%'],
  ['the last check counts', [controls(1, 4), controls(4, 1), controls(1, 1)], '合格', '100.00%'],
  ['no supervisor', [controls(2, 1), controls(4, 1)], '', ''],
])('control items: %s', (_, matters, zkResult, zkRate) =>
  expect(acceptanceRecord(batch(matters))).toMatchObject({ zkResult, zkRate }),
);

// In the first case 0.6 against 0.9 agrees by 66.67 and 1 against 0.8 by 75, whose mean is 70.84;
// the third item has no partner and is left out. In the third case 1 against 0.2 gives -300, which
// is raised to 0.
test.each([
  ['only what both have checked', [rates(1, 0.9, 0.8, 1), rates(4, 0.6, 1)], '70.84%'],
  ['a supervisor at 0', [rates(1, 0, 0), rates(4, 0, 0.5)], '50.00%'],
  ['far beyond the supervisor', [rates(1, 0.2), rates(4, 1)], '0.00%'],
  ['no third party', [rates(1, 1)], ''],
])('general items: %s', (_, matters, ybRate) => expect(acceptanceRecord(batch(matters)).ybRate).toBe(ybRate));

test('rows come by role, whole-number ids first, under either spelling, and without what was never measured', () => {
  const spelt = { targetId: 'x', tagTarget: 2, tagTargetName: 'a>b', tag_WarpValue: 0 } as unknown as AcceptanceTarget;
  const { rows, levels } = acceptanceRecord(
    batch([
      matter(2, general('1'), general('empty', { values: [] }), general('other', { tag_Target: '3' })),
      matter(1, spelt, general('07'), general('12'), general('9')),
    ]),
  ).general;
  // Role 1 is read first although it was listed second. Within it 9 and 12 lead as whole-number
  // keys, while `07` isn't one in canonical form and keeps its place after `x`. The 1 of role 2
  // follows last.
  expect(rows.map(({ id }) => id)).toEqual(['9', '12', 'x', '07', '1']);
  expect([levels, rows[2].target.warpValue]).toEqual([2, '0']);
});

test('photos are looked for under every digit that a panel gives the role, and each level has its own', () => {
  const matters = [
    matter(1),
    matter(128),
    matter(16),
    { ...matter(5), enterpriseType: 2 },
    { ...matter(64), enterpriseType: 64 },
  ];
  const found = acceptanceRecord(batch(matters)).attachs.map(({ party, groups }) => [
    party,
    groups.map((group) => group.replace('biz16384-att-B-', '')).join(' '),
  ]);
  // The matter of type 64 isn't in the order of roles, so its position is -1 and it comes first.
  // The matter with role 5 but type 2 has groups under both digits.
  expect(found).toEqual([
    ['区域', '64-m64 8-m64'],
    ['施工单位', '2-m5 5-m5'],
    ['监理单位', '1-m1'],
    ['集团', '8-m128 64-m128'],
    ['项目部', '8-m16'],
  ]);
});

test("the group's check isn't the project department's", () => {
  const record = acceptanceRecord(batch([rates(128, 1), rates(16, 1), rates(16, 1)]));
  expect(record.partyAFirstUserName).toBe('user 16');
  const table = Object.assign(new ScoreDetailTableComponent(), {
    type: 8,
    matterMap: record.matterMap,
    levels: record.levels,
    targetTransTListType2: record.general.rows,
  });
  table.ngOnChanges();
  // Checks are numbered where a level has more than one, counted within that level.
  expect(table.tables.map(({ caption }) => caption)).toEqual(['集团', '项目部（第1次）', '项目部（第2次）']);
});

// A number among the points is shown itself; where there is only text, the verdict of the points
// takes its place.
test.each([
  [['9', 'well'], '9'],
  [['well'], '合格'],
])('the score table shows the points %j as %s', (points, shown) => {
  const values = points.map((values) => ({ values, result: 1 }));
  const { matterMap, general: items } = acceptanceRecord(batch([matter(1, general('g0', { values }))]));
  const table = Object.assign(new ScoreDetailTableComponent(), { type: 1, matterMap });
  Object.assign(table, { targetTransTListType2: items.rows }).ngOnChanges();
  expect(table.tables[0].rows[0].lines.flat().map(({ text }) => text)).toEqual([shown]);
});

// The second supervisor's check holds just `c0`, so `c1` turns to a dash after `show(1)`. The last
// column stays: `c0` comes from role 16, and `c1`, which that check lacks, from the upper level.
test('the control sheet changes only the supervisor with his checks, and another batch begins at the first', () => {
  const upper = { ...controls(64, 4, 4), enterpriseType: 64 };
  const record = acceptanceRecord(batch([controls(1, 4, 1), controls(1, 1), controls(16, 1), upper]));
  const sheet = new AcceptanceRecordSheetComponent();
  Object.assign(sheet, { matterMap: record.matterMap, targetTransTListType1: record.control.rows }).ngOnChanges();
  const verdicts = () => sheet.lines.map((line) => line.verdicts.join(' '));
  sheet.show(1);
  expect(verdicts()).toEqual(['- 合格 合格', '- - 不合格']);
  sheet.ngOnChanges();
  expect(verdicts()).toEqual(['- 不合格 合格', '- 合格 不合格']);
});

// For measured items the rate decides along with the result: 90% is refused despite a passing
// result, 91% passes, and 91% with the result 4 is refused.
test.each([
  [0.9, 1, '不合格 90%'],
  [0.91, 1, '合格 91%'],
  // One burst among eleven points.
  [0.91, 4, '不合格 91%'],
  [1, undefined, '不合格 100%'],
  // What passes or fails as a whole comes without a rate.
  [0, 1, '合格 100%', 1],
  [undefined, 4, '不合格 0%', 1],
])('the rate sheet shows an item of the rate %s and the result %s as %s', (rate, result, expected, tag_Formula = 2) => {
  // An offset of 0 is a real figure and has to appear as 0, not as a dash.
  const item = general('g0', { rate, result, tag_Formula, maxOffsetValue: 0 });
  const record = acceptanceRecord(batch([matter(1, item)]));
  const sheet = new AcceptanceRateSheetComponent();
  Object.assign(sheet, { matterMap: record.matterMap, targetTransTListType2: record.general.rows }).ngOnChanges();
  expect(sheet.lines[0].figures.join(' ')).toBe(`- - - ${expected} 0 - - -`);
});

test.each([
  // results of the control and of the general item, the verdict on the general items
  [4, 1, '合格'],
  [1, 4, '不合格'],
  [4, undefined, '不合格'],
])('a batch that failed with the items %s and %s: %s', (controlResult, result, expected) => {
  // The batch fails in each case. The general items speak for themselves if they have a result; in
  // the last case they have none and take over the batch's refusal.
  const failed = batch([matter(1, control('c', controlResult), general('g', { result }))], { superFirstResult: '4' });
  expect([acceptanceRecord(failed).ybResult, batchDetail(failed).views[1].ybResult]).toEqual([expected, expected]);
});
