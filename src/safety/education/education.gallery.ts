/*
 * Supplies the gallery entries of the pages for talks before a shift. The waiting list and the
 * entry form share `withMeeting`, which makes a sample package, stores a filled talk in it and
 * adds a photo. The detail and export pages are given a fixed record id instead.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom } from 'rxjs';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { addSamplePhoto } from '@app/gallery/offline/sample-photo';
import { meetingGroup } from './local-morning-conference';
import { LocalMorningConferencePackages } from './local-morning-conference-packages';
import { newMeeting } from './meeting-form';

/**
 * Both counts are digits in text form, as an input would leave them, so they pass the check for
 * numbers in `meetingRefusal`.
 */
const TYPED = {
  name: '高处作业安全交底',
  partakeUnit: '1#楼南侧讲评台',
  speaker: '孙立平',
  partakeTeam: '架子班',
  partakeNumber: '18',
  specialWorkNumber: '4',
};

/** A region with one talk that waits. */
function withMeeting() {
  const packages = new LocalMorningConferencePackages(inject(Api), Velmor.enterpriseId);
  return samplePackage(packages, async () => undefined).pipe(
    concatMap(async (region) => {
      const { localRecord_up, files } = packages.getItem(region.id);
      // `TYPED` is spread last, so it replaces the blanks of `newMeeting`: `partakeNumber` goes
      // from null to '18'. The photo has to follow, because its group is built from the stored
      // talk.
      const item = await firstValueFrom(localRecord_up.addOrUpdate({ ...newMeeting(region), ...TYPED }));
      await addSamplePhoto(files, meetingGroup(item));
      return { region, item };
    }),
  );
}

export const educationEntries = [
  entry({ name: 'education-projects', page: () => import('./morning-conference-region-list.page') }),
  entry({ name: 'education-waiting', page: () => import('./morning-add-new.component'), params: withMeeting }),
  entry({ name: 'education-entry', page: () => import('./morning-conference-entry.page'), params: withMeeting }),
  entry({ name: 'education-report', page: () => import('./safe-morning-record.page') }),
  entry({ name: 'education-detail', page: () => import('./meeting-detail.page'), params: { resultId: 'meeting-1' } }),
  entry({ name: 'education-export', page: () => import('./meeting-export.page'), params: { item: 'meeting-1' } }),
];
