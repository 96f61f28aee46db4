import { PointResult } from '@app/api/v2/checks/batch.model';
import { deviation, distance, isNumber, writeTags, type DeviationTag } from '../deviation';
import { hasDesignValue, isUnfinished, numbersOf, type FormulaProvider, type Judgement } from '../formula-provider';
import { TargetFormula } from '../measure-codes';
import { leadingNumber } from '../read-number';
import { isMerged, secondaryBlocks } from '../secondaries';
import { exec } from '../tolerance';

/**
 * The deviation of each value from the design value: the worst result counts, and of two equally bad ones that of the
 * value farther from it.
 */
export const LimitDeviationFormula: FormulaProvider = {
  formula: TargetFormula.LimitDeviation,
  together: 3,

  judge: (judgement) => (isMerged(judgement.target) ? judgeBlocks(judgement) : judgeValues(judgement)),

  checkLeave: (point, { checkfull }) => ({ confirm: isUnfinished(point, hasDesignValue(point), checkfull) }),
};

function judgeValues({ point, values, target, defaultResult }: Judgement): number {
  const numbers = numbersOf(values);
  const design = point.limitValue;
  if (!numbers.length || !isNumber(design)) return defaultResult;

  writeTags(
    point,
    numbers.map((number) => ({ key: number, value: distance(number, design) })),
  );
  // What lies between the extremes can't be worse than both: 3 below may fail where 9 above pass.
  const extremes = [Math.max(...numbers), Math.min(...numbers)].map((value) => deviation(value, design));
  const [farther, nearer] = extremes.sort((one, other) => Math.abs(other) - Math.abs(one));
  const [result, ofNearer] = [farther, nearer].map((quantity) => exec(quantity, target, defaultResult));
  point.compareValue = ofNearer > result ? nearer : farther;
  return Math.max(result, ofNearer);
}

/** Each secondary by its own tolerance, with no burst factor but its own. */
function judgeBlocks({ point, target }: Judgement): number {
  let result: number = PointResult.Pass;
  const tags: DeviationTag[][] = [];
  for (const { secondary, slots } of secondaryBlocks(point, target)) {
    const [design, ...measured] = slots;
    const secondaryTags: DeviationTag[] = [];
    for (const value of measured) {
      const fromDesign = deviation(leadingNumber(value), leadingNumber(design));
      if (!isNumber(fromDesign)) continue;
      secondaryTags.push({ key: value, value: Math.abs(fromDesign) });
      result = Math.max(result, exec(fromDesign, secondary, PointResult.Pass));
    }
    tags.push(secondaryTags);
  }
  point.groupId = JSON.stringify(tags);
  return result;
}
