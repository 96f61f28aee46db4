/*
 * Runs the pair averages through measuredPoints with a tolerance of -3 to 3. In the first test 15
 * has no partner and is 5 off, so the point fails.
 */
import { measuredPoints } from '../measured-points';

const within3 = { formula: 16384, warpOperate: 16, warpValue: '-3,3', maxRate: '' };

it('judges the averages of pairs against the design value; an odd last value stands alone', () => {
  const [point] = measuredPoints(within3, [{ values: ['10', '12', '15'], limitValue: 10 }]);
  expect(point.result).toBe(2);
  expect(JSON.parse(point.groupId!)).toEqual([
    { key: 11, value: 1 },
    { key: 15, value: 5 },
  ]);
});

// 6 and 14 pass because only their average, 10, is judged. An average of 13 is exactly 3 off and
// still passes.
it.each([
  [['6', '14'], 10, 1],
  [['10.1', '10.3', '13', '13'], 10, 1],
  [['99'], null, 1],
])('%j against %j gives %d', (values, limitValue, result) => {
  expect(measuredPoints(within3, [{ values, limitValue }])[0].result).toBe(result);
});
