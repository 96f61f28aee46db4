import dayjs from 'dayjs';

/** The last day of a time limit; nothing without a day to count from. */
export function expireDate(from: string | undefined, days: number | undefined): string {
  return from
    ? dayjs(from)
        .add(days ?? 0, 'day')
        .format('YYYY-MM-DD')
    : '';
}
