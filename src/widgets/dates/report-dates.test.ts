/*
 * Checks how ReportDates recognises a quick range by its days, and how DateBar treats dates of the
 * user's own, with the clock held at one moment.
 */
import { DateBar } from './date-bar.component';
import { allDates, lastDays, lastMonths } from './date-range';
import { ReportDates } from './report-dates';

// Month 2 is March. On its 31st, one month back has no such day and gives 2024-02-29, the second
// row below.
beforeEach(() => vi.useFakeTimers({ now: new Date(2024, 2, 31, 0, 30) }));
afterEach(() => vi.useRealTimers());

const newDates = () => new ReportDates([lastDays(1, 7), lastMonths(2, 1), allDates(0)]);

it.each([
  ['2024-03-24', '2024-03-31', 1],
  ['2024-02-29', '2024-03-31', 2],
  ['2024-03-17', '2024-03-31', undefined],
  ['2024-03-23', '2024-03-30', undefined],
  ['', null, 0],
])("marks a filter's range from %j to %j as quick range %s", (startDate, endDate, code) => {
  const dates = newDates();
  // The new object starts with code 1 marked, so the rows that expect undefined also show that set
  // takes a mark away. An empty string and null both count as an open side and match code 0.
  dates.set({ startDate, endDate });
  expect(dates.dateType).toBe(code);
});

it('uses no range that the page refuses, and lets an open end pass', () => {
  const bar = Object.assign(new DateBar(), { dates: newDates() });
  bar.accepts = ({ startDate }) => !!startDate;
  const asked: unknown[] = [];
  bar.changed.subscribe(() => asked.push([bar.dates.startDate, bar.dates.endDate]));
  bar.customed();
  bar.draft.endDate = '2024-01-31';
  bar.timeSure();
  // The draft has no first day, so the page refuses it: the fields stay open and the seven days
  // from the start remain.
  expect([bar.custom, bar.dates.startDate, bar.dates.endDate]).toEqual([true, '2024-03-24', '2024-03-31']);
  bar.draft = { startDate: '2024-01-01' };
  bar.timeSure();
  // One entry proves that the refused attempt emitted nothing.
  expect(asked).toEqual([['2024-01-01', undefined]]);
});
