/*
 * Gives each point the spread of its whole group as the quantity to judge, and tags it with its
 * own deviation. One provider serves two formulas, which differ only in what happens when a point
 * is left empty.
 */
import { PointResult } from '@app/api/v2/checks/batch.model';
import { getDistinct, spread, writeTags } from '../deviation';
import { filled, groupNumbers, type FormulaProvider } from '../formula-provider';
import { TargetFormula } from '../measure-codes';
import { wholeNumber } from '../read-number';
import { exec } from '../tolerance';

/** The spread between the points of a group, one value each; a burst makes every point of the group burst. */
export const PointsSpreadFormula: FormulaProvider = {
  formula: TargetFormula.MarkersSpread | TargetFormula.PointsSpread,
  together: 1,

  minimumValues: () => 1,

  judge({ point, values: [first], target, group, defaultResult }) {
    const numbers = groupNumbers(group);
    // A group without numbers has no spread, so the default result stands.
    if (!numbers.length) return defaultResult;

    point.compareValue = spread(numbers);
    writeTags(point, [{ key: first, value: String(getDistinct(wholeNumber(first), target, numbers)) }]);
    const result = exec(point.compareValue, target, defaultResult);
    if (result === PointResult.Burst) {
      // Writing to the members directly also reaches points that have no value of their own and
      // could not show the burst otherwise.
      for (const member of group) member.result = result;
    }
    return result;
  },

  checkLeave(point, { formula }) {
    const isEmpty = !filled(point.values).length;
    // An empty point is removed under the one formula, while the other asks for confirmation.
    return formula === TargetFormula.MarkersSpread ? { remove: isEmpty } : { confirm: isEmpty };
  },
};
