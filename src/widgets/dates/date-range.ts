import dayjs, { type ManipulateType } from 'dayjs';

export const DAY = 'YYYY-MM-DD';

/** The first and the last day, both included. A day that is missing leaves that side open. */
export interface DateRange {
  startDate?: string | null;
  endDate?: string | null;
}

/** A line of a page's table of ranges. The same code means other days on other pages. */
export interface QuickRange {
  code: number;
  label: string;
  /** Asked at the tap, since a page may stay open over midnight. */
  range: () => DateRange;
}

export const today = () => dayjs().format(DAY);

/** The day of a time; empty where there is none. */
export const dayOf = (time?: string | Date | null): string => (time ? dayjs(time).format(DAY) : '');

export const monthAndDay = (time?: string | null): string => (time ? dayjs(time).format('MM-DD') : '');

const back = (count: number, unit: ManipulateType) => () => ({
  startDate: dayjs().subtract(count, unit).format(DAY),
  endDate: today(),
});

export function lastDays(code: number, days: number, label = `最近${days}天`): QuickRange {
  return { code, label, range: back(days, 'day') };
}

/** Calendar months: the same day of the month, or the last one of a shorter month. */
export function lastMonths(code: number, months: number, label = `最近${months}个月`): QuickRange {
  return { code, label, range: back(months, 'month') };
}

export function since(code: number, startDate: string, label = '全部'): QuickRange {
  return { code, label, range: () => ({ startDate, endDate: today() }) };
}

export function allDates(code: number, label = '全部'): QuickRange {
  return { code, label, range: () => ({}) };
}
