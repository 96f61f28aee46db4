/*
 * Checks the pass rate and the verdict together: a required rate of 0 falls back to 80, so 3 of 4
 * fall short, and a single burst outweighs 99 passes.
 */
import { targetResult } from './target-result';

it.each([
  // points that pass, fail and burst, required rate, rate, result
  [4, 1, 0, undefined, 0.8, 1],
  [3, 1, 0, 0, 0.75, 4],
  [29, 21, 0, 58, 0.58, 1],
  [28, 22, 0, 58, 0.56, 4],
  [99, 0, 1, 80, 0.99, 4],
  [2, 1, 0, 66.6, 2 / 3, 1],
])('%d pass, %d fail, %d burst, %s %% required', (pass, fail, burst, required, rate, result) => {
  const points = [...Array(pass).fill(1), ...Array(fail).fill(2), ...Array(burst).fill(4)].map((code) => ({
    result: code,
  }));
  expect(targetResult(points, required)).toEqual({ rate, result });
});
