import type { TargetValuePoint, TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { filled } from '../formula/formula-provider';

/** Stands in a point that passes without a number. */
export const PASS_MARK = '✔';

/** The target's path, "主体>模板>主体", with each part named once: "主体>模板". */
export function displayTitle(target: Pick<LibraryTarget, 'name'> | undefined): string {
  return [...new Set((target?.name ?? '').split('>'))].join('>');
}

/**
 * Writes what was typed for a point. The values of a row share one place on the drawing, also those that come after it
 * was marked. Typing in the middle of the row drops the empty points beyond the number that the target asks for.
 */
export function setPointValue(
  value: Pick<TargetValueRecord, 'values'>,
  target: Pick<LibraryTarget, 'measurementsNumber'>,
  index: number,
  text: string,
): void {
  const points = value.values;
  points[index].values = [text];
  const placed = points.find(({ lat, lng }) => lat && lng);
  if (placed) {
    const { lat, lng, drawingId, geomeryPointId, groupId } = placed;
    Object.assign(points[index], { lat, lng, drawingId, geomeryPointId, groupId });
  }
  if (index === 0 || index === points.length - 1) return;
  value.values = points.filter((point, position) => position < (target.measurementsNumber ?? 0) || hasValue(point));
}

function hasValue(point: TargetValuePoint): boolean {
  return filled(point.values.slice(0, 1)).length > 0;
}
