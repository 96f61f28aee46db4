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
  mul: (a: Value, b: Value) => calculate(a, b, (x, y, scale) => [x * y, 2 * scale]),
  div: (a: Value, b: Value) => calculate(a, b, (x, y) => Number(x) / Number(y)),
};

/** Runs the operation on both values as whole numbers of the same decimal scale. */
function calculate(a: Value, b: Value, operation: (x: bigint, y: bigint, scale: number) => [bigint, number] | number) {
  const values = [Number(a ?? 0), Number(b ?? 0)];
  if (!values.every(Number.isFinite)) return NaN;
  const [x, y] = values.map(decimal);
  const scale = Math.max(x.scale, y.scale);
  const result = operation(x.digits * 10n ** BigInt(scale - x.scale), y.digits * 10n ** BigInt(scale - y.scale), scale);
  const value = typeof result === 'number' ? result : Number(`${result[0]}e${-result[1]}`);
  // A longer number is a rounded one, such as a third, and so is what follows from it.
  return [x, y].some(({ digits }) => String(digits).length > EXACT_DIGITS)
    ? Number(value.toPrecision(EXACT_DIGITS))
    : value;
}

function decimal(value: number): { digits: bigint; scale: number } {
  const [mantissa, exponent = '0'] = String(value).split('e');
  const [whole, fraction = ''] = mantissa.split('.');
  return { digits: BigInt(whole + fraction), scale: fraction.length - Number(exponent) };
}
