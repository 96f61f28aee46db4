/*
 * Checks how batchDetail folds the matters of a batch into one view for each role: verdicts,
 * rates, re-checks, dates and photo groups. The cases build small batches with the helpers of
 * sample-records and read `views` by role number, where 2 reads the `main` fields, 1 the `super`,
 * 8 the `partyA` and 64 the `third` ones.
 */
import { expect, test } from 'vitest';
import { batch, control, general, matter } from '../records/sample-records';
import { batchDetail, mattersOfRole } from './batch-detail';

// One "4" among the control items fails them. In the third case they pass, but the batch's own
// result "4" stands in for the missing general items and fails the total.
test.each([
  [['1', '1', '4'], '1', '不合格', '不合格'],
  [['1', 1], undefined, '合格', '合格'],
  [['1'], '4', '合格', '不合格'],
  [[undefined], undefined, '', ''],
])('control results %j and the batch result %s', (results, mainFirstResult, zkResult, totalResult) => {
  const targets = results.map((result, index) => control(`c${index}`, result));
  const { views } = batchDetail(batch([matter(2, ...targets)], { mainFirstResult }));
  expect(views[2]).toMatchObject({ zkResult, totalResult });
  expect(views[1]).toMatchObject({ zkResult: '', totalResult: '', groups: [] });
});

// A re-check of 0 is a refusal and a rate of 0 shows as "0%", whereas an empty to_Result means no
// re-check.
test.each([
  [{ result: '1', to_Result: 0, rate: 0.29, to_Rate: 0 }, '不合格 合格 0% 29%'],
  [{ result: 4, to_Result: '', rate: 0.85674 }, '不合格 - 85.67% -'],
  [{}, '- - - -'],
])('a target with %j', (fields, expected) => {
  // Roles 16 and 32 share view 8 but are different roles, so the pass by 16 must not appear as a
  // first check, not even when 32 has found nothing.
  const matters = [matter(16, general('g', { result: 1, to_Result: 1, rate: 1 })), matter(32, general('g', fields))];
  const [{ result, firstResult, rate, firstRate }] = batchDetail(batch(matters)).views[8].ybtargets;
  expect([result, firstResult, rate, firstRate].join(' ')).toBe(expected);
});

test('a second matter of a role is its re-check', () => {
  const { zkResult, zktargets } = batchDetail(batch([matter(1, control('c', 4)), matter(1, control('c', 1))])).views[1];
  expect([zkResult, zktargets[0].result, zktargets[0].firstResult]).toEqual(['合格', '合格', '不合格']);
});

test('a re-check within the record decides the control items, as it does their rate', () => {
  // The to_Result of 1 outweighs the 4, and the last percentage, 1, is preferred to the first,
  // 0.5.
  const { zkResult, zkRate } = batchDetail(
    batch([matter(1, control('c', 4, { to_Result: 1 }))], {
      superControlFirstPercent: 0.5,
      superControlLastPercent: 1,
    }),
  ).views[1];
  expect([zkResult, zkRate]).toEqual(['合格', '100.00%']);
});

test("a role's line leads to its own points, and the third party is read with the upper levels", () => {
  // The matterId shows which role's record a line has kept.
  const rated = (role: number, rate: number) => matter(role, general('g', { rate, matterId: `m${role}` }));
  const { views } = batchDetail(batch([rated(2, 1), rated(1, 0.8), rated(4, 0.6)]));
  const lineOf = (role: number) => [views[role].ybtargets[0].rate, views[role].ybtargets[0].record?.matterId];
  expect([2, 1, 64, 8].map(lineOf)).toEqual([
    ['100%', 'm2'],
    ['80%', 'm1'],
    ['60%', 'm4'],
    ['-', undefined],
  ]);
});

test('each party has its own fields and its preferred date', () => {
  // Without matters, verdicts and rates can come only from the batch's own fields.
  const { views } = batchDetail(
    batch([], {
      partyAFirstDate: 'first',
      partyALastDate: 'last',
      partyControlFirstPercent: 0.85674,
      partyFirstResultPercent: 0.5,
      partyLastResultPercent: 0.8,
      thirdFirstDate: 'first',
      thirdLastDate: 'last',
    }),
  );
  expect(views[8]).toMatchObject({ date: 'first', zkRate: '85.67%', ybRate: '80.00%' });
  expect(views[64]).toMatchObject({ date: 'last', zkRate: '', ybRate: '' });
});

test('the upper levels are one role, whose photos lie under 8 or 64, also for an item without points', () => {
  const checked = batch([matter(128, control('c', 1)), matter(32)]);
  const { views } = batchDetail(checked);
  expect(views[64].groups).toEqual(['biz16384-att-B-8-m128', 'biz16384-att-B-64-m128']);
  expect(views[64].zktargets[0].groups).toEqual(['biz16384-att-B-8-c', 'biz16384-att-B-64-c']);
  // The target is still listed for role 8, whose matter has no targets, but without photo groups.
  expect(views[8].zktargets[0].groups).toEqual([]);
  // 16 finds the matter of 32, and 64 that of 128. The third party, 4, finds none: mattersOfRole
  // doesn't join it with the upper levels as the views do.
  expect([16, 64, 4].map((role) => mattersOfRole(checked, role).length)).toEqual([1, 1, 0]);
});
