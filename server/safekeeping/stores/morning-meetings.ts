/*
 * Saves a new morning meeting for the current region and finds its creators on the site by the
 * meeting's id. `newMeeting` makes the whole record, id included, so the id returned is read from
 * it and not chosen here. The photo group is likewise derived from the finished record.
 */
import { firstValueFrom } from 'rxjs';
import { meetingGroup, type LocalMorningConference } from '../../../src/safety/education/local-morning-conference';
import { LocalMorningConferencePackages } from '../../../src/safety/education/local-morning-conference-packages';
import { newMeeting } from '../../../src/safety/education/meeting-form';
import { morningMeetings } from '../../site/safety/morning-meetings';
import type { Store } from '../store.model';

export const education: Store<LocalMorningConference> = {
  packages: (api, site) => new LocalMorningConferencePackages(api, site),

  async record({ localRecord_up: table, regionId }) {
    const record = newMeeting({ id: regionId, name: '一期', parent: { id: '', name: '临江花园', children: [] } });
    await firstValueFrom(table.addOrUpdate(record));
    return { id: record.id, table, group: meetingGroup(record) };
  },

  authors: (site, id) =>
    site
      .get(morningMeetings)
      .all((meeting) => meeting.id === id)
      .map(({ creatorUserId }) => creatorUserId),
};
