import { PointResult } from '@app/api/v2/checks/batch.model';
import { deviation, distance, isNumber, writeTags, type DeviationTag } from '../deviation';
import { hasDesignValue, isUnfinished, numbersOf, type FormulaProvider, type Judgement } from '../formula-provider';
import { TargetFormula } from '../measure-codes';
import { leadingNumber } from '../read-number';
import { isMerged, secondaryBlocks } from '../secondaries';
import { exec } from '../tolerance';

/**
 * The deviation from the design value: that of the value farthest from it; in a merged point, that of each value, and
 * the worst result counts.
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
  const ofLowest = deviation(Math.min(...numbers), design);
  const ofHighest = deviation(Math.max(...numbers), design);
  point.compareValue = Math.abs(ofLowest) > Math.abs(ofHighest) ? ofLowest : ofHighest;
  return exec(point.compareValue, target, defaultResult);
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
