import { PointKind, PointResult, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { countedPoints } from '@app/core/local/modules/measured-matter';
import { hasValue, isPassFail } from '@app/measure/checks/batch/checked-result';
import { reachesRate } from '@app/measure/formula/target-result';

/**
 * Where a target misses the rate that it requires, its failing points become bursts. A burst of a pass-or-fail target
 * that reaches the rate only fails; a measured one stays.
 */
export function applyRequiredRate(target: LibraryTarget, value: TargetValueRecord): void {
  const required = Number(target.qualifiedRate);
  const points = countedPoints(value.values).filter(
    (point) => point.dataType === PointKind.Values && point.result && hasValue(point),
  );
  const failing = points.filter(({ result }) => result !== PointResult.Pass);
  if (!required) return;
  const isReached = reachesRate(points.length - failing.length, points.length, required);
  for (const point of failing)
    if (isPassFail(target) || point.result === PointResult.Fail)
      point.result = isReached ? PointResult.Fail : PointResult.Burst;
}
