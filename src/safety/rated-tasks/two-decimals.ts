import { math } from '@app/core/values/decimal-math';

/** Rounded as on paper: 2.025 is 2.03, although the number that stands for it lies a little below. */
export const twoDecimals = (value: number): string => (Math.round(math.mul(value, 100)) / 100).toFixed(2);
