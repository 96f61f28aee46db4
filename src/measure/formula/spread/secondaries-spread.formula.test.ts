/*
 * Covers both ways of judging values by a double tolerance: a single point against its own design
 * value, and a merged point whose slots are divided among secondaries. The spread may reach 5 and
 * deviations must stay within -3 to 3, so 9 and 13.1 against 10 pass by their spread of 4.1 but
 * fail by the deviation of 3.1.
 */
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { measuredPoints } from '../measured-points';

const double = { warpOperate: '2|16', warpValue: '5|-3,3' };

it.each([
  // values, design value, result, quantity it was judged by
  ['spread and deviations pass', ['9', '13'], 10, 1, 4],
  ['a deviation fails', ['9', '13.1'], 10, 2, 3.1],
  ['the first of equally bad deviations counts', ['5', '6', '14'], 10, 4, 9],
  ['no design value', ['9', '13'], '', 1, 4],
  ['the spread fails', ['8', '13.1'], 10, 2, 5.1],
])('single: %s', (_, values, limitValue, result, compareValue) => {
  const [point] = measuredPoints({ formula: 256, ...double, maxRate: 1.5 }, [{ values, limitValue }]);
  expect(point).toMatchObject({ result, compareValue });
});

describe('merged', () => {
  const merged: Partial<LibraryTarget> = {
    formula: 256,
    childMerge: 1,
    maxRate: 2,
    secondaries: [
      { name: '宽', singleGroup: '2', ...double },
      { name: '高', singleGroup: '2', ...double, maxRate: 1 },
    ],
  };

  // Each secondary takes three slots, its design value and two measured values. 高 overrides the
  // target's burst factor of 2 with 1, so its 24 against 20, a deviation of 4, bursts at once,
  // while the same deviation in 宽 only fails because it stays within 6.
  it.each([
    // design value and values of 宽, then of 高
    ['both pass', ['10', '11', '13', '20', '19', '21'], 1],
    ['a value of 宽 fails', ['10', '11', '14', '20', '19', '21'], 2],
    ['高 has a burst factor of its own', ['10', '11', '13', '20', '19', '24'], 4],
    ['the worst result counts', ['10', '11', '14', '20', '19', '99'], 4],
    ['a secondary without a design value is not judged', ['', '11', '99', '20', '19', '21'], 1],
    ['the design value counts in the spread', ['10', '15.5', '15.5', '20', '19', '21'], 2],
  ])('%s', (_, values, result) => {
    expect(measuredPoints(merged, [{ values }])[0].result).toBe(result);
  });

  // A secondary left blank still contributes an empty list, so the position of a list tells which
  // secondary it belongs to.
  it('keeps the deviations secondary by secondary', () => {
    const [point] = measuredPoints(merged, [{ values: ['10', '11', '13', '', '', ''] }]);
    expect(JSON.parse(point.groupId!)).toEqual([
      [
        { key: 10, value: '0' },
        { key: 11, value: '1' },
        { key: 13, value: '3' },
      ],
      [],
    ]);
  });
});
