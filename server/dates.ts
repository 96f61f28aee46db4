import dayjs from 'dayjs';

/** The servers write their times without a zone. The phones take them for their own, which is that of the sites. */
process.env['TZ'] = 'Asia/Shanghai';

/** A time as the servers write it; phones may send theirs in UTC. */
export const siteTime = (time?: string) => dayjs(time).format('YYYY-MM-DDTHH:mm:ss');

export const now = () => siteTime();

/** A time of day some days from now, as the servers write it: `daysFromNow(-3, '14:30')`. */
export const daysFromNow = (days: number, time = '09:00') =>
  `${dayjs().add(days, 'day').format('YYYY-MM-DD')}T${time}:00`;

/** What is left of a time limit; negative after its end. */
export const daysLeft = (from: string, days: number) =>
  dayjs(from).startOf('day').add(days, 'day').diff(dayjs().startOf('day'), 'day');

/** The site's own day: a phone sends its times in UTC, and asks for the days of its own calendar. */
export const dayOf = (time: string) => dayjs(time).format('YYYY-MM-DD');
