type Decimal = number | string | null | undefined;

/** Decimal arithmetic on measured values: 10.3 − 10 is 0.3, with no residue that could fail a tolerance. */
export const math = {
  add: (a: Decimal, b: Decimal) => exact(number(a) + number(b)),
  /** b − a: the first argument is taken off the second. */
  sub: (a: Decimal, b: Decimal) => exact(number(b) - number(a)),
  mul: (a: Decimal, b: Decimal) => exact(number(a) * number(b)),
  div: (a: Decimal, b: Decimal) => exact(number(a) / number(b)),
};

function number(value: Decimal): number {
  return typeof value === 'number' ? value : Number(value ?? 0);
}

function exact(value: number): number {
  return Number(value.toPrecision(14));
}
