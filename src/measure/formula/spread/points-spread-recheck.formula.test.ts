/*
 * Checks that a failed group spread is reconsidered point by point, but a burst is not: 1, 2 and 9
 * spread over 8, which fails only the 9, until a factor of 1.5 sets the burst limit at 7.5.
 */
import { measuredPoints } from '../measured-points';

it.each([
  // first values of the group, burst factor, results
  [['1', '2', '6'], '', [1, 1, 1]],
  [['1', '2', '9'], '', [1, 1, 2]],
  [['1', '2', '9'], 1.5, [4, 4, 4]],
])('the group %j within 5, burst factor %j, gives %j', (values, maxRate, results) => {
  const target = { formula: 2048, warpOperate: 2, warpValue: '5', maxRate };
  const points = measuredPoints(
    target,
    values.map((value) => ({ values: [value] })),
  );
  expect(points.map(({ result }) => result)).toEqual(results);
});
