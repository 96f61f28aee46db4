/*
 * Checks that an entry form put away with a photo on one day can be taken up on the next, as part
 * of that day's inspection. Both days work on one local store, and openOn changes just the clock
 * and the library between them. The draft's group ties the photo to the form. When the restored
 * form is saved, the photo's location row has to follow it to the new batch.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import { Dialogs } from '@app/core/dialogs';
import { LocalBizType } from '@app/core/inspections/local-biz-type';
import { keepForms, readKeptForms } from '@app/core/local/kept-forms';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import ProblemEntryFormPage from './problem-entry-form.page';

new VelmorEvent();
Velmor.config = new AppConfig();

const region = { id: 'STUVK010010000100001', name: '一期' } as Region;
const local = new LocalBizType({} as Api, 'STUVK', region.id, BatchType.DailySafetyCheck);
const close = vi.fn();

afterEach(() => vi.useRealTimers());

/** A new problem of the library in the inspection of that day. */
async function openOn(day: string, libraryId: string): Promise<ProblemEntryFormPage> {
  // Faking Date alone leaves real timers running, which the polling further down needs. A time
  // without a zone is read as local, so noon falls on the given day in whatever zone the test
  // runs.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${day}T12:00`) });
  const bathch = local.newBatch(region);
  const data = { bathch, matter: local.newMatter(bathch.id, region) };
  const page = TestBed.runInInjectionContext(() => new ProblemEntryFormPage());
  Object.assign(page, {
    local,
    region,
    data,
    library: { id: libraryId, name: '', targets: [] } as unknown as LibraryRecord,
  });
  page.ngOnInit();
  await firstValueFrom(page.photos.count());
  return page;
}

it('goes on in the inspection of the next day, with its photo and the place of that', async () => {
  const dialogs = { showLoading: () => () => undefined, toast: () => undefined, confirm: () => of(true) };
  TestBed.configureTestingModule({
    providers: [
      { provide: Dialogs, useValue: dialogs },
      { provide: Navigator, useValue: { close } },
    ],
  });
  const { draft, data } = await openOn('2026-12-27', 'edges');
  await firstValueFrom(local.files.addOrUpdate({ id: 'photo', uniqueId: 'photo', group: draft.group, name: '1.jpg' }));
  const place = { id: 'place', pId: data!.bathch!.id, locationId: 'photo' };
  // The row names the first day's batch in pId and the photo in locationId. Saving on the second
  // day has to rewrite pId.
  await firstValueFrom(local.localLocationInfo.addOrUpdate(place as never));
  draft.taken.push('photo');
  await keepForms(true);
  await readKeptForms();

  // Another library is opened first, which shows that this neither takes over the kept draft nor
  // uses it up: 'edges' still finds it afterwards.
  expect((await openOn('2026-12-28', 'belts')).photos.isRestored).toBe(false);
  const page = await openOn('2026-12-28', 'edges');
  expect([page.draft.group, await firstValueFrom(page.photos.count())]).toEqual([draft.group, 1]);
  Object.assign(page.draft, { target: { id: 'rail', name: '栏杆' } });
  page.draft.info.accountabilityUnitId = 'unit';
  page.save();
  // save() is not awaited, so the closing of the page is what tells that the table can be read.
  await expect.poll(() => close).toHaveBeenCalled();
  const { id } = page.data!.bathch!;
  expect(id).not.toBe(place.pId);
  // Matching against an array also checks its length, so the row must have been moved to the new
  // batch and not copied.
  expect(await firstValueFrom(local.localLocationInfo.findAll())).toMatchObject([{ pId: id }]);
});
