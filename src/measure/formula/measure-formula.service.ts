import { Injectable } from '@angular/core';
import { PointKind, PointResult, type TargetValuePoint, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { isPassMarker } from '@app/core/local/modules/measured-matter';
import { filled, type FormulaProvider, type LeaveCheck } from './formula-provider';
import { isInFormula, TargetFormula } from './measure-codes';
import { isMerged, secondaryTolerance } from './secondaries';
import { PointsSpreadLimitFormula } from './spread/points-spread-limit.formula';
import { PointsSpreadRecheckFormula } from './spread/points-spread-recheck.formula';
import { PointsSpreadFormula } from './spread/points-spread.formula';
import { SecondariesSpreadFormula } from './spread/secondaries-spread.formula';
import { ValuesSpreadFormula } from './spread/values-spread.formula';
import { LimitDeviationFormula } from './values/limit-deviation.formula';
import { NoResultFormula } from './values/no-result.formula';
import { OptionResultFormula } from './values/option-result.formula';
import { PairAverageFormula } from './values/pair-average.formula';
import { TrimmedMeanFormula } from './values/trimmed-mean.formula';
import { ValueCompareFormula } from './values/value-compare.formula';

/** Where the two generations of measuring pages judge differently. */
export interface FormulaVersion {
  /** Whether a target's flag 1 allows empty points, or forbids them. */
  flagAllowsEmpty: boolean;
  /** The drawing editor's pass marker "well" is no measured value: its point stays out of every judgement. */
  hasPassMarkers: boolean;
  /** Which rule limits the choice of targets, when a formula has the bits of several. */
  selectedBy: 'first' | 'last';
}

export const CURRENT_VERSION: FormulaVersion = {
  flagAllowsEmpty: false,
  hasPassMarkers: true,
  selectedBy: 'last',
};

/** The first that meets a target's formula judges it. */
const PROVIDERS: FormulaProvider[] = [
  OptionResultFormula,
  ValueCompareFormula,
  PointsSpreadFormula,
  ValuesSpreadFormula,
  PointsSpreadLimitFormula,
  SecondariesSpreadFormula,
  NoResultFormula,
  PointsSpreadRecheckFormula,
  LimitDeviationFormula,
  PairAverageFormula,
  TrimmedMeanFormula,
];

type TargetPoints = Pick<TargetValueRecord, 'targetId' | 'values'>;

interface Marker {
  id: string;
}

/** Judges measured points by their target's formula. */
@Injectable({ providedIn: 'root', useFactory: () => new MeasureFormulaService(CURRENT_VERSION) })
export class MeasureFormulaService {
  constructor(private readonly version: FormulaVersion) {}

  /**
   * Judges a point, or takes it out of the holder's `values` when it has too few values of its own: then the answer is
   * true. The point of the current marker is not removed under the user's hands, unless `strict` is set.
   */
  setResult(
    point: TargetValuePoint,
    target: LibraryTarget,
    holder: { values: TargetValuePoint[] },
    strict: boolean | undefined,
    targetValues: TargetPoints[],
    defaultResult: number,
    marker?: Marker | null,
  ): boolean {
    const [provider] = providersOf(target.formula);
    if (!point.values || this.isPassMarker(point)) return false;

    const values = filled(point.values);
    if (!provider) {
      // Whatever was measured is right.
      if (isInFormula(target.formula, TargetFormula.Unjudged)) point.result = values.length ? PointResult.Pass : 0;
      return false;
    }
    const minimum = this.checkAllowEmpty(target) ? 0 : (provider.minimumValues?.(target.formula) ?? 0);
    const isCurrent = !strict && !!marker && point.geomeryPointId === marker.id;
    if (values.length < minimum && !isCurrent) {
      const index = holder.values.indexOf(point);
      if (index >= 0) holder.values.splice(index, 1);
      return true;
    }

    point.result = PointResult.Pass;
    if (values.length) {
      const group = this.groupOf(point, target, targetValues);
      point.result = provider.judge({ point, values, target: this.ruleFor(point, target), group, defaultResult });
    }
    return false;
  }

  /** What leaving the current marker does to its points, given as the value entry's groups, one a target. */
  checkLeave(
    inputs: { target: LibraryTarget; values: TargetValuePoint[] }[],
    _marker: Marker | null | undefined,
    formula: number,
    checkfull: boolean | undefined,
  ): LeaveCheck {
    const [provider] = providersOf(formula);
    for (const { target, values } of inputs) {
      if (this.checkAllowEmpty(target)) continue;
      for (const point of values) {
        const leaving = { target, formula, checkfull: !!checkfull };
        const { remove = false, confirm = false } = provider?.checkLeave?.(point, leaving) ?? {};
        if (remove || confirm) return { remove, confirm };
      }
    }
    return { remove: false, confirm: false };
  }

  /** Whether a target may be measured together with those already selected, all of one formula. */
  canAddSelectedTarget(selected: LibraryTarget[], formula: number, candidate: LibraryTarget): boolean {
    const provider = providersOf(formula).at(this.version.selectedBy === 'first' ? 0 : -1);
    if (!provider || selected.length >= provider.together) return false;
    return !provider.mergedAlone || !selected.length || ![selected[0], candidate].some(isMerged);
  }

  /** Whether the target's points may stay without enough values. */
  checkAllowEmpty(target: LibraryTarget): boolean {
    return isInFormula(target.flags ?? 0, 1) === this.version.flagAllowsEmpty;
  }

  /** A point that names the secondary it measures is judged by the tolerance of that secondary. */
  private ruleFor(point: TargetValuePoint, target: LibraryTarget): LibraryTarget {
    if (isMerged(target)) return target;
    const secondary = target.secondaries?.find(({ name }) => name === point.description);
    return secondary ? { ...target, ...secondaryTolerance(secondary, target) } : target;
  }

  private groupOf(point: TargetValuePoint, target: LibraryTarget, targetValues: TargetPoints[]) {
    const points = targetValues.find(({ targetId }) => targetId === target.id)?.values ?? [];
    return points.filter(
      (other) =>
        other.dataType === PointKind.Values && other.groupIndex === point.groupIndex && !this.isPassMarker(other),
    );
  }

  private isPassMarker(point: TargetValuePoint): boolean {
    return this.version.hasPassMarkers && isPassMarker(point);
  }
}

function providersOf(formula: number): FormulaProvider[] {
  return PROVIDERS.filter((provider) => isInFormula(provider.formula, formula));
}
