/*
 * Runs ServerAttachments and PendingUploads together against a fake host and a fake fetch. Uploads
 * land in stored, which the host's query lists, and deletions on the server are noted in deleted.
 * Tests steer the course by going offline, by holding uploads at a gate and by changing the user.
 * A new PendingUploads stands for a restart of the app, since it begins with empty maps and finds
 * only what was kept on the phone.
 */
import { firstValueFrom, lastValueFrom, of, throwError, type Observable } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { ApiConnection } from '@app/core/connection/api-connection';
import { userLeaves } from '@app/core/user/same-user';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { PendingUploads } from './pending-uploads';
import { ServerAttachments } from './server-attachments';

const photo = (id: string): FileRecord => ({ id, uniqueId: id, group: 'g', name: `${id}.jpg`, url: `blob:${id}` });
/**
 * Subscribes at once, so sending begins with this call and not when the result is awaited.
 */
const outcome = (stream: Observable<unknown>) =>
  lastValueFrom(stream).then(
    () => 'sent',
    () => 'failed',
  );

let stored: FileRecord[];
const deleted: string[] = [];
let isOnline: boolean;
/** The next upload waits for it. */
let gate: Promise<void> | undefined;

/**
 * Without an argument each call makes its own PendingUploads. Tests that look into a running
 * upload pass or keep the same one.
 */
const open = (uploads = new PendingUploads()) =>
  new ServerAttachments(
    {
      address: 'http://files',
      // Yields fresh copies, as list() writes a display address into each record it gets.
      query: () => (isOnline ? of(stored.map((file) => ({ ...file }))) : throwError(() => 'offline')),
      // The id is noted when delete is called, even before anyone subscribes.
      delete: (id) => of(deleted.push(id)),
      addressOf: ({ uniqueId }) => `http://files/api/v2/files/${uniqueId}/thumb?size=100`,
    },
    uploads,
  );

beforeEach(() => {
  localStorage.clear();
  new VelmorEvent();
  Velmor.file = 'http://files';
  ApiConnection.token = 'token';
  stored = [];
  // The host holds on to this one array, so it is emptied and not replaced.
  deleted.length = 0;
  isOnline = true;
  gate = undefined;
  vi.stubGlobal('fetch', async (url: string) => {
    if (url.startsWith('blob:')) return { ok: true, blob: async () => new Blob(['picture']) };
    // The connection is checked after the gate, so a test can decide the outcome while the upload
    // waits.
    await gate;
    if (!isOnline) throw new Error('offline');
    // Every upload is answered with the same id, so tests tell how many arrived by the length of
    // stored.
    const record = { ...photo('on-server'), url: '/api/v2/files/on-server/content' };
    stored.push(record);
    return { ok: true, status: 200, headers: new Headers(), blob: async () => new Blob([JSON.stringify(record)]) };
  });
});
afterEach(() => void vi.unstubAllGlobals());

it('keeps a photo that did not get through, over a restart, until it is sent again', async () => {
  isOnline = false;
  expect(await outcome(open().add(photo('p')))).toBe('failed');

  const source = open();
  const [waiting] = await firstValueFrom(source.waiting('g'));
  expect([waiting.id, source.isFailed(waiting)]).toEqual(['p', true]);
  isOnline = true;
  // The answer's fields are merged into this very record, which is why its id has changed in the
  // next check.
  expect(await outcome(source.add(waiting))).toBe('sent');
  expect([waiting.id, source.isFailed(waiting)]).toEqual(['on-server', false]);
  expect((await firstValueFrom(source.list('g'))).map(({ id }) => id)).toEqual(['on-server']);
});

it('deletes a photo that is being sent from the server, not only from the phone', async () => {
  let openGate!: () => void;
  gate = new Promise((resolve) => (openGate = resolve));
  const source = open();
  const sending = outcome(source.add(photo('p')));
  await expect.poll(() => firstValueFrom(source.list('g'))).toHaveLength(1);
  const [listed] = await firstValueFrom(source.list('g'));
  expect(source.isFailed(listed)).toBe(false);
  // The upload is first in line, so removing waits for its end. By then the record bears the
  // server's id, and the deletion goes to the host.
  const deleting = lastValueFrom(source.remove(listed));
  openGate();
  await Promise.all([sending, deleting]);
  expect(deleted).toEqual(['on-server']);
});

it('sends photos one after the other, and none that was deleted before its turn', async () => {
  const gates: (() => void)[] = [];
  const { fetch } = globalThis;
  vi.stubGlobal('fetch', async (url: string) => {
    if (!url.startsWith('blob:')) await new Promise<void>((resolve) => gates.push(resolve));
    // Once its gate opens, the call goes on to the fake from beforeEach.
    return fetch(url);
  });
  const source = open();
  const photos = ['p', 'q', 'r'].map(photo);
  const sending = photos.map((file) => outcome(source.add(file)));
  await expect.poll(() => gates).toHaveLength(1);
  expect(await firstValueFrom(source.waiting('g'))).toHaveLength(3);
  // The second photo is not the one on its way, so it is discarded at once, without waiting for
  // the first.
  await lastValueFrom(source.remove(photos[1]));
  gates[0]();
  // The second gate belongs to the third photo: the turn of the deleted one passes without a
  // request.
  await expect.poll(() => gates).toHaveLength(2);
  gates[1]();
  await Promise.all(sending);
  expect([stored.length, deleted]).toEqual([2, []]);
});

it('sends what did not get through once, and only for its user', async () => {
  isOnline = false;
  Velmor.user = { id: 7 } as typeof Velmor.user;
  await outcome(open().add({ ...photo('p'), uid: 7 }));
  await outcome(open().add({ ...photo('q'), uid: 8 }));

  isOnline = true;
  const uploads = new PendingUploads();
  uploads.resend();
  // The second call must not send the photo again, because it is already running or has arrived.
  uploads.resend();
  await expect.poll(() => firstValueFrom(open(uploads).waiting('g'))).toHaveLength(1);
  expect(stored).toHaveLength(1);
  // The first comes from the host's list, and q still waits, as its uid is 8 and the user is 7.
  expect((await firstValueFrom(open(uploads).list('g'))).map(({ id }) => id)).toEqual(['on-server', 'q']);
});

it('sends no further waiting photo once someone else takes the phone over', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  isOnline = false;
  Velmor.user = { id: 7 } as typeof Velmor.user;
  for (const id of ['p', 'q']) await outcome(open().add({ ...photo(id), uid: 7 }));

  const { fetch } = globalThis;
  const senders: unknown[] = [];
  vi.stubGlobal('fetch', (url: string) => {
    if (url.startsWith('blob:')) return fetch(url);
    senders.push(Velmor.user!.id);
    // Never settles, so the first photo stays on its way when the user leaves.
    return new Promise(() => undefined);
  });
  const uploads = new PendingUploads();
  uploads.resend();
  await expect.poll(() => senders).toEqual([7]);
  userLeaves.next();
  Velmor.user = { id: 8 } as typeof Velmor.user;
  // That nothing more is sent cannot be polled for, so the test leaves some time in which a
  // further request would show.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(senders).toEqual([7]);
});

it('does not send a photo as whoever has signed in while it was being stored', async () => {
  Velmor.user = { id: 7 } as typeof Velmor.user;
  const sending = outcome(open().add(photo('p')));
  // Runs before the awaited storing can go on, so the upload would otherwise start under user 8.
  Velmor.user = { id: 8 } as typeof Velmor.user;
  expect([await sending, stored]).toEqual(['failed', []]);
});
