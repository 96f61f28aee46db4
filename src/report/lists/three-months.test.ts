/*
 * Checks that a range may span three calendar months to the day, and that each refusal, such as
 * for a missing end, alerts exactly once.
 */
import { withinThreeMonths } from './three-months';

it.each([
  ['2024-01-01', '2024-04-01', true],
  ['2024-01-01', '2024-04-02', false],
  ['2024-01-31', '2024-04-30', true],
  ['2024-06-01', '2024-01-01', true],
  [undefined, '2024-01-01', false],
  ['2024-01-01', undefined, false],
])('takes the days from %s to %s: %s', (startDate, endDate, isTaken) => {
  const alert = vi.fn();
  expect(withinThreeMonths({ alert })({ startDate, endDate })).toBe(isTaken);
  expect(alert).toHaveBeenCalledTimes(Number(!isTaken));
});
