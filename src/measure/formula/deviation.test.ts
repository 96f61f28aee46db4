/*
 * Checks the deviation that `getDistinct` gives one value within its group, with and without a
 * tolerance.
 */
import { getDistinct } from './deviation';

const within5 = { warpOperate: 2, warpValue: '5' };

// For 5 in the group that ends in 5.5, the result is the distance to 0, but with a `maxRate` of 1
// the distance to 5.5.
it.each([
  // value, its group, tolerance, deviation
  ['fewer values fail from the highest', 7, [1, 7, 8], within5, 1],
  ['fewer values fail from the lowest', 5, [0, 0, 5, 5, 5, 5.5], within5, 5],
  ['bursts do not count as failing', 5, [0, 0, 5, 5, 5, 5.5], { ...within5, maxRate: 1 }, 0.5],
  ['none fails: the nearer extreme, by all values', 3, [1, 3, 3, 9], {}, 2],
  ['none fails, equally near: the highest', 4, [2, 4, 6], {}, 2],
  ['0 is a value', 0, [0, 3], {}, 3],
  ['no decimal residue', 10.3, [10, 10.1, 10.3], {}, 0.3],
  ['missing and unreadable values are left out', 2, [2, null, NaN, 3], {}, 1],
  ['a missing value', null, [1, 2], {}, '$'],
])('%s', (_, value, group, tolerance, expected) => {
  expect(getDistinct(value, tolerance, group)).toBe(expected);
});
