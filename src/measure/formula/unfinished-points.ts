import { PointKind, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { PRESET_POINTS, type LibraryTarget } from '@app/api/v2/checks/library.model';
import { isPassMarker, isValue } from '@app/core/local/modules/measured-matter';
import { FIRST_VERSION } from './measure-formula-v1.service';
import { MeasureFormulaService } from './measure-formula.service';

/** The formulas whose points are judged by eye or shown by photos. */
const WITHOUT_VALUES = 1 | 512 | 1024 | 8192;
/** The formulas that judge how far the values of one point lie apart: a single one tells nothing. */
const BETWEEN_VALUES = 8 | 64;
/** The bit in a target's `flags` that lets its points stay empty. */
const ALLOWS_EMPTY = 1;

type PointTest = (point: TargetValuePoint) => boolean;

const formulas = new MeasureFormulaService(FIRST_VERSION);

export function needsValues({ formula, flags = 0 }: LibraryTarget): boolean {
  return !(formula & WITHOUT_VALUES) && !(flags & ALLOWS_EMPTY);
}

/**
 * Tells the points that were left before they could be judged, which would count as passed. Preset points pass
 * unmeasured by design.
 */
export function isUnmeasured(targets: LibraryTarget[]): PointTest {
  const needed = new Map(strict(targets).map(({ id, formula }) => [id, formula & BETWEEN_VALUES ? 2 : 1]));
  return ({ dataType, targetId, values }) =>
    dataType === PointKind.Values && (values?.filter(isValue).length ?? 0) < (needed.get(targetId) ?? 0);
}

/** Tells those of them that hold nothing at all. */
export function isAbandoned(targets: LibraryTarget[]): PointTest {
  const lacksValues = isUnmeasured(targets);
  return (point) => lacksValues(point) && !point.values?.some(isValue);
}

/** Tells the points that an upload leaves on the phone: besides those, all at which the editor says that values are missing. */
export function isUnfinished(targets: LibraryTarget[], checkfull: boolean): PointTest {
  const lacksValues = isUnmeasured(targets);
  const known = new Map(strict(targets).map((target) => [target.id, target]));
  return (point) => {
    if (lacksValues(point)) return true;
    const target = known.get(point.targetId);
    if (!target || point.dataType !== PointKind.Values || isPassMarker(point)) return false;
    const { remove, confirm } = formulas.checkLeave([{ target, values: [point] }], null, target.formula, checkfull);
    return remove || confirm;
  };
}

const strict = (targets: LibraryTarget[]) =>
  targets.filter((target) => needsValues(target) && !((target.options ?? 0) & PRESET_POINTS));
