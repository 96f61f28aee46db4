/*
 * Judges single points by the spread of their own values, with blank values left out. Within 3 and
 * with a burst factor of 2, a spread of 3 passes, 3.5 fails and 7 bursts because it exceeds 6.
 */
import { measuredPoints } from '../measured-points';

const within3 = { formula: 72, warpOperate: 2, warpValue: '3', maxRate: 2 };

it.each([
  [['5', '5', '8'], 1, 3],
  [['5', '', '8.5'], 2, 3.5],
  [['5', '12'], 4, 7],
  [['10.3', '10', '13.1'], 2, 3.1],
])('the spread of %j within 3 gives %d', (values, result, compareValue) => {
  expect(measuredPoints(within3, [{ values }])[0]).toMatchObject({ result, compareValue });
});

// The repeated 5 gives a single entry, so entries go by distinct value and not by slot.
it('keeps one deviation for each value', () => {
  const [point] = measuredPoints(within3, [{ values: ['5', '5', '8'] }]);
  expect(JSON.parse(point.groupId!)).toEqual([
    { key: 5, value: '0' },
    { key: 8, value: '3' },
  ]);
});
