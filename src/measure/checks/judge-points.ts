import { PointResult, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { isNumber } from '../formula/deviation';
import { isInFormula, TargetFormula } from '../formula/measure-codes';
import type { MeasureFormulaService } from '../formula/measure-formula.service';
import { leadingNumber } from '../formula/read-number';

/* Where a target is measured off the drawing, each of its points has one value and none has a design value. */

const F = TargetFormula;
const NEEDS_MORE =
  F.ReferenceSpread | F.ValuesSpread | F.PointsSpreadLimit | F.SecondariesSpread | F.LimitDeviation | F.PairAverage;

/** One value alone would always pass, so the user says himself whether a point passes. */
export function isJudgedByEye(formula: number): boolean {
  return isInFormula(formula, F.PointPassFail | NEEDS_MORE);
}

/** So does he where only the kinds of a target have a tolerance: no point here says which of them it is. */
export const takesNoNumbers = ({ formula, warpValue, secondaries }: Omit<LibraryTarget, 'id' | 'name'>): boolean =>
  isJudgedByEye(formula) || (!warpValue && !!secondaries?.some((kind) => kind.warpValue));

/** Judges all points of a target anew: one value can change the verdict on the others, and take it back. */
export function judgePoints(
  formulas: Pick<MeasureFormulaService, 'setResult'>,
  target: LibraryTarget,
  { targetId, values }: Pick<TargetValueRecord, 'targetId' | 'values'>,
): void {
  for (const point of values) if (!point.values[0]) point.result = PointResult.Pass;
  if (takesNoNumbers(target)) return;

  const measured = values.filter((point) => isNumber(leadingNumber(point.values[0])));
  const group = { targetId, values: measured };
  for (const point of measured) {
    // Named as the current marker, the point is judged with the one value that it has, and not taken away.
    const marker = { id: point.geomeryPointId };
    formulas.setResult(point, target, group, false, [group], PointResult.Pass, marker);
  }
}
