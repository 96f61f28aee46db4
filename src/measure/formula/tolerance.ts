import { PointResult } from '@app/api/v2/batch.model';
import type { ToleranceRecord } from '@app/api/v2/library.model';
import { Velmor } from '@app/core/velmor';
import { WarpOperate } from './measure-codes';
import { leadingNumber, wholeNumber } from './read-number';

/**
 * Tests a quantity against a tolerance. A target without operator or tolerance passes everything; what cannot be
 * judged gets the default result. The tolerance text is tidied in the record itself, and displays show it so.
 */
export function exec(quantity: number, record: ToleranceRecord, defaultResult: number): number {
  const text = String(record.warpValue ?? '').trim();
  if (!record.warpOperate || !text) return PointResult.Pass;

  const burstFactor = leadingNumber(record.maxRate);
  record.warpValue = tidy(text);
  if (String(record.warpOperate) === String(WarpOperate.Range)) {
    return testRange(quantity, record.warpValue, burstFactor, defaultResult);
  }
  return exec2(record.warpOperate, leadingNumber(record.warpValue), burstFactor, quantity, defaultResult);
}

/** Compares a quantity with one bound; outside it, the bound widened by the burst factor parts fail from burst. */
export function exec2(
  operator: number | string,
  bound: number,
  burstFactor: number,
  quantity: number,
  defaultResult: number,
): number {
  const code = Math.trunc(leadingNumber(operator));
  const compare = COMPARISONS[code];
  if (Number.isNaN(bound) || !compare) return defaultResult;
  if (compare(quantity, bound)) return PointResult.Pass;
  if (Number.isNaN(burstFactor)) return PointResult.Fail;
  if (burstFactor === 0) return PointResult.Burst;

  const { mul, div } = Velmor.math;
  const upwards = code === WarpOperate.Less || code === WarpOperate.LessOrEqual;
  if (bound > 0) {
    const widened = upwards ? mul(bound, burstFactor) : div(bound, burstFactor);
    return compare(quantity, widened) ? PointResult.Fail : PointResult.Burst;
  }
  const widened = upwards ? div(bound, burstFactor) : mul(bound, burstFactor);
  return compare(widened, quantity) ? PointResult.Burst : PointResult.Fail;
}

const COMPARISONS: Record<number, (quantity: number, bound: number) => boolean> = {
  [WarpOperate.Less]: (quantity, bound) => quantity < bound,
  [WarpOperate.LessOrEqual]: (quantity, bound) => quantity <= bound,
  [WarpOperate.Greater]: (quantity, bound) => quantity > bound,
  [WarpOperate.GreaterOrEqual]: (quantity, bound) => quantity >= bound,
};

function testRange(quantity: number, tolerance: string, burstFactor: number, defaultResult: number): number {
  const [first, second] = tolerance.split(',').map(wholeNumber);
  const lower = Math.min(first, second ?? NaN);
  const upper = Math.max(first, second ?? NaN);
  const within = (from: number, to: number) =>
    exec2(WarpOperate.GreaterOrEqual, from, NaN, quantity, defaultResult) === PointResult.Pass &&
    exec2(WarpOperate.LessOrEqual, to, NaN, quantity, defaultResult) === PointResult.Pass;

  if (within(lower, upper)) return PointResult.Pass;
  if (Number.isNaN(burstFactor)) return PointResult.Fail;
  if (burstFactor === 0) return PointResult.Burst;

  const { mul, div } = Velmor.math;
  const widenedLower = lower > 0 ? div(lower, burstFactor) : mul(lower, burstFactor);
  const widenedUpper = upper > 0 ? mul(upper, burstFactor) : div(upper, burstFactor);
  return within(widenedLower, widenedUpper) ? PointResult.Fail : PointResult.Burst;
}

/** "－3，3 mm" becomes "-3,3". */
function tidy(tolerance: string): string {
  return tolerance
    .replace(/[－−]/g, '-')
    .replaceAll('，', ',')
    .replace(/[^0-9+\-,.]/g, '');
}
