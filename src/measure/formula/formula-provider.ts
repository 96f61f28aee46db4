import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { isValue } from '@app/core/local/modules/measured-matter';
import { isNumber } from './deviation';
import { wholeNumber } from './read-number';

/** One rule of judging: what the points of a target with these formula bits are measured by. */
export interface FormulaProvider {
  /** The bits of `TargetFormula` that the rule serves. */
  readonly formula: number;
  /** How many targets can be measured side by side. */
  readonly together: number;
  /** Targets with merged secondaries are measured alone. */
  readonly mergedAlone?: boolean;
  /** Points with fewer values are removed. */
  minimumValues?(formula: number): number;
  /**
   * Answers the point's result, and writes into the point the quantity it was judged by and the deviations to show;
   * some rules judge the other points of its group too.
   */
  judge(judgement: Judgement): number;
  /** What becomes of a point when its marker is left. */
  checkLeave?(point: TargetValuePoint, leaving: Leaving): Partial<LeaveCheck>;
}

export interface Judgement {
  readonly point: TargetValuePoint;
  /** The point's values without the empty ones; never none. */
  readonly values: string[];
  readonly target: LibraryTarget;
  /** The measured points that are judged together. */
  readonly group: TargetValuePoint[];
  /** The result when there is nothing to judge. */
  readonly defaultResult: number;
}

export interface Leaving {
  readonly target: LibraryTarget;
  readonly formula: number;
  /** The business wants measured points to be complete. */
  readonly checkfull: boolean;
}

export interface LeaveCheck {
  /** Removes the marker without asking. */
  remove: boolean;
  /** Asks whether to discard it. */
  confirm: boolean;
}

/** A slot without a text, or with no more than a sign, waits for its value. */
export function filled(values: readonly (string | null | undefined)[] | undefined): string[] {
  return (values ?? []).filter((value): value is string => isValue(value));
}

/** The first values of a group's points. */
export function groupNumbers(group: TargetValuePoint[]): number[] {
  return numbersOf(group.flatMap((point) => filled(point.values?.slice(0, 1))));
}

export function numbersOf(values: string[]): number[] {
  return values.map(wholeNumber).filter(isNumber);
}

/** Whether a point that needs a design value lacks it or some of its values. */
export function isUnfinished(point: TargetValuePoint, hasDesign: boolean, checkfull: boolean): boolean {
  const count = filled(point.values).length;
  return count ? !hasDesign || count < point.values.length : checkfull;
}

/** A merged point names all its secondaries, "宽|高", and holds their design values among its own. */
export function hasDesignValue({ limitValue, description }: TargetValuePoint): boolean {
  return isNumber(limitValue) || !!description?.includes('|');
}

/** Offers the choice between several numbers of values, such as "3/5". */
export function hasCountChoice(target: LibraryTarget): boolean {
  return !!target.singleGroup2?.includes('/');
}
