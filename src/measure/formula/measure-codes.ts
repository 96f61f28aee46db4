/** How a quantity is compared with a tolerance. */
export const WarpOperate = {
  Less: 1,
  LessOrEqual: 2,
  Greater: 4,
  GreaterOrEqual: 8,
  /** Between two bounds, written "-3,3". */
  Range: 16,
} as const;

/** The bits of a target's `formula`: which rule judges its points, and how their values are entered. */
export const TargetFormula = {
  PassFail: 1,
  ValueCompare: 2,
  /** One value a marker; consecutive markers form a group. */
  MarkersSpread: 4,
  /** Several values a point; the last is offered again at the next point. */
  ReferenceSpread: 8,
  /** As `ValueCompare`, with several values a point. */
  ValuesCompare: 16,
  /** Several points at one marker form a group. */
  PointsSpread: 32,
  ValuesSpread: 64,
  PointsSpreadLimit: 128,
  SecondariesSpread: 256,
  Progress: 512,
  Photo: 1024,
  PointsSpreadRecheck: 2048,
  LimitDeviation: 4096,
  PointPassFail: 8192,
  PairAverage: 16384,
  TrimmedMean: 32768,
  /** Values are entered and never judged. */
  Unjudged: 65536,
} as const;

const F = TargetFormula;
const VALUES_INPUT =
  F.ValueCompare |
  F.ReferenceSpread |
  F.ValuesCompare |
  F.ValuesSpread |
  F.SecondariesSpread |
  F.LimitDeviation |
  F.PairAverage |
  F.Unjudged;
const POINTS_INPUT = F.PointsSpread | F.PointsSpreadLimit | F.PointsSpreadRecheck | F.TrimmedMean;
const LIMIT_VALUE = F.PointsSpreadLimit | F.SecondariesSpread | F.LimitDeviation | F.PairAverage;

export function isInFormula(formula: number, mask: number): boolean {
  return (formula & mask) !== 0;
}

/** One point holds several values. */
export function isValuesInput(formula: number): boolean {
  return isInFormula(formula, VALUES_INPUT);
}

/** One marker holds several points, each with one value. */
export function isPointsInput(formula: number): boolean {
  return isInFormula(formula, POINTS_INPUT);
}

/** A design value (设计值) is entered besides the measured ones. */
export function isLimitValue(formula: number): boolean {
  return isInFormula(formula, LIMIT_VALUE);
}

/** The sign shown before a tolerance; a range has none. */
export function warpOperateSign(operate: number | string | null | undefined): string {
  return { 1: '<', 2: '≤', 4: '>', 8: '≥' }[Number(operate)] ?? '';
}
