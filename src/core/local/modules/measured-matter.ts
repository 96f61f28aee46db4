import {
  PointKind,
  PointResult,
  type LibraryValueRecord,
  type MatterRecord,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import { PRESET_POINTS, type LibraryTarget } from '@app/api/v2/checks/library.model';

/** Points of this kind have no result, and are kept all the same. */
const UNJUDGED_POINT = 100;
/** The formulas whose points are judged by eye or shown by photos. */
const WITHOUT_VALUES = 1 | 512 | 1024 | 8192;
/** The formulas that judge how far the values of one point lie apart: a single one tells nothing. */
const BETWEEN_VALUES = 8 | 64;
/** The bit in a target's `flags` that lets its points stay empty. */
const ALLOWS_EMPTY = 1;
const RESULTS: number[] = Object.values(PointResult);

/** Why a check that holds nothing else stays on the phone. */
export const HALF_MEASURED = '有测量点未录完，补录后才能上传';

export interface Pruning {
  /** The points that are dropped first. */
  drops?: (point: TargetValuePoint) => boolean;
  /** The other targets stay as they are. */
  only?: (target: TargetValueRecord) => boolean;
}

/** A copy of the check with the rate of each target, and without the targets and libraries that hold nothing. */
export function measuredMatter(matter: MatterRecord, { drops, only }: Pruning = {}): MatterRecord {
  const libraries = matter.libraries.map((library) => ({
    ...library,
    targets: library.targets.flatMap((target) =>
      target && (only?.(target) ?? true) ? measuredTarget(target, drops) : [target],
    ),
  }));
  return { ...matter, libraries: libraries.filter(holdsAnything) };
}

/** A sign or a point alone is no value yet. */
export const isValue = (text: unknown): boolean => !/^-?\.?$/.test(String(text ?? ''));

/** The only value of the point that "测量完成" adds: nothing was found amiss. */
export const WELL = 'well';

export const isPassMarker = ({ values }: Pick<TargetValuePoint, 'values'>): boolean => !!values?.includes(WELL);

/** Of a target's points, those that its verdict and its rate go by: beside a measured value a pass marker says nothing. */
export function countedPoints<Point extends Pick<TargetValuePoint, 'values' | 'dataType'>>(points: Point[]): Point[] {
  const others = points.filter((point) => !isPassMarker(point));
  const isMeasured = others.some(({ dataType, values }) => dataType === PointKind.Values && values?.some(isValue));
  return isMeasured ? others : points;
}

export function needsValues({ formula, flags = 0 }: LibraryTarget): boolean {
  return !(formula & WITHOUT_VALUES) && !(flags & ALLOWS_EMPTY);
}

/**
 * Tells the points that were left before they could be judged, which would count as passed. Preset points pass
 * unmeasured by design.
 */
export function isUnmeasured(targets: LibraryTarget[]): (point: TargetValuePoint) => boolean {
  const strict = targets.filter((target) => needsValues(target) && !((target.options ?? 0) & PRESET_POINTS));
  const needed = new Map(strict.map(({ id, formula }) => [id, formula & BETWEEN_VALUES ? 2 : 1]));
  return ({ dataType, targetId, values }) =>
    dataType === PointKind.Values && (values?.filter(isValue).length ?? 0) < (needed.get(targetId) ?? 0);
}

/** Tells those of them that hold nothing at all. */
export function isAbandoned(targets: LibraryTarget[]): (point: TargetValuePoint) => boolean {
  const lacksValues = isUnmeasured(targets);
  return (point) => lacksValues(point) && !point.values?.some(isValue);
}

/** The form of a pile may be filled in before any of its steps is recorded. */
export function holdsAnything({ targets, libraryExtends }: LibraryValueRecord): boolean {
  return targets.length > 0 || !!libraryExtends?.some(({ fields }) => fields?.some(({ value }) => value));
}

function measuredTarget(target: TargetValueRecord, drops: Pruning['drops']): TargetValueRecord[] {
  const values = target.values.filter((point) => point && !drops?.(point));
  const judged = countedPoints(values).filter(
    ({ dataType, result }) => dataType === PointKind.Values && RESULTS.includes(result),
  );
  const hasOthers = values.some(
    (point) => point.dataType === PointKind.Record || point.dataType === UNJUDGED_POINT || point.values?.some(isValue),
  );
  if (!judged.length && !hasOthers) return [];
  // Without a judged point this is no number, which is stored and sent as null.
  const rate = judged.filter(({ result }) => result === PointResult.Pass).length / judged.length;
  return [{ ...target, values, rate }];
}
