import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';

const USUAL_RATE = 80;

/** The pass rate of a target's points, and whether the target passes: it reaches its required rate without a burst. */
export function targetResult(points: Pick<TargetValuePoint, 'result'>[], qualifiedRate?: number | string | null) {
  const passed = points.filter(({ result }) => result === PointResult.Pass).length;
  const hasBurst = points.some(({ result }) => result === PointResult.Burst);
  const isPassed = !hasBurst && reachesRate(passed, points.length, Number(qualifiedRate) || USUAL_RATE);
  return { rate: passed / points.length, result: isPassed ? PointResult.Pass : PointResult.Burst };
}

/** 29 of 50 reach 58 %; 100 × 0.58 would fall short of it by a rounding error. */
export function reachesRate(passed: number, total: number, percent: number): boolean {
  return (100 * passed) / total >= percent;
}
