/*
 * Tests how the entry page takes up a form that was kept when the app ended. The page class is run
 * without its template, on real local tables but with a faked position, address service and
 * navigation. Each test opens the page, brings the kept forms into the wanted state, reads them
 * back and opens the page again.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { Api } from '@app/api/api';
import { AppConfig } from '@app/core/app-config';
import { keepForms, readKeptForms, type KeptForm } from '@app/core/local/kept-forms';
import { LocalTable } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { GeocodingService } from '@app/map/position/geocoding.service';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { meetingGroup } from './local-morning-conference';
import { newMeeting } from './meeting-form';
import MorningConferenceEntryPage from './morning-conference-entry.page';

/**
 * Vitest moves `vi.mock` above the imports, so the object its factory uses has to be hoisted as
 * well.
 */
const position = vi.hoisted(() => ({ here: [0, 0] }));
// `here` is read at each call, which lets a test move the phone between two openings.
vi.mock('@app/map/position/position-recorder', () => ({ firstFix: () => of(position.here) }));

new VelmorEvent();
Velmor.config = new AppConfig();

let region = { id: '', name: '一期', parent: { id: '', name: '临江花园' } } as OpenedRegion;

beforeEach(() => {
  // A new id for each test gives its talks their own groups, as the region's id is part of a
  // group's name.
  region = { ...region, id: Velmor.uuid() };
  // Answers with the text it was asked for, so the order of longitude and latitude shows up in the
  // result.
  const address = (place: string) => of({ district: `${place}附近` });
  TestBed.configureTestingModule({
    providers: [
      { provide: Api, useValue: {} },
      { provide: Navigator, useValue: {} },
      { provide: GeocodingService, useValue: { address } },
    ],
  });
});
// `openAt` fakes the date and leaves it so, hence the reset here.
afterEach(() => vi.useRealTimers());

/**
 * Does by hand what Angular would do: construct in an injection context for the `inject` fields,
 * set the input, then call `ngOnInit`, which needs `region`.
 */
function open(): MorningConferenceEntryPage {
  const page = TestBed.runInInjectionContext(() => new MorningConferenceEntryPage());
  Object.assign(page, { region });
  page.ngOnInit();
  return page;
}

it('is held here and now, when the app has ended behind the camera of one that said nothing', async () => {
  const openAt = async (day: string, ...here: number[]) => {
    // Just `Date` is faked. Real timers keep running, so asynchronous work in the local tables
    // can't stall on them.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${day}T12:00`) });
    position.here = here;
    const page = open();
    // `renew` waits for a count of the files before it changes the date, so the record is looked
    // at after a count has been awaited here too.
    await firstValueFrom(page.attachments.count());
    return page.data;
  };
  await openAt('2026-12-27', 114, 22);
  // Stands for the end of the app and its next start: the open form is stored, then read back
  // before the second page opens.
  await keepForms(true);
  await readKeptForms();
  const { morningMeetingDate, coordinate, partakeUnit } = await openAt('2026-12-28', 115, 23);
  expect([morningMeetingDate, coordinate, partakeUnit]).toEqual(['2026-12-28', '23,115', '115,23附近']);
});

it('goes on with a talk that an earlier build has kept, and its clip', async () => {
  // Has an id of its own, so its group differs from that of the page opened next. The clip is
  // stored under this group.
  const said = { ...newMeeting(region), name: '雨季防滑' };
  const { local } = open();
  const { files } = local;
  const group = meetingGroup(said);
  await firstValueFrom(files.addOrUpdate({ id: 'clip', uniqueId: 'clip', group, name: 'clip.mp4' }));
  // Finds the row that opening the page has left, by the table its files lie in, to serve as the
  // base for the older one.
  const [row] = await firstValueFrom(
    new LocalTable<KeptForm>('kept_forms').findAll(({ table }) => table === files.table),
  );
  await firstValueFrom(new LocalTable<KeptForm>('kept_forms').addOrUpdate({ ...row, group, said, version: 1 }));
  await readKeptForms();
  const page = open();
  expect([page.data.name, await firstValueFrom(page.attachments.count())]).toEqual(['雨季防滑', 1]);
});
