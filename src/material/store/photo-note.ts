import dayjs from 'dayjs';
import { Velmor } from '@app/core/velmor';

/** What the new photos of a record are stamped with. */
export function photoNote(regionName: string, timeLabel = '时间:'): string {
  const time = dayjs().format(Velmor.config.get('new-remark') ? 'YYYY-MM-DD HH:mm:ss' : 'YYYY-MM-DD HH:mm');
  return `项目:${regionName}  人员:${Velmor.user?.displayName}  ${timeLabel}${time}`;
}
