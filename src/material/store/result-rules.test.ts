/*
 * Table-driven checks of how the codes of several lines become one, whichever order they come in.
 */
import { getSate, getStatus } from './result-rules';

// An empty list gives 1, while 256, which has no rank, stops 1 from standing for all.
it.each<[number[], number | undefined]>([
  [[4, 1], 4],
  [[2, 32], 32],
  [[1, 8, 2], 2],
  [[64, 8], 8],
  [[64, 16], 16],
  [[1, 64], 64],
  [[1, 1], 1],
  [[], 1],
  [[1, 256], undefined],
])('sums the results %j up as %s', (results, status) => {
  expect(
    getStatus(
      results.map((superStatus) => ({ superStatus })),
      'superStatus',
    ),
  ).toBe(status);
});

it.each<[number[], number | undefined]>([
  [[1, 2, 4], 4],
  [[1, 2], 2],
  [[], 1],
  [[1, 0], undefined],
])('sums the states %j up as %s', (states, state) => {
  expect(getSate(states.map((state) => ({ state })))).toBe(state);
});
