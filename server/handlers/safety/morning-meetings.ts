/*
 * Stores morning meetings and gives them back as a filtered list, as single records or as an
 * export. Posting stamps each record with its time and creator, and the queries read the same
 * store. Single records and exports share one lookup.
 */
import { siteOf } from '../../../src/api/region-ids';
import type { MorningMeetingRecord } from '../../../src/api/v2/safety/safety-patrol.model';
import { now } from '../../dates';
import { answers } from '../../handlers';
import { Refusal } from '../../refusal';
import type { Site } from '../../site';
import { files } from '../../site/files';
import { morningMeetings, type Meeting } from '../../site/safety/morning-meetings';

/**
 * An unknown id ends in a 404 refusal, so callers need no check of their own.
 */
function meeting(site: Site, id?: string): Meeting {
  const found = site.get(morningMeetings).find(id);
  if (!found) throw new Refusal(404, '记录不存在');
  return found;
}

/**
 * Date and time are joined into one text for sorting, so both must be written in a form that sorts
 * by time.
 */
const heldAt = ({ morningMeetingDate, morningMeetingTime }: Meeting) => morningMeetingDate + morningMeetingTime;

export default answers({
  'safe.meetingPost': ({ body }, { site, user }) => {
    // The stamps come after the spread and so replace any sent by the client.
    const signed = (record: MorningMeetingRecord) => ({
      ...record,
      creationTime: now(),
      creatorUserId: String(user.id),
    });
    site.get(morningMeetings).put(body.map(signed));
    return true;
  },

  'safe.meetingQuery': ({ enterpriseId, regionId, fromData, toData, Skip = '0', Limit = '30' }, { site }) => {
    const places = (regionId || siteOf(enterpriseId)).split(',');
    const found = site
      .get(morningMeetings)
      .all(
        ({ regionId, morningMeetingDate: day }) =>
          places.some((id) => regionId.startsWith(id)) && (!fromData || day >= fromData) && (!toData || day <= toData),
      )
      .sort((one, other) => heldAt(other).localeCompare(heldAt(one)));
    // Skip 30 with limit 30 gives the second thirty; the total ignores both.
    return { items: found.slice(Number(Skip), Number(Skip) + Number(Limit)), totalNum: found.length };
  },

  'safe.meetingGet': ({ id }, { site }) => meeting(site, id),

  'safe.meetingExport': ({ Id }, { site }) => ({
    ...site.get(files).find('safety-manual.pdf')!,
    name: `${meeting(site, Id).name}.pdf`,
  }),
});
