/*
 * Compares each number of a point with one tolerance and returns the highest result code. The
 * tolerance is chosen anew for each point, from the secondary it measures or from the target, and
 * is passed on without being stored in the target.
 */
import type { ToleranceRecord } from '@app/api/v2/library.model';
import { Velmor } from '@app/core/velmor';
import { isNumber } from './deviation';
import { filled, hasCountChoice, type FormulaProvider, type Judgement } from './formula-provider';
import { TargetFormula } from './measure-codes';
import { leadingNumber } from './read-number';
import { secondaryTolerance } from './secondary-tolerance';
import { exec } from './tolerance';

/** Each value is compared with the tolerance: the worst result counts. */
export const ValueCompareFormula: FormulaProvider = {
  formula: TargetFormula.ValueCompare | TargetFormula.ValuesCompare,
  together: 4,
  mergedAlone: true,

  // Only the formula for several values has a minimum; it comes from the configuration and is 0
  // when not set.
  minimumValues: (formula) =>
    formula === TargetFormula.ValuesCompare ? Number(Velmor.config.get('check:formula:16') ?? 0) : 0,

  judge(judgement) {
    const { point, values, defaultResult } = judgement;
    const numbers = values.map(leadingNumber).filter(isNumber);
    if (!numbers.length) return defaultResult;

    const tolerance = toleranceOf(judgement);
    // This is the last number, not the one that decided the result.
    point.compareValue = numbers.at(-1);
    return Math.max(...numbers.map((number) => exec(number, tolerance, defaultResult)));
  },

  checkLeave(point, { target, formula, checkfull }) {
    // A point of the single-value formula may be left in any state, and so may the other kind
    // unless `checkfull` is set.
    if (formula === TargetFormula.ValueCompare || !checkfull) return {};
    const count = filled(point.values).length;
    // An empty point is removed; a partly filled one needs confirmation only where the target
    // offers a choice of counts.
    return { remove: !count, confirm: hasCountChoice(target) && count < point.values.length };
  },
};

function toleranceOf({ point, target, bySecondary }: Judgement): ToleranceRecord {
  // A merged target holds several secondaries in one point, so no single secondary could be picked
  // by the point's description.
  if (!bySecondary || !target.childCount || target.childMerge) return target;
  const secondary = target.secondaries?.find(({ name }) => name === point.description);
  // A description that matches no secondary falls back to the tolerance of the target.
  return secondary ? secondaryTolerance(secondary, target) : target;
}
