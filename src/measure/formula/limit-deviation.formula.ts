/*
 * Judges measured values by how far they lie from a design value and leaves the unsigned
 * deviations in the point's groupId for display. A plain point has its design value in limitValue;
 * a merged one carries a design value at the head of each secondary's block, tested by that
 * secondary's tolerance.
 */
import { PointResult } from '@app/api/v2/batch.model';
import { deviation, distance, isNumber, writeTags } from './deviation';
import { isMerged, isUnfinished, numbersOf, type FormulaProvider, type Judgement } from './formula-provider';
import { TargetFormula } from './measure-codes';
import { leadingNumber } from './read-number';
import { secondaryBlocks } from './secondary-blocks';
import { secondaryTolerance } from './secondary-tolerance';
import { exec } from './tolerance';

/**
 * The deviation from the design value: that of the value farthest from it; in a merged point, that of each value, and
 * the first that does not pass decides.
 */
export const LimitDeviationFormula: FormulaProvider = {
  formula: TargetFormula.LimitDeviation,
  together: 3,

  judge: (judgement) => (isMerged(judgement.target) ? judgeBlocks(judgement) : judgeValues(judgement)),

  checkLeave: (point, { checkfull }) => ({ confirm: isUnfinished(point, checkfull) }),
};

function judgeValues({ point, values, target, defaultResult }: Judgement): number {
  const numbers = numbersOf(values);
  const design = point.limitValue;
  // A limitValue held as text counts as no design value; groupId and compareValue then stay as
  // they were.
  if (!numbers.length || !isNumber(design)) return defaultResult;

  writeTags(
    point,
    numbers.map((number) => ({ key: number, value: distance(number, design) })),
  );
  const ofLowest = deviation(Math.min(...numbers), design);
  const ofHighest = deviation(Math.max(...numbers), design);
  // The sign is kept: 8 and 11 against 10 give -2 and 1, so -2 is judged. On a tie, as with 9 and
  // 11, the higher one wins.
  point.compareValue = Math.abs(ofLowest) > Math.abs(ofHighest) ? ofLowest : ofHighest;
  return exec(point.compareValue, target, defaultResult);
}

function judgeBlocks({ point, target }: Judgement): number {
  let result: number = PointResult.Pass;
  const tags = secondaryBlocks(point, target).map(({ secondary, slots: [designText, ...measured] }) => {
    const design = leadingNumber(designText);
    // The empty list holds the block's place, so that the tags stay aligned with the secondaries.
    if (!isNumber(design)) return [];

    const tolerance = secondaryTolerance(secondary, target);
    const values = measured.filter((text) => isNumber(leadingNumber(text)));
    for (const text of values) {
      // A worse value further on does not replace the first result that is no pass.
      if (result !== PointResult.Pass) break;
      result = exec(deviation(leadingNumber(text), design), tolerance, PointResult.Pass);
    }
    return values.map((text) => ({ key: text, value: distance(leadingNumber(text), design) }));
  });
  point.groupId = JSON.stringify(tags);
  return result;
}
