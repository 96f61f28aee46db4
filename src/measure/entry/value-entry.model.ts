import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget, TargetSecondary } from '@app/api/v2/checks/library.model';

/** One target at the current marker. */
export interface ValueEntryRow {
  target: LibraryTarget;
  /** The first of `values`. */
  value: TargetValuePoint;
  /** Its points at the marker: several where each holds one value of a group. */
  values: TargetValuePoint[];
  /** The design value that was set in advance; not a number when there is none. */
  preset?: number;
  /** The marker was placed for another target: without a value nothing is recorded here. */
  isOptional?: boolean;
}

/** The rows, and where in them the next key lands. */
export interface ValueEntryChange {
  formula: number;
  inputs: ValueEntryRow[];
  targetIndex: number;
  targetValueIndex: number;
  valueIndex: number;
  /** The keys go to the design value. */
  limitValue: boolean;
}

/** What there is to choose for one target: which of its secondaries is measured, and with how many values. */
export interface SecondaryInfo {
  /** 1 when one point holds the values of all secondaries. */
  merge: number;
  /** A target without secondaries stands here itself. */
  children: TargetSecondary[];
  childrenIndex: number;
  /** The numbers of values that the chosen child allows. */
  values: { length: number }[];
  valuesIndex: number;
  /** One entry for each measured value of a merged secondary. */
  template: boolean[];
}
