/*
 * Reads the number at the start of each value and judges it directly, without a design value. The
 * judge is wrapped by blockByBlock, and leaving a point is checked only for the formula with
 * several values.
 */
import { Velmor } from '@app/core/velmor';
import { isNumber } from '../deviation';
import { filled, hasCountChoice, type FormulaProvider } from '../formula-provider';
import { TargetFormula } from '../measure-codes';
import { leadingNumber } from '../read-number';
import { blockByBlock } from '../secondaries';
import { exec } from '../tolerance';

/** Each value is compared with the tolerance: the worst result counts. */
export const ValueCompareFormula: FormulaProvider = {
  formula: TargetFormula.ValueCompare | TargetFormula.ValuesCompare,
  together: 4,
  mergedAlone: true,

  minimumValues: (formula) =>
    formula === TargetFormula.ValuesCompare ? Number(Velmor.config.get('check:formula:16') ?? 0) : 0,

  judge: blockByBlock(({ point, values, target, defaultResult }) => {
    // Text without a leading number is skipped, not failed.
    const numbers = values.map(leadingNumber).filter(isNumber);
    if (!numbers.length) return defaultResult;

    // This is the last number, not the worst: 8 and 3 keep 3 beside the result of 8.
    point.compareValue = numbers.at(-1);
    return Math.max(...numbers.map((number) => exec(number, target, defaultResult)));
  }),

  checkLeave(point, { target, formula, checkfull }) {
    if (formula === TargetFormula.ValueCompare || !checkfull) return {};
    const count = filled(point.values).length;
    // With no value filled in, remove is set; with some missing, confirmation depends on the
    // target's count choice.
    return { remove: !count, confirm: hasCountChoice(target) && count < point.values.length };
  },
};
