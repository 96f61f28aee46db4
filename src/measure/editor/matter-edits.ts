import {
  PointKind,
  PointResult,
  type MatterRecord,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { countedPoints, isPassMarker, WELL } from '@app/core/local/modules/measured-matter';
import { groupedBy } from '@app/core/values/grouped-by';
import { Velmor } from '@app/core/velmor';
import type { MeasureFormulaService } from '../formula/measure-formula.service';
import { isUnfinished } from '../formula/unfinished-points';
import type { BatchSelection } from '../select/batch-selection.model';
import { isBegun } from './entry-rules';

export interface Judging {
  formulas: MeasureFormulaService;
  defaultResult: number;
  /** Its points stay while they are incomplete, unless `strict`. */
  marker?: { id: string };
  /** Targets without a judged point leave the matter, and so do libraries without targets. */
  strict: boolean;
  /** The app may have ended in the middle of a point: what was typed there stays. */
  keepsBegun?: boolean;
}

/** Judges the points of the chosen targets, and notes the share that passes. */
export function judgeMatter({ matter, event: { region, targets } }: BatchSelection, judging: Judging): void {
  for (const library of matter.libraries.filter(({ regionId }) => regionId === region.id)) {
    const unjudged = library.targets.filter((value) => {
      const target = targets.find(({ id }) => id === value.targetId);
      return target && !judgeTarget(value, target, judging);
    });
    if (!judging.strict) continue;
    const isEmpty = (value: TargetValueRecord) =>
      unjudged.includes(value) && !value.values.some(({ dataType }) => dataType !== PointKind.Values);
    library.targets = library.targets.filter((value) => !isEmpty(value));
    if (!library.targets.length) matter.libraries = matter.libraries.filter((one) => one !== library);
  }
}

/** Answers how many points have a result. */
function judgeTarget(value: TargetValueRecord, target: LibraryTarget, judging: Judging): number {
  const { formulas, strict, defaultResult, marker, keepsBegun } = judging;
  const measured = () => value.values.filter(({ dataType }) => dataType === PointKind.Values);
  // A rule looks for a point's group among all that it is given: with hundreds of points, each gets only its own.
  for (const points of groupedBy(measured(), ({ groupIndex }) => groupIndex)) {
    const group = { targetId: target.id, values: points };
    for (const point of points) {
      const inHand = keepsBegun && isBegun(point, target) ? { id: point.geomeryPointId } : marker;
      const isRemoved = formulas.setResult(point, target, value, strict, [group], defaultResult, inHand);
      if (isRemoved) group.values = group.values.filter((one) => one !== point);
    }
  }
  const judged = countedPoints(measured()).filter(({ result }) => result);
  value.rate = judged.length && judged.filter(({ result }) => result === PointResult.Pass).length / judged.length;
  return judged.length;
}

/** A point that still waits for values has no verdict. Preset points pass unmeasured. */
export function withdrawVerdicts(
  values: TargetValueRecord[],
  targets: LibraryTarget[],
  presets: Set<string>,
  checkfull = false,
): void {
  const isWaiting = isUnfinished(targets, checkfull);
  for (const point of values.flatMap((value) => value.values))
    if (isWaiting(point) && !presets.has(point.geomeryPointId)) point.result = 0;
}

/** Takes the chosen targets' values at a marker away. Its form goes with the last of its values. */
export function dropPoints({ matter, event }: BatchSelection, markerId: string): void {
  const isElsewhere = ({ geomeryPointId }: { geomeryPointId?: string }) => geomeryPointId !== markerId;
  for (const library of matter.libraries) {
    for (const value of library.targets)
      if (event.targets.some(({ id }) => id === value.targetId)) value.values = value.values.filter(isElsewhere);
    if (library.targets.every(({ values }) => values.every(isElsewhere)))
      library.libraryExtends = library.libraryExtends?.filter(isElsewhere) ?? [];
  }
}

export function pointsAt({ libraries }: MatterRecord, markerId: string): TargetValuePoint[] {
  return libraries.flatMap(({ targets }) =>
    targets.flatMap(({ values }) => values.filter(({ geomeryPointId }) => geomeryPointId === markerId)),
  );
}

export function isAllWell({ targetValues }: BatchSelection): boolean {
  return targetValues.length > 0 && targetValues.every(({ values }) => values.some(isPassMarker));
}

export function setAllWell({ targetValues }: BatchSelection, local: Pick<LocalMeasure, 'newTargetValuePoint'>): void {
  for (const value of targetValues) {
    value._well = true;
    if (!value.values.some(isPassMarker))
      local.newTargetValuePoint(value, Velmor.uuid(), '', '', '', '').values = [WELL];
  }
}

export function undoAllWell({ matter, targetValues }: BatchSelection): void {
  matter._better = false;
  for (const value of targetValues) {
    value._well = false;
    value.values = value.values.filter((point) => !isPassMarker(point));
  }
}
