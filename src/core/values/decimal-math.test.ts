/*
 * Pins the results of `math` to the exact digit: `toBe` allows no tolerance and, comparing like
 * `Object.is`, takes NaN as equal to NaN.
 */
import { math } from './decimal-math';

it.each([
  [math.add(0.1, 0.2), 0.3],
  [math.sub(1000, 1000.3), 0.3],
  [math.sub('10', '-0.05'), -10.05],
  [math.mul(1.005, 100), 100.5],
  [math.mul(math.div(7, 12), 12), 7],
  [math.mul(math.div(58, 100), 100), 58],
  [math.div(0.3, 0.1), 3],
  [math.add(math.div(1, 3), math.div(2, 3)), 1],
  [math.mul(1e-7, 3), 3e-7],
  [math.add(1e21, 1e21), 2e21],
  [math.add(null, '1.10'), 1.1],
  [math.mul('abc', 2), NaN],
])('calculates like a person with pencil and paper: %d is %d', (result, expected) => {
  expect(result).toBe(expected);
});
