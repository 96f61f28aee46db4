import { PointResult, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { countedPoints } from '@app/core/local/modules/measured-matter';
import { hasValue, isPassFail, judgeBatch, type CheckedResult } from '@app/measure/checks/batch/checked-result';
import { verdictOfPoints } from '../marks/failure-marks';

const passing = (records: { result: number }[]) => records.filter(({ result }) => result === PointResult.Pass).length;

/**
 * Judges like every panel, with figures of its own: `ztp` is the share of the pass-or-fail targets that pass, and `ybp`
 * that of all measured points, -1 while there are none.
 */
export function judgeSupplyBatch(targets: LibraryTarget[], values: TargetValueRecord[]): CheckedResult {
  const judged = values.filter((value, index) => isPassFail(targets[index]) && value.values.length);
  for (const value of judged) value.result = verdictOfPoints(value);
  const measured = values.filter((_, index) => !isPassFail(targets[index]));
  const points = measured.flatMap((value) => countedPoints(value.values).filter(hasValue));
  return {
    ...judgeBatch(targets, values, 'formula'),
    ztp: judged.length ? passing(judged) / judged.length : 1,
    ybp: points.length ? passing(points) / points.length : -1,
  };
}
