import { PointResult, type TargetValuePoint, type TargetValueRecord } from '@app/api/v2/checks/batch.model';

/** A pass-or-fail target fails with any of its points. */
export function verdictOfPoints({ values }: TargetValueRecord): number {
  return values.every(({ result }) => result === PointResult.Pass) ? PointResult.Pass : PointResult.Burst;
}

/** The last point keeps the target in the batch: it loses only what made it a mark. */
export function removeMark(value: TargetValueRecord, points: TargetValuePoint[], group: string): void {
  const others = value.values.filter((point) => !points.includes(point));
  const unplaced = { lat: '', lng: '', drawingId: '', geomeryPointId: '', description: '', groupId: group };
  value.values = others.length ? others : [{ ...points[0], ...unplaced }];
}
