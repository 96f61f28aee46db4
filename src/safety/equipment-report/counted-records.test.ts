/*
 * Checks that a place loses the prefix, shows a dash when nothing is left, and stays whole in
 * another phase.
 */
import { withinPhase, type AcceptanceRow } from './counted-records';

it.each([
  ['临江花园一期1#楼', '1#楼'],
  ['临江花园一期', '-'],
  ['临江花园二期4#楼', '临江花园二期4#楼'],
])('within 临江花园一期 the place %s reads %s', (regionName, shown) => {
  expect(withinPhase([{ regionName } as AcceptanceRow], '临江花园一期')[0].regionName).toBe(shown);
});
