/*
 * Judges groups of single-valued points by the distance between their smallest and largest number.
 * With a tolerance of 5, a spread of 9 fails, and it bursts once a factor of 1.5 puts the limit at
 * 7.5. A lone point has a spread of 0 and passes.
 */
import { measuredPoints } from '../measured-points';

it.each([
  // first values of the group, burst factor, results
  [['10', '12', '15'], '', [1, 1, 1]],
  [['10', '12', '19'], '', [2, 2, 2]],
  [['10', '12', '19'], 1.5, [4, 4, 4]],
  [['10'], '', [1]],
  [['10.3', '10', '15.3'], '', [2, 2, 2]],
  [['120000', '120004'], '', [1, 1]],
  [['-20000', '-20004'], '', [1, 1]],
])('the spread of %j within 5, burst factor %j, gives %j', (values, maxRate, results) => {
  const target = { formula: 32, warpOperate: 2, warpValue: '5', maxRate };
  const points = measuredPoints(
    target,
    values.map((value) => ({ values: [value] })),
  );
  expect(points.map(({ result }) => result)).toEqual(results);
});

it('judges a group by its own measured points, and a burst reaches those without a value', () => {
  const points = measuredPoints({ formula: 4, flags: 0, warpOperate: 2, warpValue: '5', maxRate: 1 }, [
    { values: ['10'] },
    { values: ['11'], groupIndex: 2 },
    { values: ['30'], dataType: 2 },
    { values: [''] },
    { values: ['16'] },
  ]);
  // Only 10 and 16 count here: their spread of 6 exceeds 5, and a factor of 1 leaves no room
  // between failing and bursting. The 11 belongs to another group, and the 30 is left out of the
  // spread yet receives the burst.
  expect(points.map(({ result }) => result)).toEqual([4, 1, 4, 4, 4]);
  expect(points[4]).toMatchObject({ compareValue: 6, groupId: '[{"key":"16","value":"0"}]' });
});
