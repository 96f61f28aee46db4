import type { QuickRange } from './date-range';

/** The dates of a filter page, which a quick range fills or the user sets. */
export class DateDraft {
  fromDate?: string | null;
  toDate?: string | null;
  /** The code of the quick range that is marked. */
  dateType?: number | null;

  constructor(readonly ranges: readonly QuickRange[]) {}

  selectTime(code: number): void {
    const { startDate, endDate } = this.ranges.find((quick) => quick.code === code)!.range();
    this.fromDate = startDate;
    this.toDate = endDate;
    this.dateType = code;
  }

  /** The mark stays. */
  clear(): void {
    this.fromDate = this.toDate = null;
  }
}
