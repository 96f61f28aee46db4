/*
 * Judges a point in two stages, first by how far the numbers of its whole group lie apart, then by
 * how far its own first value lies from its design value. The double tolerance is split into one
 * record for each stage, and `compareValue` ends as the quantity that decided the result.
 */
import { PointResult } from '@app/api/v2/checks/batch.model';
import { deviation, isNumber, shownDeviation, spread, writeTags } from '../deviation';
import { groupNumbers, isUnfinished, type FormulaProvider } from '../formula-provider';
import { TargetFormula } from '../measure-codes';
import { leadingNumber, wholeNumber } from '../read-number';
import { exec } from '../tolerance';
import { twoTolerances } from '../two-tolerances';

/** The spread of the group by the first tolerance, then the point's deviation from its design value by the second. */
export const PointsSpreadLimitFormula: FormulaProvider = {
  formula: TargetFormula.PointsSpreadLimit,
  together: 1,

  judge({ point, values: [first], target, group, defaultResult }) {
    const numbers = groupNumbers(group);
    if (!numbers.length) return defaultResult;

    const design = point.limitValue;
    const [spreadTolerance, designTolerance] = twoTolerances(target);
    writeTags(point, [{ key: first, value: shownDeviation(wholeNumber(first), design, spreadTolerance, numbers) }]);

    point.compareValue = spread(numbers);
    const result = exec(point.compareValue, spreadTolerance, defaultResult);
    // A burst of the spread is final. Without a numeric design value or a second tolerance, the
    // spread alone decides.
    if (result === PointResult.Burst || !isNumber(design) || !designTolerance) return result;

    const fromDesign = deviation(leadingNumber(first), design);
    const designResult = exec(fromDesign, designTolerance, defaultResult);
    // A passing deviation must not hide a failed spread, so the spread's result and quantity stay.
    // With a spread of 6 over a limit of 5 and a deviation of 2 within 3, the point still fails by
    // 6.
    if (designResult === PointResult.Pass) return result;
    point.compareValue = fromDesign;
    return designResult;
  },

  checkLeave: (point, { checkfull }) => ({ confirm: isUnfinished(point, isNumber(point.limitValue), checkfull) }),
};
