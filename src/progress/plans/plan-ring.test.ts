/*
 * Checks the values and label places that slicesOf gives one enterprise.
 */
import { expect, it } from 'vitest';
import { slicesOf } from './plan-ring';

// 12 of 80 is exactly 0.15 and stays outside; 16 of 80 is 0.2. Zero counts must give 0, not NaN.
it.each([
  [12, 10, 2, [10, 2, 0.2], 'outside'],
  [16, 3, 1, [12, 4, 0.2], 'inside'],
  [5, 0, 0, [0, 0, 0.2], 'outside'],
])(
  'cuts %i projects of 80, %i normal and %i not, into %j',
  (projects, normalNumber, notNormalNumber, values, place) => {
    const slices = slicesOf([{ enterpriseId: 'a', enterpriseName: 'A', projects, normalNumber, notNormalNumber }], 80);
    expect(slices.map(({ value }) => value)).toEqual(values);
    expect(slices.map(({ label }) => label.position)).toEqual([place, undefined, undefined]);
  },
);
