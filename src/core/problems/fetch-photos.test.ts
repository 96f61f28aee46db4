/*
 * Runs `fetchPhotos` with a stubbed `fetch` for the pictures and an `Api` that answers from
 * `answers`, the records by group. A test fills `answers`, may let `asked.fails` break some
 * requests, and calls `run`, which works through a task queue and gives the text about missing
 * photos, or undefined. What was stored is then read back from `files`. `beforeEach` renews
 * `files` and `asked`, but `answers` stays until a test sets it.
 */
import { concatMap, defer, firstValueFrom, lastValueFrom, of, throwError, timer } from 'rxjs';
import type { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { LocalFiles } from '../local/local-files';
import { missingFiles } from '../local/models/drawings/fetch-drawings';
import { Tables } from '../local/storage/tables';
import { TaskQueue } from '../local/task-queue';
import { Velmor } from '../velmor';
import { VelmorEvent } from '../velmor-event';
import { fetchPhotos } from './fetch-photos';

/**
 * Has no `url` unless `more` brings one; a record without it counts as one that waits for its
 * upload.
 */
const photo = (id: string, group: string, more: Partial<FileRecord> = {}): FileRecord => ({
  id,
  uniqueId: `content-${id}`,
  group,
  name: `${id}.jpg`,
  ...more,
});
const onServer = { url: '/api/v2/files/x/content' };

let files: LocalFiles;
let answers: Record<string, FileRecord[]>;
let asked: { running: number; most: number; fails: (group: string) => unknown };

beforeEach(() => {
  new VelmorEvent();
  Velmor.file = 'http://files';
  files = new LocalFiles(null, 'e', `photos${Math.random()}`);
  asked = { running: 0, most: 0, fails: () => undefined };
  vi.stubGlobal('fetch', async (url: string) => ({
    ok: !url.includes('gone'),
    status: 200,
    blob: async () => new Blob(['picture']),
  }));
});
afterEach(() => void vi.unstubAllGlobals());

async function run() {
  const query = (group: string) =>
    defer(() => {
      // Runs at each subscription, so a repeated request counts again; `most` keeps the highest
      // number that were open together.
      asked.most = Math.max(asked.most, ++asked.running);
      return timer(1).pipe(
        concatMap(() => {
          asked.running--;
          const failure = asked.fails(group);
          return failure ? throwError(() => failure) : of(answers[group]);
        }),
      );
    });
  const queue = new TaskQueue();
  queue.append(fetchPhotos({ files: { query } } as unknown as Api, files, Object.keys(answers)));
  await lastValueFrom(queue.create(), { defaultValue: undefined });
  return missingFiles(queue);
}
const kept = async () => (await firstValueFrom(files.local.findAll())).map(({ id, group }) => `${group}/${id}`).sort();

it('asks for some groups at once and writes their records together', async () => {
  const numbers = Array.from({ length: 150 }, (_, index) => index);
  answers = Object.fromEntries(numbers.map((number) => [`g${number}`, [photo(`p${number}`, `g${number}`)]]));
  const write = vi.spyOn(Tables.app.files, 'write');
  expect(await run()).toBeUndefined();
  // A part holds max(100, 150 / 10) = 100 groups, so there are two parts, of 100 and 50, with one
  // write each.
  expect(write.mock.calls.filter(([path]) => path.startsWith('data/'))).toHaveLength(2);
  write.mockRestore();
  expect([(await kept()).length, asked.most]).toEqual([150, 6]);
  expect(numbers.every((number) => files.toLocal(`content-p${number}`))).toBe(true);
});

it('renews the groups that have answered, and leaves what waits on the phone', async () => {
  // One content in two groups: `a` no longer lists it and `b` does, so only the record in `a`
  // goes.
  const twin = { ...onServer, uniqueId: 'content-twin' };
  await firstValueFrom(
    files.append([
      photo('old', 'a', onServer),
      photo('twin-a', 'a', twin),
      photo('twin-b', 'b', twin),
      photo('mine', 'a'),
      photo('kept', 'silent', onServer),
      photo('other', 'elsewhere', onServer),
    ]),
  );
  answers = {
    a: [photo('new', 'a'), photo('mine', 'a', onServer)],
    b: [photo('twin-b', 'b', twin), photo('gone', 'b')],
    silent: [],
  };
  asked.fails = (group) => group === 'silent' && new Error('no answer');
  expect(await run()).toBe('部分照片未能下载，请稍后刷新离线包');
  // `silent` failed and `elsewhere` was not asked, so both keep their records; `mine` has no
  // address yet and stays as it is, although the server lists that id too.
  expect(await kept()).toEqual(['a/mine', 'a/new', 'b/gone', 'b/twin-b', 'elsewhere/other', 'silent/kept']);
  // `new` and `gone` were answered without a `url` and got one before they were stored, or they
  // would turn up here.
  const waiting = await firstValueFrom(files.local.findAll(({ url }) => !url));
  expect(waiting.map(({ id }) => id)).toEqual(['mine']);
  expect(['content-new', 'content-gone'].map((id) => !!files.toLocal(id))).toEqual([true, false]);
});

it('names a full phone as the reason', async () => {
  answers = { full: [photo('full', 'full')] };
  const write = vi.spyOn(LocalFiles.prototype, 'writeFile');
  write.mockReturnValue(throwError(() => new DOMException('no room', 'QuotaExceededError')));
  expect(await run()).toBe('手机存储空间不足，部分照片未能下载，请清理后刷新离线包');
  write.mockRestore();
});

it('waits out a gap in the network, and asks no further when that lasts', async () => {
  const numbers = Array.from({ length: 300 }, (_, index) => index);
  answers = Object.fromEntries(numbers.map((number) => [`g${number}`, [photo(`p${number}`, `g${number}`)]]));
  // Taken before the spy is set, so that the replacement calls the real timer and not itself.
  const { setInterval } = globalThis;
  const timers = vi.spyOn(globalThis, 'setInterval').mockImplementation((work) => setInterval(work, 1));
  let count = 0;
  asked.fails = () => ++count > 10 && count < 20 && { status: 0 };
  expect(await run()).toBeUndefined();
  expect((await kept()).length).toBe(300);

  count = 0;
  // Each request moves this clock on by ten seconds, so a lasting gap goes by without real
  // waiting.
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => count * 10_000);
  asked.fails = () => ++count > 60 && { status: 0 };
  expect(await run()).toBe('部分照片未能下载，请稍后刷新离线包');
  expect(count).toBeLessThan(100);

  count = 0;
  // `++count` is there to move the clock. One group fails for good, and `g299`, in the last part,
  // must still be renewed.
  asked.fails = (group) => ++count && group === 'g5' && { status: 0 };
  answers.g299 = [photo('new', 'g299')];
  expect(await run()).toBe('部分照片未能下载，请稍后刷新离线包');
  expect(await kept()).toContain('g299/new');
  clock.mockRestore();
  timers.mockRestore();
});

it('keeps nothing for a user who has left', async () => {
  answers = { a: [photo('a', 'a')], b: [photo('b', 'b')] };
  // `a` does answer, but a part's records are written only after its requests, so the error leaves
  // nothing stored.
  asked.fails = (group) => group === 'b' && { isOtherUser: true };
  await expect(run()).rejects.toMatchObject({ isOtherUser: true });
  expect(await kept()).toEqual([]);
});
