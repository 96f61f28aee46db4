import dayjs from 'dayjs';
import type { RecorderDay, Recording } from '@app/api/v2/files/recorder.model';

const MOMENT = 'YYYY-MM-DD HH:mm:ss';

const day = (date: string) => dayjs(date).format('YYYY-MM-DD');

/** The days on which something was wrong with a recorder. */
export function exceptionDays(days: readonly RecorderDay[]): string[] {
  return [...new Set(days.filter(({ exceptionFlag }) => Number(exceptionFlag) === 1).map(({ date }) => day(date)))];
}

/** The platform lists the days by themselves or in records. */
export function onlineDays(answer: unknown): string[] {
  return Array.isArray(answer) ? answer.map((one) => day(one?.date ?? one)) : [];
}

/** When a recording began and ended; empty where the platform does not know. */
export function spanOf({ takeTime, duration }: Recording): { startDate: string; endDate: string } {
  if (!takeTime) return { startDate: '', endDate: '' };
  const start = dayjs(takeTime);
  return {
    startDate: start.format(MOMENT),
    endDate: duration ? start.add(Number(duration), 'second').format(MOMENT) : '',
  };
}
