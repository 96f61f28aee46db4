import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { ValueEntryRow } from '../entry/value-entry.model';
import { filled } from '../formula/formula-provider';
import { TargetFormula } from '../formula/measure-codes';
import type { MeasureFormulaService } from '../formula/measure-formula.service';

/**
 * What becomes of the current point when the user goes on. "incomplete" holds him back; "half" has values for some of
 * its targets and none for others; "empty" goes without a question.
 */
export type Leaving = 'free' | 'incomplete' | 'half' | 'empty';

export function checkLeaving(formulas: MeasureFormulaService, rows: ValueEntryRow[], checkfull: boolean): Leaving {
  const needed = rows.filter((row) => !row.isOptional || holdsValues([row]));
  if (!needed.length) return 'free';
  const { confirm, remove } = formulas.checkLeave(needed, null, needed[0].target.formula, checkfull);
  if (confirm) return 'incomplete';
  if (!remove) return 'free';
  return holdsValues(needed) ? 'half' : 'empty';
}

export function holdsValues(rows: ValueEntryRow[]): boolean {
  return rows.some(({ target, values: points }) => points.some((point) => isBegun(point, target)));
}

/** A value has been typed. A reference value doesn't count: it was carried over from the point before. */
export function isBegun({ values }: TargetValuePoint, { formula }: LibraryTarget): boolean {
  return filled(formula === TargetFormula.ReferenceSpread ? values?.slice(0, -1) : values).length > 0;
}

export function allPass(rows: ValueEntryRow[]): boolean {
  return rows.every(({ values }) => values.every(({ result }) => result === PointResult.Pass));
}

const { PassFail, MarkersSpread, Progress, Photo, PointPassFail, ValueCompare, ReferenceSpread, ValuesCompare } =
  TargetFormula;
const WITHOUT_POPUP: number[] = [PassFail, MarkersSpread, Progress, Photo, PointPassFail];
const WITH_STRIP: number[] = [ValueCompare, ReferenceSpread, ValuesCompare];

/** Whether the values are shown in a popup at the point, since the strip above the keys can't hold them. */
export function needsPopup(target?: LibraryTarget): boolean {
  if (!target || WITHOUT_POPUP.includes(target.formula)) return false;
  return !WITH_STRIP.includes(target.formula) || !!target.secondaries?.length || !!target.singleGroup2?.includes('/');
}
