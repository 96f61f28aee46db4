/*
 * Types every sample text into its point one character at a time, judges the whole target after
 * each key, and compares the final results for forward and reversed order. Verdicts on half-typed
 * numbers must therefore leave no trace. A second table checks which tolerances make a target's
 * points take no numbers.
 */
import { TestBed } from '@angular/core/testing';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { MeasureFormulaV1Service } from '../formula/measure-formula-v1.service';
import { testSelection } from '../entry/test-selection';
import { judgePoints, takesNoNumbers } from './judge-points';

/**
 * Each rule of the first table is spread over this one. With formula 2, 9 gives 1, 11 gives 2 and
 * 16 gives 4, on either side of 10 and 10 × 1.5 = 15.
 */
const within10 = { warpOperate: 2, warpValue: '10', maxRate: 1.5 };

it.each<[Partial<LibraryTarget>, string, string]>([
  // rule, the texts of the points after each other, the results at last
  [{ formula: 32 }, '150 152 155 149 151', '1 1 1 1 1'],
  [{ formula: 32 }, '150 152 不合格 170', '4 4 2 4'],
  [{ formula: 4 }, '150 165', '2 2'],
  [{ formula: 2048 }, '150 152 165', '1 1 2'],
  [{ formula: 32768 }, '150 152 155 149 151', '1 1 1 1 1'],
  [{ formula: 2 }, '9 11 16', '1 2 4'],
  [{ formula: 16 }, '9 11 16', '1 2 4'],
  [{ formula: 2, childMerge: 1, secondaries: [{ name: '宽' }, { name: '高' }] }, '11', '2'],
])('%j judges %s typed key by key as %s, in any order', (rule, texts, results) => {
  const formulas = TestBed.inject(MeasureFormulaV1Service);
  const all = texts.split(' ');
  const judged = (order: number[]) => {
    const { local, data } = testSelection([{ ...within10, ...rule }]);
    const [value] = data.targetValues;
    // All points exist, still empty, before the first key, so an index means the same point in
    // both orders.
    all.forEach(() => local.newTargetValuePoint(value, '', ''));
    for (const index of order) {
      const point = value.values[index];
      // A verdict by eye is written directly; judging the other points later must leave this 2
      // alone.
      if (all[index] === '不合格') Object.assign(point, { values: [all[index]], result: 2 });
      else
        for (let length = 1; length <= all[index].length; length++) {
          // "150" arrives as "1", "15", "150", so the points are also judged with the far-off
          // values 1 and 15.
          point.values = [all[index].slice(0, length)];
          judgePoints(formulas, data.event.targets[0], value);
        }
    }
    return value.values.map(({ result }) => result).join(' ');
  };
  const order = [...all.keys()];
  expect([judged(order), judged(order.toReversed())]).toEqual([results, results]);
});

// Only tolerances on the kinds rule numbers out: a target's own tolerance, here 3, or none at all
// still lets them be typed.
it.each<[boolean, Partial<LibraryTarget>]>([
  [true, { secondaries: [{ name: '墙砖', warpValue: '0.5' }, { name: '石材' }] }],
  [false, { secondaries: [{ name: '墙砖', warpValue: '0.5' }], warpValue: '3' }],
  [false, { secondaries: [{ name: '墙砖' }] }],
])('that a point takes no numbers is %s for %j', (expected, rule) =>
  expect(takesNoNumbers({ formula: 2, ...rule })).toBe(expected),
);
