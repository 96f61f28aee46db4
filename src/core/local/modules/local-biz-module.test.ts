/*
 * Drives a small business module through recording, upload and clearing, and looks at what stays
 * on the phone. The tests swap `server` to refuse or accept, and each works in another region, so
 * that their meetings lie in separate tables.
 */
import { firstValueFrom, from, map, of, throwError, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { AppConfig } from '../../app-config';
import { Velmor } from '../../velmor';
import { VelmorEvent } from '../../velmor-event';
import type { KeptForm } from '../kept-forms';
import { LocalTable } from '../local-table';
import { LocalBizModule } from './local-biz-module';

interface Meeting {
  id: string;
  name: string;
}

/**
 * Read anew at each upload, so a test can change the answer after the module exists.
 */
let server: (rows: Meeting[]) => Observable<unknown>;

class Meetings extends LocalBizModule {
  readonly meetings = this.recorded<Meeting>(`meetings_${this.regionId}`, (rows) => server(rows));
}

beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
});

it('lets a business declare its records, and removes with their photos only those that have arrived', async () => {
  const module = new Meetings({} as Api, 'STUVK', 'STUVK010010000100001', 'meetings');
  const { meetings, files } = module;
  // Turns the callbacks into a promise that rejects with what the server threw.
  const upload = () => new Promise((done, fail) => module.upload(() => undefined, done, fail));
  // First whether anything is offline, then the ids of the records, then those of the photos.
  const state = async () => {
    const [rows, photos] = [await firstValueFrom(meetings.findAll()), await firstValueFrom(files.findAll())];
    return [await firstValueFrom(module.hasOffline()), ...[...rows, ...photos].map(({ id }) => id)];
  };
  // The group ties a photo to its record: `pmorning` goes to `meetings-morning`.
  const photo = (id: string) => ({ id, uniqueId: id, group: `meetings-${id.slice(1)}`, name: '', url: '/api/sent' });
  await firstValueFrom(
    meetings.append([
      { id: 'morning', name: '' },
      { id: 'evening', name: '' },
    ]),
  );
  await firstValueFrom(files.append([photo('pmorning'), photo('pevening')]));

  server = () => throwError(() => 'refused');
  await expect(upload()).rejects.toBe('refused');
  // After a refused upload nothing counts as sent, so this must remove nothing.
  await module.clearBatchs('sent');
  expect(await state()).toEqual([true, 'morning', 'evening', 'pmorning', 'pevening']);

  server = () => of(true);
  await upload();
  // A change after the upload makes the record unsent again; it must survive the clearing together
  // with its photo, while `morning` goes.
  await firstValueFrom(meetings.addOrUpdate({ id: 'evening', name: '补录' }));
  await module.clearBatchs('sent');
  expect(await state()).toEqual([true, 'evening', 'pevening']);
  // Without 'sent' everything goes, unsent records too.
  await module.clearBatchs();
  expect(await state()).toEqual([false]);
});

it('forgets what was cut off in a record that was sent or deleted, and in no other', async () => {
  const module = new Meetings({} as Api, 'STUVK', 'STUVK010010000100002', 'meetings');
  const kept = new LocalTable<KeptForm>('kept_forms');
  const { table } = module.files;
  // A form without a list of photos is marked as owning them.
  const form = (group: string, photos?: []) => ({ id: group, table, group, photos, ownsPhotos: !photos, said: {} });
  await firstValueFrom(
    kept.append([
      form('meetings-sent', []),
      form('meetings-*', []),
      form('downloaded', []),
      form('remark', []),
      form('new'),
    ]),
  );
  // Only this record is sent. Its form goes, and so does the one whose group ends in `*`; the
  // other three stay.
  await firstValueFrom(module.meetings.append([{ id: 'meetings-sent', name: '' }]));

  server = () => of(true);
  await new Promise((done, fail) => module.upload(() => undefined, done, fail));
  await module.clearBatchs('sent');
  const left = async () => (await firstValueFrom(kept.findAll())).map(({ id }) => id);
  expect(await left()).toEqual(['downloaded', 'remark', 'new']);
  // No photo of this group is stored, yet retracting the group drops its form.
  await module.retractFiles(({ group }) => group === 'remark');
  expect(await left()).toEqual(['downloaded', 'new']);
  expect(await firstValueFrom(module.hasRecords())).toBe(false);
  // A kept form counts here even when no record is left.
  expect(await firstValueFrom(module.hasOfflineAndStash())).toBe(true);
  await module.clearBatchs();
  expect(await left()).toEqual([]);
});

it('ends an upload although the user goes on recording', async () => {
  const module = new Meetings({} as Api, 'STUVK', 'STUVK010010000100003', 'meetings');
  const { meetings, files } = module;
  let count = 0;
  // Each call adds a meeting and a photo of the same group, under a new number.
  const record = async () => {
    const id = `meeting${count++}`;
    await firstValueFrom(meetings.append([{ id, name: '' }]));
    await firstValueFrom(files.append([{ id: `photo-${id}`, uniqueId: id, group: id, name: '' }]));
  };
  // Sending one photo records the next meeting, so an upload that waited for an empty table would
  // never end.
  vi.spyOn(files as any, 'send').mockImplementation(() =>
    from(record()).pipe(map(() => ({ responseCode: 200, response: '{}' }))),
  );
  server = () => of(true);
  await record();
  await new Promise((done, fail) => module.upload(() => undefined, done, fail));
  await module.clearBatchs('sent');
  const left = [await firstValueFrom(meetings.findAll()), await firstValueFrom(files.findAll())];
  // Just the last meeting is left. Had its photo been sent as well, that would have recorded
  // another one.
  expect(left.map((rows) => rows.map(({ id }) => id))).toEqual([
    [`meeting${count - 1}`],
    [`photo-meeting${count - 1}`],
  ]);
});
