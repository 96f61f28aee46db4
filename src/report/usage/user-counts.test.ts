/*
 * Pins the limit at its edge: three calendar months to the day still count, one day more or a
 * missing date does not.
 */
import { isWithinThreeMonths } from './user-counts';

it.each([
  ['2024-01-01', '2024-04-01', true],
  ['2024-01-01', '2024-04-02', false],
  ['2024-01-31', '2024-04-30', true],
  ['2024-06-01', '2024-01-01', true],
  [undefined, '2024-01-01', false],
  ['2024-01-01', undefined, false],
])('from %s to %s is within three months: %s', (startDate, endDate, expected) =>
  expect(isWithinThreeMonths({ startDate, endDate })).toBe(expected),
);
