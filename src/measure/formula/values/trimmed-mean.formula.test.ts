/*
 * Runs the trimmed mean through measuredPoints, with one value in each point, so that the points
 * of a call form the group.
 */
import { measuredPoints } from '../measured-points';

const within5 = { formula: 32768, warpOperate: 2, warpValue: '5', maxRate: 4 };

it.each([
  // first values of the group, trimmed mean, distances from it, results
  [['10', '11', '12', '30'], 11.5, [1.5, 0.5, 0.5, 18.5], [1, 1, 1, 2]],
  [['10', '11', '12', '40'], 11.5, [1.5, 0.5, 0.5, 28.5], [4, 4, 4, 4]],
  [['0.1', '0.2', '0.3', '0.4'], 0.25, [0.15, 0.05, 0.05, 0.15], [1, 1, 1, 1]],
  [['10', '11', '', '40'], 11, [1, 0, undefined, 29], [4, 4, 4, 4]],
  [['10', '40'], undefined, [undefined, undefined], [1, 1]],
])('the group %j has the mean %d', (values, mean, distances, results) => {
  const points = measuredPoints(
    within5,
    values.map((value) => ({ values: [value] })),
  );
  expect(points[0].limitValue).toBe(mean);
  expect(points.map(({ compareValue }) => compareValue)).toEqual(distances);
  expect(points.map(({ result }) => result)).toEqual(results);
});

// The mean is 11 and no distance exceeds 1, so the fourth point must lose its old 4 without being
// judged itself.
it('forgets a burst once its value is corrected, also where a point still waits for its value', () => {
  const points = measuredPoints(within5, [
    { values: ['10'], result: 4 },
    { values: ['11'], result: 4 },
    { values: ['12'], result: 4 },
    { values: [''], result: 4 },
  ]);
  expect(points.map(({ result }) => result)).toEqual([1, 1, 1, 1]);
});
