import dayjs from 'dayjs';

/** A time of day some days from now, as the servers write it: `daysFromNow(-3, '14:30')`. */
export const daysFromNow = (days: number, time = '09:00') =>
  `${dayjs().add(days, 'day').format('YYYY-MM-DD')}T${time}:00`;

export const now = () => dayjs().format('YYYY-MM-DDTHH:mm:ss');

/** What is left of a time limit; negative after its end. */
export const daysLeft = (from: string, days: number) =>
  dayjs(from).startOf('day').add(days, 'day').diff(dayjs().startOf('day'), 'day');

/** The site's own day: a phone sends its times in UTC, and asks for the days of its own calendar. */
export const dayOf = (time: string) => dayjs(time).format('YYYY-MM-DD');
