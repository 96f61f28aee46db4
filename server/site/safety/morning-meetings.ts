/*
 * Fills a table with forty past morning meetings, running from yesterday backwards. Talks and
 * stages are picked by remainders of the index, so the same data comes out on each run apart from
 * the dates. meetingGroups then derives a group name from every row of the table.
 */
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import type { MorningMeetingRecord } from '../../../src/api/v2/safety/safety-patrol.model';
import { daysFromNow } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';
import { regions } from '../base/regions';

export type Meeting = MorningMeetingRecord & { creatorUserId: string };

const talks = [
  ['高处作业安全交底', '孙立平', '架子班'],
  ['临时用电注意事项', '马建华', '水电班'],
  ['模板拆除作业要点', '刘大伟', '木工班'],
  ['塔吊吊装信号与站位', '孙立平', '钢筋班'],
];

/** A talk on each of the last forty days, in the first three stages by turns. */
export function morningMeetings(site: Site) {
  const stages = site.get(regions).all(({ regionType }) => regionType === RegionType.Stage);
  return new Table<Meeting>(
    Array.from({ length: 40 }, (_, index) => {
      // Four talks and three stages repeat together after 12 days, so a stage does not always hear
      // the same talk.
      const [name, speaker, partakeTeam] = talks[index % talks.length];
      const stage = stages[index % 3];
      const project = site.get(regions).find(stage.parentId)!;
      const creationTime = daysFromNow(-index - 1, '07:20');
      // The coordinate swaps its two parts, so '36,120' becomes '120,36'; a project without one
      // would fail here. Attendance runs from 12 to 26, for example 12 + 21 % 15 = 18 at index 3,
      // and stays above the special workers, who number 0 to 4.
      return {
        id: `meeting-${index + 1}`,
        name,
        speaker,
        partakeTeam,
        regionId: stage.id,
        regionName: project.name + stage.name,
        enterpriseId: stage.id.slice(0, 5),
        partakeUnit: project.extend!.address ?? '',
        coordinate: project.extend!.latitudeAndLongitude!.split(',').reverse().join(),
        partakeNumber: String(12 + ((index * 7) % 15)),
        specialWorkNumber: String(index % 5),
        morningMeetingDate: creationTime.slice(0, 10),
        morningMeetingTime: '06:50',
        creationTime,
        creatorUserId: '1012',
        partakeMonitor: '',
        speakerTeam: '',
        speakerJob: '',
        unitName: '',
        meetingContent: '',
        pushRange: '',
      };
    }),
  );
}

export const meetingGroups = (site: Site) =>
  site
    .get(morningMeetings)
    .all()
    .map(({ regionId, id }) => `morningconference-${regionId}${id}`);
