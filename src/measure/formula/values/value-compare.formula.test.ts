/*
 * Checks the worst result and the value kept beside it, which is the last number even where an
 * earlier one was worse.
 */
import { measuredPoints } from '../measured-points';

const within5 = { formula: 2, warpOperate: 2, warpValue: '5', maxRate: 1.5 };

it.each([
  // values, result, value last judged
  [['3'], 1, 3],
  [['3', '偏大', '7'], 2, 7],
  [['8', '3'], 4, 3],
  [['偏大'], 9, undefined],
])('%j within 5 gives %d', (values, result, compareValue) => {
  // The default of 9 can't be mistaken for a judgement.
  const [point] = measuredPoints(within5, [{ values }], { defaultResult: 9 });
  expect(point).toMatchObject({ result });
  expect(point.compareValue).toBe(compareValue);
});
