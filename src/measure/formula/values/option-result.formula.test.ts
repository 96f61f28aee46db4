/*
 * Checks through measuredPoints that 4 outranks 2, and that an empty value passes.
 */
import { measuredPoints } from '../measured-points';

it.each([
  [['1', '2', '4'], 4],
  [['1', '2'], 2],
  [['1'], 1],
  [[''], 1],
])('the worst of %j is %d', (values, result) => {
  expect(measuredPoints({ formula: 8192 }, [{ values }])[0].result).toBe(result);
});
