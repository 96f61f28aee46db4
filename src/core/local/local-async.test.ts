/*
 * Exercises LocalAsync with a faked version answer and a table whose download only notes which
 * table ran. Before each test the stored models and versions are emptied and the shared `work` and
 * `downloads` are reset. Version tests emit `request:uri` events; sync tests pass a fake api to
 * `ended` and then compare what was noted or told.
 */
import { firstValueFrom, NEVER, of, throwError, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { Velmor } from '../velmor';
import { VelmorEvent } from '../velmor-event';
import { LocalAsync, SyncStatus } from './local-async';
import { LocalTable } from './local-table';
import { Tables } from './storage/tables';
import type { Task } from './task-queue';

const downloads: string[] = [];
let work: Observable<unknown>;

class Values extends LocalTable {
  constructor(api: Api, ...scope: unknown[]) {
    super(`values_${scope.join('_')}`);
    this.register(this, [api, ...scope]);
  }
  download(region?: string): Task {
    // The id is that of the rebuilt table, so a note also shows that its stored arguments were put
    // back in order.
    return { observe: work, callback: () => void downloads.push(`${this.id}: ${region ?? 'all'}`) };
  }
}
class SpecialValues extends Values {}

const answering = (stale: Observable<unknown>) => ({ version: { allMethodKey: vi.fn(() => stale) } }) as unknown as Api;
/**
 * Resolves at Idle or DownloadFailed. After a failed check it therefore waits until the status has
 * gone back to Idle.
 */
const ended = (api: Api) => new Promise<void>((resolve) => LocalAsync.runCallback(api, resolve));

beforeEach(async () => {
  localStorage.clear();
  Velmor.Storage = localStorage;
  new VelmorEvent();
  Velmor.nApi = 'http://site';
  LocalAsync.register([{ name: 'LocalValues', type: Values }]);
  // The name is taken, so this entry is ignored. If it won, a plain Values would be no instance of
  // the registered type and would get no name.
  LocalAsync.register([{ name: 'LocalValues', type: class extends Values {} }]);
  await firstValueFrom(LocalAsync.init().removeAll());
  await firstValueFrom(LocalAsync.version.removeAll());
  work = of(1);
  downloads.length = 0;
});

it('remembers one version for each table, that of its latest answer', async () => {
  const answered = (id: string, uri: string, version?: string) =>
    Velmor.events.emit('request:uri', { id, uri, version: version! });
  answered('a', 'http://site/rows?x=1', '1');
  answered('b', 'http://site/rows', '1');
  answered('a', 'http://site/rows?x=2', '2');
  // Without a version nothing is recorded, so key a stays at /rows?x=2 with version 2.
  answered('a', 'http://site/rows?x=3');
  await expect
    .poll(() => firstValueFrom(LocalAsync.version.findAll()))
    .toEqual([
      { id: '/rows', key: 'b', version: '1' },
      { id: '/rows?x=2', key: 'a', version: '2' },
    ]);
});

it('takes no table for new whose rows found no room', async () => {
  const rows = new LocalTable('rows');
  const write = vi.spyOn(Tables.app.files, 'write').mockRejectedValueOnce(new Error('disk full'));
  Velmor.events.emit('request:uri', { id: 'a', uri: 'http://site/rows', version: '1' });
  await expect(firstValueFrom(rows.set([{ id: 1 }]))).rejects.toThrow('disk full');
  // The version is recorded from a timer that first waits for the tables to settle; checking at
  // once would find an empty list in any case.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(await firstValueFrom(LocalAsync.version.findAll())).toEqual([]);
  write.mockRestore();
  await firstValueFrom(rows.set([]));
});

it('downloads what the server calls stale, whole tables and single regions', async () => {
  const api = {} as Api;
  const ids = [new Values(api, 'e', 1, null), new Values(api, 'e', 1), new SpecialValues(api, 'f')].map(
    ({ id }) => id!,
  );
  expect(ids).toEqual(['LocalValues$e$1$', 'LocalValues$e$1', 'LocalValues$f']);
  // The second key, LocalValues$e$1$$$r1, begins with both of the first two ids followed by $$,
  // but must go to the first table. LocalGone has no stored model and is passed over.
  const stale = [ids[0], `${ids[0]}$$r1`, `${ids[1]}$$r2`, 'LocalGone$e', ids[2]].map((key) => ({ key }));
  await ended(answering(of(stale)));
  expect(downloads).toEqual([
    'LocalValues$e$1$: all',
    'LocalValues$e$1$: r1',
    'LocalValues$e$1: r2',
    'LocalValues$f: all',
  ]);
  new Values(api, 'e', 1).clear();
  expect(await firstValueFrom(LocalAsync.init().get(ids[1]))).toBeUndefined();
});

// Each expected entry is the status number followed by the tip: "10/1" is Running (1) with
// progress 0/1.
it.each<[string, Observable<unknown>, Observable<unknown>, string[], boolean]>([
  ['nothing is stale', of([]), of(1), ['1开始检查', '1检查服务器', '2几秒前'], true],
  ['the server answers nothing', of(''), of(1), ['1开始检查', '1检查服务器', '2几秒前'], true],
  ['a table is stale', of([{ key: 'LocalValues$e' }]), of(1), ['1开始检查', '1检查服务器', '10/1', '2几秒前'], true],
  ['the server fails', throwError(() => 'offline'), of(1), ['1开始检查', '1检查服务器', '3检查失败', '2几秒前'], false],
  ['another server answers', of('<html>'), of(1), ['1开始检查', '1检查服务器', '3检查失败', '2几秒前'], false],
  [
    'a download fails',
    of([{ key: 'LocalValues$e' }]),
    throwError(() => 'offline'),
    ['1开始检查', '1检查服务器', '10/1', '4下载失败', '2几秒前'],
    false,
  ],
])('tells how a sync goes when %s', async (_, stale, download, expected, isSynced) => {
  new Values({} as Api, 'e');
  work = download;
  const told: string[] = [];
  const watching = LocalAsync.info.subscribe(({ status, tips }) => told.push(status + tips));
  // The subject replays its current status on subscribing, which is not part of this sync.
  told.length = 0;
  await ended(answering(stale));
  // A failed download ends the callback while the status is still DownloadFailed; Idle follows a
  // second later.
  await expect.poll(() => LocalAsync.status.status).toBe(SyncStatus.Idle);
  watching.unsubscribe();
  expect(told).toEqual(expected);
  expect(localStorage.getItem('lastAsync') !== null).toBe(isSynced);
});

it('runs once at a time', async () => {
  const slow = answering(of([]));
  // The first run sets Running before it awaits anything, so the second call only adds its
  // callback. Were this api asked, NEVER would keep the test waiting.
  const ignored = answering(NEVER);
  await Promise.all([ended(slow), ended(ignored)]);
  expect(ignored.version.allMethodKey).not.toHaveBeenCalled();
});
