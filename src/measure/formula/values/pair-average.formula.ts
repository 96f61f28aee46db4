/*
 * Turns the values of a point into averages of two neighbours and judges these instead of the
 * values. The same averages feed the tags, which show the distance without a sign, and the
 * results, which need the sign for tolerances that differ above and below.
 */
import { PointResult } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { deviation, distance, isNumber, sum, writeTags } from '../deviation';
import { filled, numbersOf, type FormulaProvider } from '../formula-provider';
import { TargetFormula } from '../measure-codes';
import { exec } from '../tolerance';

/** Values are averaged in pairs; each average is judged by its deviation from the design value, the worst counts. */
export const PairAverageFormula: FormulaProvider = {
  formula: TargetFormula.PairAverage,
  together: 2,

  judge({ point, values, target, defaultResult }) {
    const averages = pairAverages(numbersOf(values));
    const design = point.limitValue;
    if (!averages.length || !isNumber(design)) return defaultResult;

    writeTags(
      point,
      averages.map((average) => ({ key: average, value: distance(average, design) })),
    );
    // With a design value of 10, an average of 8 goes in as -2, while its tag says 2.
    const results = averages.map((average) => exec(deviation(average, design), target, defaultResult));
    return Math.max(PointResult.Pass, ...results);
  },

  checkLeave: (point) => ({ confirm: !filled(point.values).length }),
};

/** An odd last value stands alone. */
function pairAverages(numbers: number[]): number[] {
  // Pairs start at even indexes: 10, 12, 15 becomes [10, 12] and [15], which average to 11 and 15.
  const pairs = numbers.flatMap((_, index) => (index % 2 ? [] : [numbers.slice(index, index + 2)]));
  return pairs.map((pair) => Velmor.math.div(sum(pair), pair.length));
}
