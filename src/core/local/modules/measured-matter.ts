import {
  PointKind,
  PointResult,
  type LibraryExtendForm,
  type LibraryValueRecord,
  type MatterRecord,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';

/** Points of this kind have no result, and are kept all the same. */
const UNJUDGED_POINT = 100;
const RESULTS: number[] = Object.values(PointResult);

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

export const isPassMarker = ({ values }: Pick<JudgedPoint, 'values'>): boolean => !!values?.includes(WELL);

interface JudgedPoint {
  /** Reports join them. */
  values?: string[] | string;
  dataType?: number;
}

/** Of a target's points, those that its verdict and its rate go by: beside a measured value a pass marker says nothing. */
export function countedPoints<Point extends JudgedPoint>(points: Point[]): Point[] {
  const others = points.filter((point) => !isPassMarker(point));
  const isMeasured = others.some(
    ({ dataType = PointKind.Values, values }) => dataType === PointKind.Values && [values].flat().some(isValue),
  );
  return isMeasured ? others : points;
}

/** The form of a pile may be filled in before any of its steps is recorded. */
export function holdsAnything({ targets, libraryExtends }: LibraryValueRecord): boolean {
  return targets.length > 0 || !!libraryExtends?.some(isFilled);
}

/** Whether the user says anything in a form. Bound fields only tell which pile it is, and others are computed. */
export const isFilled = ({ fields }: Pick<LibraryExtendForm, 'fields'>): boolean =>
  !!fields?.some(({ bind, formula, value }) => !bind && !formula && value);

/** Without the forms of piles at which nothing was recorded yet. Beside its steps, a form tells at least the pile's type. */
export function withoutEmptyForms(matter: MatterRecord): MatterRecord {
  const points = matter.libraries.flatMap(({ targets }) => targets).flatMap(({ values }) => values);
  const begun = new Set(points.map(({ geomeryPointId }) => geomeryPointId));
  // That of a region belongs to its check.
  const isKept = (form: LibraryExtendForm) => !!form.regionId || isFilled(form) || begun.has(form.geomeryPointId!);
  const libraries = matter.libraries.map((library) => ({
    ...library,
    libraryExtends: library.libraryExtends?.filter(isKept),
  }));
  return { ...matter, libraries };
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
