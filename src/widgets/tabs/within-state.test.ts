/*
 * Uses numbers that are their own states, so each row shows which bits fit.
 */
import { withinState } from './within-state';

it.each([
  [3, [1, 2, 3]],
  [4, [4]],
  [16, []],
  [0, [1, 2, 3, 4, 5]],
  [undefined, [1, 2, 3, 4, 5]],
])('the tab of state %s holds the states %j', (state, held) => {
  expect(withinState([1, 2, 3, 4, 5], state, (own) => own)).toEqual(held);
});
