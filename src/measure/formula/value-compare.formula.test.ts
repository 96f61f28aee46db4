/*
 * Checks values compared directly with a tolerance, with text such as 偏大 skipped. For 8 and 3
 * within 5, the 8 exceeds 7.5 and decides the burst, yet `compareValue` is 3, the last number.
 */
import type { LibraryTarget } from '@app/api/v2/library.model';
import { measuredPoints } from './measured-points';

const within5 = { formula: 2, warpOperate: 2, warpValue: '5', maxRate: 1.5 };

it.each([
  // values, result, value last judged
  [['3'], 1, 3],
  [['3', '偏大', '7'], 2, 7],
  [['8', '3'], 4, 3],
  [['偏大'], 9, undefined],
])('%j within 5 gives %d', (values, result, compareValue) => {
  const [point] = measuredPoints(within5, [{ values }], { defaultResult: 9 });
  expect(point).toMatchObject({ result });
  expect(point.compareValue).toBe(compareValue);
});

it('judges each point by the tolerance of the secondary that it measures, whichever was judged before', () => {
  const target: Partial<LibraryTarget> = {
    ...within5,
    childCount: 2,
    secondaries: [
      { name: '垂直度', warpOperate: 2, warpValue: '8', maxRate: 2 },
      { name: '平整度', warpOperate: 2, warpValue: '4' },
    ],
  };
  // The same 7 passes within 8, bursts within 4 because the target's factor of 1.5 allows only 6,
  // and fails the target's own 5 where no secondary is named. The last point shows that the
  // earlier ones left no tolerance behind.
  const points = ['垂直度', '平整度', '', '垂直度'].map((description) => ({ description, values: ['7'] }));
  expect(measuredPoints(target, points).map(({ result }) => result)).toEqual([1, 4, 2, 1]);
  expect(target.warpValue).toBe('5');
});
