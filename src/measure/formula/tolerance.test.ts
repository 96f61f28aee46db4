/*
 * Pins down where passing turns into failing and failing into a burst, for each operator, for
 * ranges and for input that cannot be judged. Quantities sit on or just beside each bound, since a
 * change from a strict to an inclusive comparison would show only there.
 */
import { exec } from './tolerance';

const PASS = 1;
const FAIL = 2;
const BURST = 4;
/**
 * Differs from the three real results, so a row can tell that the default was handed back.
 */
const DEFAULT = 0;

type Row = [operator: number | string | null, tolerance: string, burstFactor: number | string, ...[number, number][]];

// An upper bound above 0 is multiplied by the burst factor and a lower one divided: 5 by 1.5 gives
// 7.5, and 6 by 1.5 gives 4. Below 0 it is the reverse, so "at most -5" with a factor of 2 bursts
// from -2.5 upwards.
it.each<Row>([
  // operator, tolerance, burst factor, [quantity, result]...
  [1, '5', '', [4.9, PASS], [5, FAIL]],
  [2, '5', '', [5, PASS], [5.1, FAIL]],
  [4, '5', '', [5.1, PASS], [5, FAIL]],
  [8, '5', '', [5, PASS], [4.9, FAIL]],

  [1, '5', '1.5', [7.4, FAIL], [7.5, BURST]],
  [2, '5', '1.5', [7.5, FAIL], [7.6, BURST]],
  [4, '6', 1.5, [4.1, FAIL], [4, BURST]],
  [8, '6', 1.5, [4, FAIL], [3.9, BURST]],
  [1, '-5', 2, [-6, PASS], [-5, FAIL], [-2.5, FAIL], [-2.4, BURST]],
  [2, '-5', 2, [-5, PASS], [-4, FAIL], [-2.5, BURST], [-2, BURST]],
  [4, '-5', 2, [-4, PASS], [-5, FAIL], [-10, FAIL], [-10.1, BURST]],
  [8, '-5', 2, [-5, PASS], [-9.9, FAIL], [-10, BURST]],
  [2, '0', 2, [0, PASS], [0.1, BURST]],
  [2, '0.1', 3, [0.3, FAIL], [0.31, BURST]],
  [2, '5', 0, [5, PASS], [5.1, BURST]],

  ['16', '-3,3', '', [3, PASS], [-3, PASS], [3.01, FAIL], [-3.01, FAIL]],
  [16, '3,-3', 2, [3, PASS], [6, FAIL], [6.5, BURST], [-6, FAIL], [-6.5, BURST]],
  [16, '0,3', 2, [0, PASS], [-0.1, BURST], [6, FAIL]],
  [16, '2,4', 2, [1, FAIL], [0.9, BURST], [8, FAIL], [8.1, BURST]],
  [16, '-3,3', 0, [3, PASS], [3.1, BURST]],
  [16, '5', '', [5, DEFAULT], [100, DEFAULT]],

  // A range is no range when it is written double, and 16 is no comparison.
  ['16|16', '-3,3', '', [0, DEFAULT], [100, DEFAULT]],
  ['2|4', '5', '', [5, PASS], [6, FAIL]],
  [2, 'mm', '', [5, DEFAULT]],
  [32, '5', '', [5, DEFAULT]],

  [null, '5', '', [100, PASS]],
  [0, '5', '', [100, PASS]],
  [2, '', '', [100, PASS]],
  [2, '  ', '', [100, PASS]],
  [2, '5', '', [NaN, FAIL]],
])('operator %s, tolerance %j, burst factor %j', (warpOperate, warpValue, maxRate, ...cases) => {
  for (const [quantity, result] of cases) {
    // The quantity is compared along with its result so that a failing row names the quantity
    // concerned.
    expect([quantity, exec(quantity, { warpOperate, warpValue, maxRate }, DEFAULT)]).toEqual([quantity, result]);
  }
});

// The record is kept in a variable because `exec` writes the tidied text back into it. Full-width
// signs, spaces and the unit must be gone before 3.5 can be tested against -3 to 3.
it.each(['－3， 3 mm', '−3,3'])('tidies the tolerance %j in the record', (warpValue) => {
  const record = { warpOperate: 16, warpValue };
  expect(exec(3.5, record, DEFAULT)).toBe(FAIL);
  expect(record.warpValue).toBe('-3,3');
});
