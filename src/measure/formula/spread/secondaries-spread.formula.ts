/*
 * Judges how far values lie apart and how far each lies from the design value, for a plain point
 * or for a merged one. A plain point takes its design value from `limitValue` and its values from
 * the judgement; a merged point is cut into blocks, each with its own design value and tolerances.
 * Both ways keep the highest result code, which works because pass, fail and burst are 1, 2 and 4.
 */
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { ToleranceRecord } from '@app/api/v2/checks/library.model';
import { deviation, distinctTags, isNumber, shownDeviation, spread, writeTags, type DeviationTag } from '../deviation';
import { hasDesignValue, isUnfinished, numbersOf, type FormulaProvider, type Judgement } from '../formula-provider';
import { TargetFormula } from '../measure-codes';
import { leadingNumber } from '../read-number';
import { isMerged, secondaryBlocks, secondaryTolerance } from '../secondaries';
import { exec } from '../tolerance';
import { twoTolerances } from '../two-tolerances';

/**
 * The spread of a point's values by the first tolerance, then their deviations from the design value by the second. A
 * merged point is judged secondary by secondary, and the worst result counts.
 */
export const SecondariesSpreadFormula: FormulaProvider = {
  formula: TargetFormula.SecondariesSpread,
  together: 3,
  mergedAlone: true,

  judge: (judgement) => (isMerged(judgement.target) ? judgeBlocks(judgement) : judgeValues(judgement)),

  checkLeave: (point, { checkfull }) => ({ confirm: isUnfinished(point, hasDesignValue(point), checkfull) }),
};

function judgeValues({ point, values, target, defaultResult }: Judgement): number {
  const numbers = numbersOf(values);
  if (!numbers.length) return defaultResult;

  const design = point.limitValue;
  // The split yields new records, so the tidying done by `exec` does not reach the double
  // tolerance text of the target.
  const [spreadTolerance, designTolerance] = twoTolerances(target);
  writeTags(point, tagsOf(numbers, design, spreadTolerance));

  point.compareValue = spread(numbers);
  let worst = exec(point.compareValue, spreadTolerance, defaultResult);
  // No deviation can be worse than a burst, so the loop is skipped and the spread stays as the
  // quantity shown.
  if (worst === PointResult.Burst || !isNumber(design) || !designTolerance) return worst;

  for (const number of values.map(leadingNumber).filter(isNumber)) {
    const fromDesign = deviation(number, design);
    const result = exec(fromDesign, designTolerance, defaultResult);
    // The strict comparison keeps the earlier quantity on a tie. For 8 and 13.1 against 10, the
    // spread of 5.1 fails and the deviation of 3.1 fails too, so 5.1 stays in `compareValue`.
    if (result > worst) {
      worst = result;
      point.compareValue = fromDesign;
    }
  }
  return worst;
}

/** The design value of a secondary counts among its values. */
function judgeBlocks({ point, target, defaultResult }: Judgement): number {
  // Starting from a pass means that a point in which no secondary has a design value passes
  // instead of getting the default result.
  let result: number = PointResult.Pass;
  const tags: DeviationTag[][] = [];
  for (const { secondary, slots } of secondaryBlocks(point, target)) {
    const design = leadingNumber(slots[0]);
    // The first slot is kept among the numbers, so 10 followed by 15.5 and 15.5 has a spread of
    // 5.5, not 0. Its own deviation is 0.
    const numbers = slots.map(leadingNumber).filter(isNumber);
    const [spreadTolerance, designTolerance] = twoTolerances(secondaryTolerance(secondary, target));
    // The tags are added before a block without a design value is skipped, which keeps one list
    // for each secondary, in their order.
    tags.push(distinctTags(tagsOf(numbers, design || undefined, spreadTolerance)));
    if (!isNumber(design)) continue;

    if (spreadTolerance.warpOperate && spreadTolerance.warpValue) {
      const ofSpread = spread(numbers);
      const spreadResult = exec(ofSpread, spreadTolerance, defaultResult);
      // Among merged blocks `compareValue` holds only spreads. It is replaced when this spread is
      // at least as bad as everything judged so far, including the deviations of earlier blocks.
      if (spreadResult >= result) point.compareValue = ofSpread;
      result = Math.max(result, spreadResult);
    }
    if (!designTolerance) continue;
    const fromDesign = numbers.map((number) => exec(deviation(number, design), designTolerance, defaultResult));
    // Unlike a plain point, a block goes through its deviations even after its spread has burst;
    // the maximum keeps the burst.
    result = Math.max(result, ...fromDesign);
  }
  // The nested lists are written as one JSON text, where a plain point has a single flat list.
  point.groupId = JSON.stringify(tags);
  return result;
}

function tagsOf(numbers: number[], design: unknown, tolerance: ToleranceRecord): DeviationTag[] {
  return numbers.map((number) => ({ key: number, value: shownDeviation(number, design, tolerance, numbers) }));
}
