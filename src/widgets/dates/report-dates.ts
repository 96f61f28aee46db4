import { dayOf, type DateRange, type QuickRange } from './date-range';

/** The dates that a page asks for, and which of its quick ranges they are. */
export class ReportDates {
  /** The code of the quick range in force, if it is one. */
  dateType?: number;
  /** A side that is open is undefined, so that a request leaves it out. */
  startDate?: string;
  endDate?: string;

  constructor(
    readonly ranges: readonly QuickRange[],
    private readonly firstCode = ranges[0].code,
  ) {
    this.reset();
  }

  /** Back to the range with which the page opened. */
  reset(): void {
    this.selectTime(this.firstCode);
  }

  selectTime(code: number): void {
    this.set(this.ranges.find((quick) => quick.code === code)?.range() ?? {});
    this.dateType = code;
  }

  /** Dates from elsewhere, such as a filter. They mark the quick range that has just these days. */
  set({ startDate, endDate }: DateRange): void {
    this.startDate = startDate || undefined;
    this.endDate = endDate || undefined;
    this.dateType = this.ranges.find(({ range }) => {
      const quick = range();
      return dayOf(quick.startDate) === dayOf(startDate) && dayOf(quick.endDate) === dayOf(endDate);
    })?.code;
  }
}
