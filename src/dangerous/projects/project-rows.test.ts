/*
 * Pins the edge cases of the age text and the project filter.
 */
import { ageText, passes } from './project-rows';

// -0.4 rounds to -0, which still counts as zero seconds; -0.6 rounds to -1 and yields nothing.
it.each([
  [26 * 3600, '1天前'],
  [3600, '1小时前'],
  [59 * 60 + 59, '59分钟前'],
  [29.5, '30秒前'],
  [-0.4, '0秒前'],
  [-0.6, ''],
  [undefined, ''],
])('tells an age of %s seconds as "%s"', (seconds, text) => {
  const now = Date.now();
  expect(ageText(seconds === undefined ? undefined : new Date(now - seconds * 1000).toISOString(), now)).toBe(text);
});

// Status 3 has code 4: 4 & 4 passes, 4 & 3 is 0.
it.each([
  [1, 7, [], true],
  [2, 1, [], false],
  [3, 4, [], true],
  [3, 3, [], false],
  [1, 1, ['B', 'A1'], true],
  [1, 1, ['A'], true],
  [1, 1, ['A2'], false],
])('filters status %i by states %i and categories %j', (status, qualityState, ids, isShown) => {
  const category = ids.map((id) => ({ id, name: id }));
  expect(passes({ id: 'p', status, libCategoryId: 'A1' }, { qualityState, category })).toBe(isShown);
});
