/*
 * Judges the group by its spread, then gives each point of a failed group a second chance by its
 * own deviation within the same tolerance. `compareValue` stays the spread of the group even where
 * the second test decides the result.
 */
import { PointResult } from '@app/api/v2/checks/batch.model';
import { getDistinct, isNumber, spread, writeTags } from '../deviation';
import { filled, groupNumbers, type FormulaProvider } from '../formula-provider';
import { TargetFormula } from '../measure-codes';
import { wholeNumber } from '../read-number';
import { exec } from '../tolerance';

/** The spread of the group; where it fails, a point whose own deviation is within the tolerance still passes. */
export const PointsSpreadRecheckFormula: FormulaProvider = {
  formula: TargetFormula.PointsSpreadRecheck,
  together: 1,

  judge({ point, values: [first], target, group, defaultResult }) {
    const numbers = groupNumbers(group);
    if (!numbers.length) return defaultResult;

    point.compareValue = spread(numbers);
    const result = exec(point.compareValue, target, defaultResult);
    const ownDeviation = getDistinct(wholeNumber(first), target, numbers);
    if (!isNumber(ownDeviation)) return result;

    writeTags(point, [{ key: wholeNumber(first), value: String(ownDeviation) }]);
    // Only a plain failure is tested again; a burst stands for every point, however small its own
    // deviation.
    return result === PointResult.Fail ? exec(ownDeviation, target, defaultResult) : result;
  },

  checkLeave: (point) => ({ confirm: !filled(point.values).length }),
};
