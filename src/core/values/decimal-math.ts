type Value = number | string | null | undefined;

/** The longest decimal number that a number holds exactly. */
const EXACT_DIGITS = 15;

/**
 * Decimal arithmetic on measured values: 1000.3 − 1000 is 0.3, with no residue that could fail a tolerance.
 * Numeric texts count too.
 */
export const math = {
  add: (a: Value, b: Value) => calculate(a, b, (x, y, scale) => [x + y, scale]),
  /** b − a: the first argument is taken off the second. */
  sub: (a: Value, b: Value) => calculate(a, b, (x, y, scale) => [y - x, scale]),
  mul: (a: Value, b: Value) => calculate(a, b, (x, y, scale) => [x * y, scale * scale]),
  div: (a: Value, b: Value) => calculate(a, b, (x, y) => [x, y]),
};

/** Runs the operation on both values as whole numbers of the same decimal scale; it answers a fraction. */
function calculate(a: Value, b: Value, operation: (x: number, y: number, scale: number) => [number, number]): number {
  const first = Number(a ?? 0);
  const second = Number(b ?? 0);
  if (!Number.isFinite(first) || !Number.isFinite(second)) return NaN;
  const scale = Math.max(scaleOf(first), scaleOf(second));
  const x = Math.round(first * scale);
  const y = Math.round(second * scale);
  const [numerator, denominator] = operation(x, y, scale);
  const result = numerator / denominator;
  // A longer number is a rounded one, such as a third, and so is what follows from it.
  const isExact = Math.max(Math.abs(x), Math.abs(y)) < 10 ** EXACT_DIGITS && Number.isSafeInteger(numerator);
  return isExact ? result : Number(result.toPrecision(EXACT_DIGITS));
}

/** The power of ten that makes the value a whole number: 100 for 10.25. */
function scaleOf(value: number): number {
  let scale = 1;
  while (Math.round(value * scale) / scale !== value && scale < 1e22) scale *= 10;
  return scale;
}
