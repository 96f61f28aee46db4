import { PointResult } from '@app/api/v2/checks/batch.model';
import type { ToleranceRecord } from '@app/api/v2/checks/library.model';
import { Velmor } from '@app/core/velmor';
import { WarpOperate } from './measure-codes';
import { leadingNumber, wholeNumber } from './read-number';

/**
 * Tests a quantity against a tolerance: it passes inside, fails outside, and is a burst when it also lies outside the
 * tolerance widened by the burst factor. A target without operator or tolerance passes everything; what cannot be
 * judged gets the default result. The tolerance text is tidied in the record itself, and displays show it so.
 */
export function exec(quantity: number, record: ToleranceRecord, defaultResult: number): number {
  const text = String(record.warpValue ?? '').trim();
  if (!record.warpOperate || !text) return PointResult.Pass;

  record.warpValue = tidy(text);
  const burstFactor = leadingNumber(record.maxRate);
  return String(record.warpOperate) === String(WarpOperate.Range)
    ? testRange(quantity, record.warpValue, burstFactor, defaultResult)
    : exec2(record.warpOperate, leadingNumber(record.warpValue), burstFactor, quantity, defaultResult);
}

const COMPARISONS: Record<number, (quantity: number, bound: number) => boolean> = {
  [WarpOperate.Less]: (quantity, bound) => quantity < bound,
  [WarpOperate.LessOrEqual]: (quantity, bound) => quantity <= bound,
  [WarpOperate.Greater]: (quantity, bound) => quantity > bound,
  [WarpOperate.GreaterOrEqual]: (quantity, bound) => quantity >= bound,
};

/** Compares a quantity with one bound. */
function exec2(
  operator: number | string,
  bound: number,
  burstFactor: number,
  quantity: number,
  defaultResult: number,
): number {
  const code = Math.trunc(leadingNumber(operator));
  const compare = COMPARISONS[code];
  if (!compare || Number.isNaN(bound)) return defaultResult;
  if (compare(quantity, bound)) return PointResult.Pass;
  if (Number.isNaN(burstFactor)) return PointResult.Fail;

  const widened = code < WarpOperate.Greater ? widenUpper(bound, burstFactor) : widenLower(bound, burstFactor);
  if (bound > 0) return compare(quantity, widened) ? PointResult.Fail : PointResult.Burst;
  // On the widened bound itself, a bound of 0 or below judges the other way round.
  return compare(widened, quantity) ? PointResult.Burst : PointResult.Fail;
}

function testRange(quantity: number, tolerance: string, burstFactor: number, defaultResult: number): number {
  const [first, second = NaN] = tolerance.split(',').map(wholeNumber);
  const lower = Math.min(first, second);
  const upper = Math.max(first, second);
  if (Number.isNaN(lower)) return defaultResult;
  if (lower <= quantity && quantity <= upper) return PointResult.Pass;
  if (Number.isNaN(burstFactor)) return PointResult.Fail;

  const isNear = widenLower(lower, burstFactor) <= quantity && quantity <= widenUpper(upper, burstFactor);
  return isNear ? PointResult.Fail : PointResult.Burst;
}

/** 5 becomes 7.5 by a burst factor of 1.5, and -3 becomes -2. */
function widenUpper(bound: number, burstFactor: number): number {
  return bound > 0 ? Velmor.math.mul(bound, burstFactor) : Velmor.math.div(bound, burstFactor);
}

/** 3 becomes 2 by a burst factor of 1.5, and -5 becomes -7.5. */
function widenLower(bound: number, burstFactor: number): number {
  return bound > 0 ? Velmor.math.div(bound, burstFactor) : Velmor.math.mul(bound, burstFactor);
}

/** "－3，3 mm" becomes "-3,3". */
function tidy(tolerance: string): string {
  return tolerance
    .replace(/[－−]/g, '-')
    .replaceAll('，', ',')
    .replace(/[^0-9+\-,.]/g, '');
}
