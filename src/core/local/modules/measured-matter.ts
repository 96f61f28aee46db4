import {
  PointKind,
  PointResult,
  type LibraryValueRecord,
  type MatterRecord,
  type TargetValueRecord,
} from '@app/api/v2/batch.model';

/** Points of this kind have no result, and are kept all the same. */
const UNJUDGED_POINT = 100;
const RESULTS: number[] = Object.values(PointResult);

export interface Pruning {
  /** Measured points without a value are dropped first; photo points never have one. */
  dropsEmptyPoints?: boolean;
  /** The other targets stay as they are. */
  only?: (target: TargetValueRecord) => boolean;
}

/** A copy of the check with the rate of each target, and without the targets and libraries that hold nothing. */
export function measuredMatter(matter: MatterRecord, { dropsEmptyPoints, only }: Pruning = {}): MatterRecord {
  const libraries = matter.libraries.map((library) => ({
    ...library,
    targets: library.targets.flatMap((target) =>
      target && (only?.(target) ?? true) ? measuredTarget(target, dropsEmptyPoints) : [target],
    ),
  }));
  return { ...matter, libraries: libraries.filter(holdsAnything) };
}

/** The form of a pile may be filled in before any of its steps is recorded. */
export function holdsAnything({ targets, libraryExtends }: LibraryValueRecord): boolean {
  return targets.length > 0 || !!libraryExtends?.some(({ fields }) => fields?.some(({ value }) => value));
}

function measuredTarget(target: TargetValueRecord, dropsEmptyPoints = false): TargetValueRecord[] {
  const values = target.values.filter(
    (point) => point && !(dropsEmptyPoints && point.dataType === PointKind.Values && !point.values?.[0]),
  );
  const judged = values.filter(({ dataType, result }) => dataType === PointKind.Values && RESULTS.includes(result));
  const hasOthers = values.some(({ dataType }) => dataType === PointKind.Record || dataType === UNJUDGED_POINT);
  if (!judged.length && !hasOthers) return [];
  // Without a judged point this is no number, which is stored and sent as null.
  const rate = judged.filter(({ result }) => result === PointResult.Pass).length / judged.length;
  return [{ ...target, values, rate }];
}
