/*
 * Checks the conversion of recorder days and recording times, including repeated days and absent
 * values.
 */
import { exceptionDays, spanOf } from './recorder-days';

it('marks each day with an exception once', () => {
  // The 20th comes in two date forms and with the flag as text and as number, yet must appear only
  // once, without its time.
  const days = [
    { date: '2026-05-20', exceptionFlag: 0 },
    { date: '2026-05-20 08:00:00', exceptionFlag: '1' },
    { date: '2026-05-20', exceptionFlag: 1 },
    { date: '2026-05-21', exceptionFlag: 0 },
  ];
  expect(exceptionDays(days)).toEqual(['2026-05-20']);
});

it.each([
  [{ takeTime: '2026-05-20 23:59:30', duration: 45 }, '2026-05-20 23:59:30', '2026-05-21 00:00:15'],
  [{ takeTime: '2026-05-20 08:00:00' }, '2026-05-20 08:00:00', ''],
  [{ duration: 45 }, '', ''],
])('tells when a recording began and ended (%#)', (recording, startDate, endDate) =>
  expect(spanOf({ camerasId: '1', ...recording })).toEqual({ startDate, endDate }),
);
