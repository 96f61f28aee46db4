/*
 * Checks that a merged point is judged block by block, that the worst block decides and that each
 * block keeps its own deviations.
 */
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { measuredPoints } from './measured-points';

/**
 * 石材 has no burst factor and takes the target's 2, so it fails above 2 and gives 4 above 2 × 2 =
 * 4.
 */
const merged: Partial<LibraryTarget> = {
  childMerge: 1,
  warpOperate: 2,
  warpValue: '8',
  maxRate: 2,
  secondaries: [
    { name: '石材', warpOperate: 2, warpValue: '2', singleGroup: '2' },
    { name: '面砖', singleGroup: '2' },
  ],
};

it.each([
  // formula, the values of 石材 within 2 and of 面砖 within the target's 8, result
  [2, ['2', '1', '8', '7'], 1],
  [2, ['3', '1', '8', '7'], 2],
  [16, ['3', '1', '99', '7'], 4],
  [16, ['5', '1', '9', '7'], 4],
  [64, ['100', '102', '200', '208'], 1],
  [64, ['100', '103', '200', '208'], 2],
  [64, ['100', '102', '', ''], 1],
  // The last value is the reference of both.
  [8, ['100', '102', '104', '101'], 1],
  [8, ['100', '102', '104', '105'], 4],
])('merged secondaries of formula %i with %j: %i', (formula, values, result) => {
  expect(measuredPoints({ ...merged, formula }, [{ values }])[0].result).toBe(result);
});

it('keeps the deviations of a merged spread secondary by secondary', () => {
  // For 100 and 103 both extremes rank equal, and a tie measures from the highest: 3 and 0. The
  // empty block still leaves a list.
  const [point] = measuredPoints({ ...merged, formula: 64 }, [{ values: ['100', '103', '', ''] }]);
  expect(JSON.parse(point.groupId)).toEqual([
    [
      { key: 100, value: '3' },
      { key: 103, value: '0' },
    ],
    [],
  ]);
});
