/*
 * Takes the numbers of one point, judges their spread and records a deviation for each of them.
 * The judging function is wrapped in `blockByBlock`, while the check on leaving looks at all slots
 * of the point together.
 */
import { getDistinct, spread, writeTags } from '../deviation';
import { filled, hasCountChoice, numbersOf, type FormulaProvider } from '../formula-provider';
import { TargetFormula } from '../measure-codes';
import { blockByBlock } from '../secondaries';
import { exec } from '../tolerance';

/** The spread between the values of one point. */
export const ValuesSpreadFormula: FormulaProvider = {
  formula: TargetFormula.ReferenceSpread | TargetFormula.ValuesSpread,
  together: 4,
  mergedAlone: true,

  // A single value has nothing to be compared with.
  minimumValues: () => 2,

  judge: blockByBlock(({ point, values, target, defaultResult }) => {
    const numbers = numbersOf(values);
    if (!numbers.length) return defaultResult;

    point.compareValue = spread(numbers);
    writeTags(
      point,
      numbers.map((number) => ({ key: number, value: String(getDistinct(number, target, numbers)) })),
    );
    return exec(point.compareValue, target, defaultResult);
  }),

  checkLeave(point, { target, checkfull }) {
    const count = filled(point.values).length;
    // An untouched point counts as incomplete only under `checkfull`; a partly filled one does so
    // in either case.
    const isIncomplete = count < point.values.length && (checkfull || count > 0);
    // With three slots, one value asks for confirmation, whereas two are enough for a spread and
    // ask only where the target offers a choice of counts.
    return { confirm: isIncomplete && (count < 2 || hasCountChoice(target)) };
  },
};
