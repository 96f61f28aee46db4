/*
 * Holds the rules of the form for a talk: its fields with their labels, the blank record and the
 * check before saving. The same field list drives the inputs, the detail page and
 * `meetingRefusal`, so a field added to it is shown and required at once.
 */
import dayjs from 'dayjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { MorningMeetingRecord } from '@app/api/v2/safety/safety-patrol.model';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';

/** What the user types, all of it required. */
export const MEETING_FIELDS = [
  { key: 'name', label: '教育主题', isCount: false },
  { key: 'partakeUnit', label: '教育地点', isCount: false },
  { key: 'speaker', label: '主讲人', isCount: false },
  { key: 'partakeTeam', label: '班组', isCount: false },
  { key: 'partakeNumber', label: '一般劳务人员数', isCount: true },
  { key: 'specialWorkNumber', label: '特种人员人数', isCount: true },
] as const;

export function newMeeting({ id, name, parent }: OpenedRegion): MorningMeetingRecord {
  // The name joins project and stage without a space: '临江花园' and '一期' give '临江花园一期'.
  return {
    id: Velmor.uuid(),
    name: '',
    regionName: parent.name + name,
    regionId: id,
    meetingContent: '',
    partakeUnit: '',
    partakeTeam: '',
    partakeMonitor: '',
    pushRange: '',
    speaker: '',
    speakerTeam: '',
    speakerJob: '',
    enterpriseId: Velmor.enterpriseId,
    partakeNumber: null,
    morningMeetingDate: dayjs().format('YYYY-MM-DD'),
    morningMeetingTime: dayjs().format('HH:mm'),
    unitName: '',
    specialWorkNumber: '',
  };
}

/** Why the record can't be saved, and for how many milliseconds that is shown. */
export function meetingRefusal(
  record: MorningMeetingRecord,
  files: Pick<FileRecord, 'type'>[],
): [text: string, duration: number] | undefined {
  // Tests for falsy values, so '', null and the number 0 count as empty, but the text '0' does
  // not.
  const empty = MEETING_FIELDS.find(({ key }) => !record[key]);
  if (empty) return [`${empty.label}未填写`, 3000];
  // The whole text must be digits: '12' passes, while '-3', '1.5' and ' 3' are refused.
  const wrong = MEETING_FIELDS.find(({ key, isCount }) => isCount && !/^[0-9]+$/.test(String(record[key])));
  if (wrong) return [`${wrong.label}不是数字类型`, 2000];
  return files.some(({ type }) => type === 'video') ? undefined : ['未上传小视频', 3000];
}
