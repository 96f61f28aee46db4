import { PointResult, type TargetValuePoint, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import { TargetKind, type LibraryTarget } from '@app/api/v2/checks/library.model';
import { countedPoints, isValue } from '@app/core/local/modules/measured-matter';
import { TargetFormula } from '../../formula/measure-codes';
import { targetResult } from '../../formula/target-result';
import type { PanelRules } from './panel-rules';

export interface CheckedResult {
  /** Every ticked control item (主控项目) passes; every ticked general item (一般项目) does. */
  zk: boolean;
  yb: boolean;
  /** The lowest and the mean pass rate of the measured items, 0 to 1. */
  ybp: number;
  ztp: number;
  result: boolean;
}

/** It passes or fails as a whole; every other target is measured. */
export const isPassFail = ({ formula }: Pick<LibraryTarget, 'formula'>): boolean => formula === TargetFormula.PassFail;

export function isControlItem(target: LibraryTarget, kindsBy: PanelRules['kindsBy']): boolean {
  return kindsBy === 'formula' ? isPassFail(target) : Number(target.target) === TargetKind.Control;
}

export const hasValue = (point?: TargetValuePoint): boolean => !!point?.values?.some(isValue);

/**
 * Judges a batch, and writes rate and result into the values of its measured targets. A target without points is not
 * ticked, and a point without a value has not been measured: neither counts.
 */
export function judgeBatch(
  targets: LibraryTarget[],
  values: TargetValueRecord[],
  kindsBy: PanelRules['kindsBy'],
): CheckedResult {
  const rates: number[] = [];
  const failed = targets.filter((target, index) => {
    const value = values[index];
    if (isPassFail(target)) return value.values.length > 0 && value.result !== PointResult.Pass;
    const points = countedPoints(value.values).filter(hasValue);
    Object.assign(value, points.length ? targetResult(points, target.qualifiedRate) : { rate: 0, result: 0 });
    if (points.length) rates.push(value.rate);
    return value.result === PointResult.Burst;
  });
  return {
    zk: !failed.some((target) => isControlItem(target, kindsBy)),
    yb: failed.every((target) => isControlItem(target, kindsBy)),
    ybp: Math.min(1, ...rates),
    ztp: rates.length ? rates.reduce((sum, rate) => sum + rate) / rates.length : 1,
    result: !failed.length,
  };
}
