import type { LibraryTarget } from '@app/api/v2/checks/library.model';

/** These are not the codes of a measurement's tolerance. */
export const GradeWarpOperate = { Above: 2, AtLeast: 4, Below: 8, AtMost: 16, Range: 32 } as const;

type Condition = Pick<LibraryTarget, 'name' | 'warpOperate' | 'warpValue'>;

/** NaN for an empty text, and for one that is not just a number. */
export const decimal = (text: string) => (/^\s*[-+]?(\d+\.?\d*|\.\d+)\s*$/.test(text) ? Number(text) : NaN);

/** The first target whose condition the typed number meets. An emptied field meets none. */
export function matchTarget<Target extends Condition>(targets: Target[], text: string): Target | undefined {
  const value = decimal(text);
  return targets.find((target) => findTargetIsIn(target, value));
}

export function findTargetIsIn({ name, warpOperate, warpValue }: Condition, value: number): boolean {
  const threshold = String(warpValue ?? '') || name;
  switch (Number(warpOperate)) {
    case GradeWarpOperate.Above:
      return value > decimal(threshold);
    case GradeWarpOperate.AtLeast:
      return value >= decimal(threshold);
    case GradeWarpOperate.Below:
      return value < decimal(threshold);
    case GradeWarpOperate.AtMost:
      return value <= decimal(threshold);
    case GradeWarpOperate.Range:
      return isInRange(threshold, value);
    default:
      return false;
  }
}

/** "(10,20]", or "[10,)" without an end. Each bound keeps its bracket on whichever side it is written. */
function isInRange(range: string, value: number): boolean {
  const bounds = range.split(',').map((part, index) => ({
    at: Number(/-?\d+(\.\d+)?/.exec(part)?.[0] ?? (index ? Infinity : 0)),
    isOpen: /[()]/.test(part),
  }));
  if (bounds.length !== 2) return false;
  const [low, high] = bounds.sort((one, other) => one.at - other.at);
  return (low.isOpen ? value > low.at : value >= low.at) && (high.isOpen ? value < high.at : value <= high.at);
}
