import type { LibraryTarget, TargetSecondary, ToleranceRecord } from '@app/api/v2/library.model';

/** The tolerance of a secondary; without a burst factor of its own it takes its target's. */
export function secondaryTolerance(secondary: TargetSecondary, target: LibraryTarget): ToleranceRecord {
  const { warpOperate, warpValue, maxRate } = secondary;
  return { warpOperate, warpValue, maxRate: maxRate == null || maxRate === '' ? target.maxRate : maxRate };
}
