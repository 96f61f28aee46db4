/*
 * Checks deviations from a design value, which keep their sign: the reported deviation is the one
 * that decides the result, not simply the largest. Single points take the design value from
 * `limitValue`, merged ones from the first slot of each secondary. For 6 and 13 against 10 the
 * deviations are -4 and 3, so the point fails by -4. Without a design value a point passes and
 * reports no deviation.
 */
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { measuredPoints } from '../measured-points';

const within3 = { formula: 4096, warpOperate: 16, warpValue: '-3,3', maxRate: 2 };

it.each([
  // values, design value, result, deviation judged
  [['8', '13'], 10, 1, 3],
  [['6', '13'], 10, 2, -4],
  [['7', '13'], 10, 1, 3],
  [['10.3', '3.9'], 10, 4, -6.1],
  [['0.1', '0.3'], 0, 1, 0.3],
  [['99'], '', 1, undefined],
])('%j against %j gives %d', (values, limitValue, result, compareValue) => {
  const [point] = measuredPoints(within3, [{ values, limitValue }]);
  expect([point.result, point.compareValue]).toEqual([result, compareValue]);
});

// A plain "at most 3" bounds only the upper side, so -9 passes, and beside it a deviation of 4 is
// the one that fails. With -5 to 10, 293 and 309 deviate by -7 and 9: the -7 is reported although
// 9 is larger, because only -7 lies outside.
it.each([
  // operator, tolerance, values against 300, result, deviation judged: each side has its own bound, or none
  [2, '3', ['291'], 1, -9],
  [2, '3', ['291', '304'], 2, 4],
  [16, '-5,10', ['293', '309'], 2, -7],
  [16, '-5,10', ['296', '309'], 1, 9],
])('operator %d, tolerance %s: %j gives %d', (warpOperate, warpValue, values, result, compareValue) => {
  const [point] = measuredPoints({ ...within3, warpOperate, warpValue }, [{ values, limitValue: 300 }]);
  expect(point).toMatchObject({ result, compareValue });
});

describe('merged', () => {
  const secondary = { warpOperate: 16, warpValue: '-1.5,1.5', singleGroup: '2' };
  const merged: Partial<LibraryTarget> = {
    ...within3,
    childMerge: 1,
    secondaries: [
      { name: '宽', ...secondary },
      { name: '高', ...secondary },
    ],
  };

  it('skips a secondary without a design value, and keeps the deviations secondary by secondary', () => {
    // The 3 and 4 go unjudged as their design value is blank. In the second block 12 deviates by 2
    // from 10, beyond 1.5 but within the doubled bound of 3, which makes a failure and not a
    // burst.
    const [point] = measuredPoints(merged, [{ values: ['', '3', '4', '10', '11', '12'] }]);
    expect(point.result).toBe(2);
    expect(JSON.parse(point.groupId!)).toEqual([
      [],
      [
        { key: '11', value: 1 },
        { key: '12', value: 2 },
      ],
    ]);
  });

  // The slots of a secondary are its design value plus its stated count, so counts of 1 and 2
  // split five slots into 10, 11 and 20, 21, 22. An open count such as "1/2" shares the slots
  // evenly, two each out of four or three each out of six. A blank burst factor on the secondaries
  // is expected to give a mere failure even for 99 against 20, although the target itself has a
  // factor of 2.
  it.each([
    // burst factors and numbers of values of 宽 and 高, their slots, result
    ['', '2', '2', ['10', '11', '11', '20', '21', '99'], 2],
    [2, '2', '2', ['10', '11', '11', '20', '21', '99'], 4],
    [2, '2', '2', ['10', '12', '11', '20', '21', '99'], 4],
    [2, '2', '2', ['10', '99', '12', '20', '21', '21'], 4],
    [2, '2', '2', ['10', '99'], 4],
    [2, '1', '2', ['10', '11', '20', '21', '22'], 2],
    [2, '3', '2', ['10', '11', '11', '20', '21', '99'], 4],
    [2, '1/2', '1/2', ['10', '11', '20', '21'], 1],
    [2, '1/2', '1/2', ['10', '11', '11', '20', '21', '99'], 4],
  ])('burst factor %j, %s and %s values, %j: %d', (maxRate, first, second, values, result) => {
    // Each row builds new secondaries, so the shared `merged` target stays unchanged between rows.
    const secondaries = merged.secondaries!.map((each, index) => ({
      ...each,
      maxRate,
      singleGroup: index ? second : first,
    }));
    expect(measuredPoints({ ...merged, secondaries }, [{ values }])[0].result).toBe(result);
  });
});
