import dayjs from 'dayjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Velmor } from '@app/core/velmor';

const CLOCK = String.raw`(?:[01]?\d|2[0-3]):[0-5]\d(?::[0-5]\d)?`;
/** A tenant whose photos name their uploader when the page gives no remark. */
const NAMES_UPLOADER = 'marrowgate';

/** What the photos of a place are stamped with. */
export function placeRemark(place: string): string {
  return `部位:${place}  上传人:${Velmor.user?.displayName ?? ''}  上传时间:${dayjs().format('YYYY-MM-DD HH:mm')}`;
}

/** The same, but where the configuration asks for it the project has a line of its own. */
export function projectRemark(project: string, part: string): string {
  if (!Velmor.config.get('new-remark')) return placeRemark(project + part);
  const time = dayjs().format('YYYY-MM-DD HH:mm:ss');
  return `项目:${project}  部位:${part}  人员:${Velmor.user?.displayName ?? ''}  时间:${time}`;
}

export function uploaderRemark(userName?: string): string {
  if (!userName || Velmor.identity !== NAMES_UPLOADER) return '';
  return `上传人:${userName}\r\n上传时间:${dayjs().format('YYYY-MM-DD')}`;
}

/** Each word on a line of its own. */
export function wordLines(text: string): string {
  return text.replace(/\s+/g, '\r\n');
}

/** The line that tells when a photo was taken, or by the older wording when it was added: the album has older ones. */
export function timeLine({ creationTime }: Pick<FileRecord, 'creationTime'>): string {
  const time = Velmor.config.get('new-remark') ? dayjs(creationTime) : dayjs();
  return `${timeWord()}:${time.format('YYYY-MM-DD HH:mm:ss')}`;
}

/** A remark without its clock time and without the time lines of earlier photos, each word on a line of its own. */
export function withoutTimes(text: string): string {
  let hadClock = false;
  return text
    .replace(new RegExp(String.raw`\S*${timeWord()}\S*(?:\s+${CLOCK})?|${CLOCK}`, 'g'), (found) => {
      const goes = found.includes(timeWord()) || !hadClock;
      hadClock ||= new RegExp(CLOCK).test(found);
      return goes ? '' : found;
    })
    .split(/\s+/)
    .filter(Boolean)
    .join('\r\n');
}

function timeWord(): string {
  return Velmor.config.get('new-remark') ? '时间' : '上传时间';
}
