import dayjs from 'dayjs';
import type { Dialogs } from '@app/core/dialogs';
import type { DateRange } from '@app/widgets/dates/date-range';

/** A rule for a `<date-bar>`: refuses dates that are missing or further apart. */
export const withinThreeMonths =
  (dialogs: Pick<Dialogs, 'alert'>) =>
  ({ startDate, endDate }: DateRange): boolean => {
    if (startDate && endDate && !dayjs(endDate).isAfter(dayjs(startDate).add(3, 'month'))) return true;
    dialogs.alert('日期跨度不能超过三个月', '温馨提示', 'OK');
    return false;
  };
