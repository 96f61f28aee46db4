/*
 * Runs the phone's offline packages against a real sample server: download, record, upload, remove
 * what was sent. The tables on the phone lie in a fake IndexedDB, and each test gets a server of
 * its own, while the app's global state is set anew before it. Uploading and clearing are separate
 * steps, and many tests look at the phone or the server between them. Failures and events during a
 * transfer are played by replacing the global fetch, which a test puts back before it goes on to
 * normal requests. The later tests cover lists of tasks, where an upload may end in a question to
 * the user instead of a result.
 */
import 'fake-indexeddb/auto';
import type { FastifyInstance } from 'fastify';
import { concatMap, firstValueFrom, lastValueFrom, of, type Observable } from 'rxjs';
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import type { LocalBiz16384 } from '../src/acceptance/store/local-biz16384';
import { LocalBiz16384Packages } from '../src/acceptance/store/local-biz16384-packages';
import { Api } from '../src/api/api';
import { BatchType, PointResult, type BatchRecord } from '../src/api/v2/checks/batch.model';
import { EnterpriseType } from '../src/api/v2/organisation/enterprise.model';
import { MemberType, type EvaluationResultRecord } from '../src/api/v2/safety/safety-evaluation.model';
import { PlanStatus } from '../src/api/v2/safety/special-check.model';
import { AppConfig } from '../src/core/app-config';
import { ApiConnection } from '../src/core/connection/api-connection';
import { LocalAsync } from '../src/core/local/local-async';
import type { LocalTable } from '../src/core/local/local-table';
import { registerModels } from '../src/core/local/models/register-models';
import type { LocalBizModule } from '../src/core/local/modules/local-biz-module';
import type { LocalPackages } from '../src/core/local/packages/local-packages';
import type { LocalTaskPackages } from '../src/core/local/packages/local-task-packages';
import type { PackageRegion } from '../src/core/local/packages/package.model';
import { isAnythingRecorded } from '../src/core/local/recorded-tables';
import { Tables } from '../src/core/local/storage/tables';
import type { UploadQuestion } from '../src/core/local/transfer/upload-question';
import { Velmor } from '../src/core/velmor';
import { VelmorEvent } from '../src/core/velmor-event';
import { LocalDangerousPackages } from '../src/dangerous/store/local-dangerous-packages';
import { Http } from '../src/platform/http';
import type { LocalSafetyEvaluation } from '../src/safety/evaluation/local-safety-evaluation';
import { LocalBizTypePackages } from '../src/safety/three-level/local-biz-type-packages';
import { createApp } from './app';
import { Site } from './site';
import { actions } from './safekeeping/stores/actions';
import type { Store } from './safekeeping/store.model';
import { evaluation } from './safekeeping/stores/evaluation';
import { scoring } from './safekeeping/stores/scoring';
import { people, tokenOf } from './site/base/people';

/**
 * Takes the first value and unsubscribes. A stream that completes without a value rejects, so a
 * silent one can't pass for a result.
 */
const result = <T>(stream: Observable<T>) => firstValueFrom(stream);

let app: FastifyInstance;
let api: Api;
let packages: LocalBiz16384Packages;

// Needed once for the whole run. The storage stub answers null for an unknown key, as a browser
// does. The event object is made for its effect alone, since nobody keeps it.
beforeAll(() => {
  const stored = new Map<string, string>();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
  });
  new VelmorEvent();
  registerModels();
});

// Global state is set again each time because tests change it: taskOf replaces the user and
// sharedEvaluation the token. Port 0 gives each server a free port, which is why the address is
// known only after listen.
beforeEach(async () => {
  app = await createApp();
  const origin = await app.listen({ port: 0 });
  const user = people().find(1001)!;
  Object.assign(Velmor, { api: origin, nApi: origin, file: origin, enterpriseId: 'STUVK', config: new AppConfig() });
  Velmor.user = { id: user.id, enterprise: { type: EnterpriseType.Construction } } as typeof Velmor.user;
  ApiConnection.token = tokenOf(user);
  api = new Api(Velmor, new ApiConnection(new Http()));
  packages = new LocalBiz16384Packages(api, 'STUVK');
});

// The tables are shared by the whole run; without clearing them, a test would find the records of
// the one before.
afterEach(async () => {
  await Tables.app.clear();
  await app.close();
});

/**
 * Turns a pair of callbacks into a promise. The first call settles it, and later ones have no
 * effect.
 */
const finished = <T>(start: (done: (value: T) => void, fail: (error: unknown) => void) => void) =>
  new Promise<T>((resolve, reject) => start(resolve, reject));

/**
 * Takes the first region of the first entry, and returns it because uploads need the region as
 * well as the module.
 */
async function download(): Promise<PackageRegion> {
  const list = await lastValueFrom(packages.query());
  const region = list[0].children[0];
  await finished((ok, fail) => packages.download(list, region, ok, fail));
  return region;
}

/**
 * Resolves with the module once the records are sent, but they stay on the phone until clearBatchs
 * is called. A test can thus look at the state between the two, or stop there.
 */
const upload = <Module extends LocalBizModule>(region: PackageRegion, from: LocalPackages<Module>) =>
  finished<Module>((ok, fail) => from.upload(null, region, ok, fail));

/** A batch of a floor with one point, two photos and a mark on the drawing. */
async function check(module: LocalBiz16384, floor: string, batchNo = 1): Promise<string> {
  const [library] = await result(module.libraries.findAll());
  // A region's id grows by five digits a level: here building 00001, then the floor. Floor "00003"
  // gets the name "3层".
  const region = { id: `${module.regionId}00001${floor}`, name: `${Number(floor)}层` };
  const batch = module.newBatch(region, library, library.targets, EnterpriseType.Construction, null, batchNo);
  const matter = module.newMatter(
    batch.id,
    region,
    library,
    library.targets,
    EnterpriseType.Construction,
    null,
    batchNo,
    1,
  );
  const target = module.newTargetValue(
    module.newLibraryValue(matter, region, library.id),
    region,
    library.targets[0].id,
  );
  // The group carries the batch's id, by which onServer asks for the photos and by which a test
  // below tells whose photos are left.
  const group = `${module.model}-att-${batch.id}-2-${matter.id}`;
  // Point and mark share an id, which ties the place on the drawing to its result. The point is
  // not stored in a table of its own: it travels inside the matter, so the matter must be filled
  // before it is saved at the end.
  module.newTargetValuePoint(target, `mark-${batch.id}`, group, -80, 60, 'floor').result = PointResult.Pass;
  for (const name of ['墙面', '地面']) {
    const id = `${batch.id}-${name}`;
    // Content and record of a photo are stored apart, and an upload needs both.
    await result(module.files.writeFile(id, name));
    await result(module.files.addOrUpdate({ id, uniqueId: id, group, name: `${name}.jpg` }));
  }
  const mark = { id: `mark-${batch.id}`, uniqueId: 'floor', group: `measure-${batch.id}`, geometry: '-80,60' };
  await result(module.localGeo.addOrUpdate(mark));
  await result(module.batchs.addOrUpdate(batch));
  await result(module.matters.addOrUpdate(matter));
  return batch.id;
}

/** What the server has of a batch: its files, the batch, its points and marks. */
async function onServer(id: string, regionId: string) {
  // A batch that arrived once, as check() makes it, gives [['地面.jpg', '墙面.jpg'], 1, 1, 1]; a
  // higher count would betray something stored twice. Names are sorted because the order of
  // arrival doesn't matter.
  const files = await result(api.files.query('biz16384-att-' + id, true));
  const batches = await result(api.batchs.batchsQuery('STUVK', regionId));
  const points = await result(api.batchs.targetValues('STUVK', 16384, regionId, id));
  const marks = await result(api.drawings.query('all', `measure-${id}`));
  return [
    files.map(({ name }) => name).sort(),
    batches.filter((one) => one.id === id).length,
    points.length,
    marks.length,
  ];
}

const ids = async (table: LocalTable<any>) => (await result(table.findAll())).map(({ id }) => id);

/**
 * Counts files, batches, matters and marks, in this order. After one check() that is [2, 1, 1, 1].
 */
const onPhone = async ({ files, batchs, matters, localGeo }: LocalBiz16384) =>
  Promise.all(
    [files, batchs, matters, localGeo].map(async (table) => (await result<unknown[]>(table.findAll())).length),
  );

it('takes a package along, marks the tables by their versions and lists it among those on the phone', async () => {
  const region = await download();
  const module = packages.getItem(region.id);
  const building = `${region.id}00001`;
  const tables = [module.regions, module.drawings.files, module.libraries, module.geo, module.divideMembers];
  for (const table of tables) expect(await result<unknown[]>(table.findAll())).not.toEqual([]);
  expect((await result(module.coreBatch.findAll(null, true, building))).length).toBe(9);

  // The project now appears twice: once as local with the region that was taken along, once from
  // the server with the region that was not.
  const list = await lastValueFrom(packages.query());
  expect(
    list.slice(0, 2).map(({ name, sourceId, children }) => [name, sourceId, children.map((one) => one.name)]),
  ).toEqual([
    ['临江花园', 'local', ['一期']],
    ['临江花园', expect.not.stringMatching('local'), ['二期']],
  ]);
});

it('brings a building up to date in which somebody else has checked, and keeps what waits here', async () => {
  const module = packages.getItem((await download()).id);
  const [building, library] = [`${module.regionId}00001`, { id: 'L', name: '钢筋安装' }];
  // Two batches of the same building and library: number 1 is a colleague's, number 2 the user's
  // own.
  const [others, own] = [1, 2].map((number) => module.newBatch({ id: building }, library, null, 2, null, number));
  await result(module.batchs.addOrUpdate(own));
  // The user's batch is put into the package too and marked "local", as one that waits for its
  // upload. The colleague's goes straight to the server, so the package doesn't know of it yet.
  await result(module.coreBatch.addOrUpdate({ ...own, libraryId: 'L', batchNo: 2, s: 'local' }, building));
  await result(api.batchs.batchBatchs('STUVK', [others], 0));

  await new Promise<void>((resolve) => LocalAsync.runCallback(api, resolve));
  const batches = async () =>
    (await result(module.coreBatch.findAll(({ libraryId }) => libraryId === 'L', true, building))).map(({ id, s }) => [
      id,
      s,
    ]);
  expect(await batches()).toEqual([
    [others.id, undefined],
    [own.id, 'local'],
  ]);

  // Once the batch is sent and cleared, its entry stays in the package but loses the mark.
  await (await upload({ id: module.regionId, name: '一期' }, packages)).clearBatchs('sent');
  expect(await batches()).toEqual([
    [others.id, undefined],
    [own.id, undefined],
  ]);
});

/**
 * An upload that carries neither ratings nor problems, used to end an evaluation.
 */
const NOTHING = { results: [], problems: [] };
/**
 * Rejects with a TypeError, as fetch does when the network fails.
 */
const noAnswer = () => Promise.reject(new TypeError('connection lost'));

// The flag says whether the failing request still reaches the server. If it does, the repetition
// meets records that are stored already and must not double them.
it.each<[string, boolean, () => Response | Promise<never>]>([
  ['a request does not arrive', false, noAnswer],
  ['an answer does not arrive', true, noAnswer],
  ['the server fails after it has stored the records', true, () => new Response('', { status: 500 })],
  ['a login page answers in its place', false, () => new Response('<!doctype html><title>登录</title>')],
])('repeats an upload in which %s, whichever request it is', async (_, isStored, answer) => {
  const region = await download();
  const module = packages.getItem(region.id);
  const { fetch } = globalThis;
  let isBroken = true;
  // The counter is the index of the request that fails, and it rises until an upload has fewer
  // requests than that and goes through. So every request of the sequence is the broken one in
  // some round. Floors repeat after six rounds (0 gives 00001, 5 gives 00006, 6 gives 00001
  // again), but the batch number goes on rising.
  for (let broken = 0; isBroken; broken++) {
    const id = await check(module, String((broken % 6) + 1).padStart(5, '0'), broken + 10);
    let requests = 0;
    let photos = 0;
    // Photos are told from other requests by their form body, and the count runs on over the
    // failed attempt and the repetition.
    const send: typeof fetch = (url, init) => {
      if (init?.body instanceof FormData) photos++;
      return fetch(url, init);
    };
    vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
      // Requests that don't go to the server pass through uncounted, or the index would not tell
      // which request to break.
      if (!url.startsWith(Velmor.api)) return fetch(url, init);
      const request = requests++;
      // Those before the broken request work normally. From it on, all get the bad answer, and
      // none after it reaches the server, as when a connection stays lost.
      if (request < broken) return send(url, init);
      if (request === broken && isStored) await send(url, init);
      return answer();
    });
    const before = await onPhone(module);
    isBroken = await upload(region, packages).then(
      () => false,
      () => true,
    );
    // An upload takes nothing off the phone by itself, whether it fails or not, so a failed one
    // can be repeated in full.
    expect(await onPhone(module)).toEqual(before);

    vi.stubGlobal('fetch', send);
    await (await upload(region, packages)).clearBatchs('sent');
    vi.stubGlobal('fetch', fetch);
    // Photos go first, as requests 0 and 1. If the second is stored but its answer is lost, the
    // first attempt sends two and the repetition sends that one again, 3 in all. If it is not
    // stored, it counts once, and the total is 2. From request 2 on, both photos have been
    // confirmed and are not sent again.
    expect(photos).toBe(isStored && broken < 2 ? 3 : 2);
    expect(await onServer(id, region.id)).toEqual([['地面.jpg', '墙面.jpg'], 1, 1, 1]);
    expect(await onPhone(module)).toEqual([0, 0, 0, 0]);
    // Removing the records is not enough: the contents of the photos must leave the storage as
    // well.
    expect((await Tables.app.files.list('file')).filter(({ name }) => name.startsWith(id))).toEqual([]);
  }
});

it('leaves on the phone what is saved while an upload runs, and what is put aside with its photos', async () => {
  const module = packages.getItem((await download()).id);
  const region = { id: module.regionId, name: '一期' };
  const [sent, aside] = [await check(module, '00001'), await check(module, '00002')];
  // Puts the second batch aside: its record moves to the stash and its matter goes, but its photos
  // stay among the files that an upload looks through.
  const stashed = (await result(module.batchs.delete(aside))) as BatchRecord;
  await result(module.stashBatchs.addOrUpdate(stashed));
  await result(module.matters.removeAll(({ batchId }) => batchId === aside));

  const { fetch } = globalThis;
  let meanwhile = '';
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    // The third batch is saved at the moment when the matters are on their way, so it is not part
    // of what is being sent.
    if (url.includes('/matters/batchs')) meanwhile = await check(module, '00003');
    return fetch(url, init);
  });
  await (await upload(region, packages)).clearBatchs('sent');
  vi.stubGlobal('fetch', fetch);

  expect((await result(module.batchs.findAll())).map(({ id }) => id)).toEqual([meanwhile]);
  expect((await result(module.matters.findAll())).map(({ batchId }) => batchId)).toEqual([meanwhile]);
  const photos = (await result(module.files.findAll())).map(({ group }) => group);
  // Each photo is turned into the index of its batch: two belong to the one put aside (1), two to
  // the one saved meanwhile (2), and none to the one sent (0).
  expect(photos.map((group) => [sent, aside, meanwhile].findIndex((id) => group.includes(id)))).toEqual([1, 1, 2, 2]);
  // Of the batch put aside, the mark on the drawing still goes up, but no photo, batch or point.
  expect(await onServer(aside, region.id)).toEqual([[], 0, 0, 1]);
});

it('keeps a record that is changed while it is sent, with its photos, and sends it again as the same', async () => {
  const module = packages.getItem((await download()).id);
  const region = { id: module.regionId, name: '一期' };
  const id = await check(module, '00001');
  const { fetch } = globalThis;
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    if (url.includes('/matters/batchs')) {
      // Changes the matter after it was read for sending, so that the server gets the older state
      // and the phone holds a newer one.
      const [matter] = await result(module.matters.findAll());
      await result(module.matters.addOrUpdate({ ...matter, description: '补录' }));
    }
    return fetch(url, init);
  });
  await (await upload(region, packages)).clearBatchs('sent');
  vi.stubGlobal('fetch', fetch);
  // Nothing may go, not even the photos: the changed matter still refers to them and will be sent
  // again.
  expect(await onPhone(module)).toEqual([2, 1, 1, 1]);

  await (await upload(region, packages)).clearBatchs('sent');
  expect(await onPhone(module)).toEqual([0, 0, 0, 0]);
  // The second upload replaces the first one's records, as the counts are still 1.
  expect(await onServer(id, region.id)).toEqual([['地面.jpg', '墙面.jpg'], 1, 1, 1]);
});

it('sends a record with its photos whose move to the stash was cut off', async () => {
  const module = packages.getItem((await download()).id);
  const id = await check(module, '00001');
  // The move copies into the stash and then removes from the tables. Here just the first half is
  // done, so the records lie in both places.
  await result(module.stashMatters.append(await result(module.matters.findAll())));
  await result(module.stashBatchs.append(await result(module.batchs.findAll())));
  await (await upload({ id: module.regionId, name: '一期' }, packages)).clearBatchs('sent');
  expect(await onServer(id, module.regionId)).toEqual([['地面.jpg', '墙面.jpg'], 1, 1, 1]);
  // Left in the stash, it would come again.
  expect([await onPhone(module), await ids(module.stashBatchs)]).toEqual([[0, 0, 0, 0], []]);
});

it('unmarks a sent batch in the package even when the app ends before the batch is removed', async () => {
  const module = packages.getItem((await download()).id);
  const [building, region] = [`${module.regionId}00001`, { id: module.regionId, name: '一期' }];
  const id = await check(module, '00001');
  // The entry of a batch with unsent changes carries its former state in bak. After clearing, the
  // new state must remain, without bak.
  const core = { id, regionId: building, libraryId: 'L', batchNo: 1, mainTimes: 2 };
  await result(module.coreBatch.addOrUpdate({ ...core, bak: { ...core, mainTimes: 1 } }, building));
  await upload(region, packages);
  // Stands for the app being ended at this very step. The package must be unmarked by then,
  // because with the batch removed first nothing would be left to clear the mark later.
  vi.spyOn(module.matters, 'removeAll').mockImplementation(() => {
    throw new Error('killed');
  });
  await expect(module.clearBatchs('sent')).rejects.toThrow('killed');
  expect(await result(module.coreBatch.get(id, true, building))).toEqual(core);
  vi.restoreAllMocks();
});

it('sends the picket checks that have ended and keeps the one that runs', async () => {
  const pickets = new LocalBizTypePackages(api, 'STUVK', BatchType.PicketCheck);
  const [{ children }] = await lastValueFrom(pickets.query());
  const module = pickets.getItem(children[0].id);
  const [team] = await result(module.localPicketCheck.download().observe);
  const batch = module.newBatch(children[0], team.id);
  await result(module.batchs.addOrUpdate(batch));
  const checks = [1, 2].map(() => module.newMatter(batch.id, children[0], null, null, EnterpriseType.Construction));
  // The date is what makes a check count as ended. The second has none and is still running.
  checks[0].checkedDate = '2026-01-05T10:00:00';
  // Each check gets a place and a photo of its own, so the test can tell that clearing takes these
  // away by check and not by batch.
  for (const { id } of checks) {
    const place = { id: `place-${id}`, matterId: id, regionId: children[0].id, regionName: '一期' };
    await result(module.localMatterAndRegion.addOrUpdate(place));
    await result(module.files.writeFile(id, 'photo'));
    await result(module.files.addOrUpdate({ id, uniqueId: id, group: `biz16${batch.id}${id}`, name: '现场.jpg' }));
  }
  await result(module.matters.append(checks));

  await (await upload(children[0], pickets)).clearBatchs('sent');
  const running = checks[1].id;
  for (const table of [module.matters, module.files]) expect(await ids(table)).toEqual([running]);
  expect(await ids(module.localMatterAndRegion)).toEqual([`place-${running}`]);
  // The batch stays, because the running check belongs to it.
  expect(await ids(module.batchs)).toEqual([batch.id]);
  // A running check gives nothing to upload, hence false, but it would be lost with the package,
  // hence true.
  expect([await result(module.hasOffline()), await result(module.hasOfflineAndStash())]).toEqual([false, true]);
  expect((await result(api.files.query(`biz16${batch.id}`, true))).map(({ id }) => id)).toEqual([checks[0].id]);

  // Without "sent", clearing takes the running check as well.
  await module.clearBatchs();
  for (const table of [module.matters, module.files, module.localMatterAndRegion]) expect(await ids(table)).toEqual([]);
});

it('deletes with a package what is put aside in it, photos included', async () => {
  const module = packages.getItem((await download()).id);
  await check(module, '00001');
  // Moves everything into the stash, removal included. The photos remain in the table of files,
  // and it is them that the deletion below must not forget.
  await result(module.stashMatters.append(await result(module.matters.removeAll())));
  await result(module.stashBatchs.append(await result(module.batchs.removeAll())));
  await result(module.localGeo.removeAll());
  expect([await result(module.hasOffline()), await result(module.hasOfflineAndStash())]).toEqual([false, true]);

  await result(packages.clearItem(module.regionId));
  expect([await onPhone(module), await isAnythingRecorded()]).toEqual([[0, 0, 0, 0], false]);
});

it('knows of a damaged table of records until its package is deleted', async () => {
  const module = packages.getItem((await download()).id);
  // JSON that breaks off in the middle, as a write that was cut short leaves it. A table that
  // can't be read has to count as holding records, or they would be given up without a word.
  await Tables.app.files.write(`data/${module.matters.table}.bin`, new Blob(['[{"id":']));
  expect([await isAnythingRecorded(), await result(module.hasOfflineAndStash())]).toEqual([true, true]);
  expect(await (await upload({ id: module.regionId, name: '一期' }, packages)).isDamaged()).toBe(true);

  await result(packages.clearItem(module.regionId));
  expect(await isAnythingRecorded()).toBe(false);
});

it('says how many drawings a download lacks, and what may be wrong when it lacks all', async () => {
  const [{ children }] = await lastValueFrom(packages.query());
  const { fetch } = globalThis;
  // Refuses the contents of up to the given number of drawings. An address that has failed once
  // goes on failing, so a retry doesn't help it, and the part after "?" is cut off so that a retry
  // counts as the same drawing.
  const lacking = async (count: number) => {
    const failed = new Set<string>();
    vi.stubGlobal('fetch', (url: string, init?: RequestInit) => {
      const [address] = url.split('?');
      const fails = url.includes('/content') && (failed.has(address) || failed.size < count);
      // The comma expression notes the address and then yields the refusal.
      return fails ? (failed.add(address), new Response('', { status: 403 })) : fetch(url, init);
    });
    const refresh = finished<string | undefined>((ok, fail) =>
      packages.reflash(children[0], (_, lacks) => ok(lacks), fail),
    );
    return [await refresh.finally(() => vi.stubGlobal('fetch', fetch)), failed.size];
  };
  // With Infinity all drawings fail, and the message adds the advice to check the phone's clock.
  // With one missing there is no such advice, and with none no message.
  const [all, count] = await lacking(Infinity);
  expect(all).toBe(`有${count}张图纸未能下载，请稍后刷新离线包，并检查手机时间`);
  expect(await lacking(1)).toEqual(['有1张图纸未能下载，请稍后刷新离线包', 1]);
  expect(await lacking(0)).toEqual([undefined, 0]);
});

it('keeps the tasks of one region apart in a list of tasks', async () => {
  const store = actions('as a list');
  const tasks = store.packages(api, 'STUVK') as LocalTaskPackages<LocalBizModule, string>;
  // The defaults make rows readable that lack these fields: "server" for a task that is not on the
  // phone, false for one without records.
  const shown = async () =>
    (await lastValueFrom(tasks.list())).map(({ entry, sourceId = 'server', offline = false }) => [
      entry,
      sourceId,
      offline,
    ]);
  const [first, second] = await lastValueFrom(tasks.list());
  // Downloads in reverse, to show that the list keeps its order whatever came first. The record
  // below goes into the second task alone, so only that one may turn offline.
  for (const task of [second, first]) await finished((ok, fail) => tasks.download([], task, ok, fail));
  await store.record(tasks.getItem('STUVK010010000100001', 'second'), 1, new Site());
  expect(await shown()).toEqual([
    ['first', 'local', false],
    ['second', 'local', true],
  ]);

  // Deleting the first task must leave the second with its record. The first is then listed from
  // the server again, behind the local one.
  await result(tasks.clearItem(first.id));
  expect(await shown()).toEqual([
    ['second', 'local', true],
    ['first', 'server', false],
  ]);
});

/** The first task of a list, in which somebody records who doesn't lead it. */
async function taskOf(store: Store) {
  const tasks = store.packages(api, 'STUVK') as LocalTaskPackages<LocalBizModule, { id: string }>;
  const [task] = await lastValueFrom(tasks.list());
  const local = tasks.getItem(task.id);
  // Changes the user that the app sees, but not the token: requests still go out as 1001 unless a
  // test signs in otherwise.
  Velmor.user = { ...Velmor.user, id: 1002 } as typeof Velmor.user;
  // The send method returns a failure as a value instead of throwing it. A test thus gets
  // undefined for a clean upload, a text for a partial one, or the question, which it casts and
  // answers.
  return {
    id: task.entry.id,
    local,
    /** Yields what tells whether the record and its photo are on the phone. */
    async record(number: number) {
      // Stores differ in what they record, so the store says which table and group to use, and the
      // photo is added under the record's id.
      const { id, table, group = '' } = await store.record(local, number, new Site());
      await result(local.files.writeFile(id, 'photo'));
      await result(local.files.addOrUpdate({ id, uniqueId: id, group, name: '现场.jpg' }));
      return async () => [!!(await result(table.get(id))), !!(await result(local.files.get(id)))];
    },
    /** Yields what the user is told or asked. */
    send: () =>
      upload(task, tasks).then(
        async (module) => (await module.clearBatchs('sent'), module.outcome.summary),
        (failure: UploadQuestion) => failure,
      ),
  };
}

it('calls a task deleted for an empty list of tasks, but not for none', async () => {
  const { record, send } = await taskOf(scoring);
  const isKept = await record(1);
  // The first query yields null, which says nothing about the task, so the records stay and the
  // user is told to try again. The next yields an empty list, which does say that the task is
  // gone, and so the user is asked whether to delete.
  const query = vi.spyOn(api.safe, 'querySpecialTaskGroups').mockReturnValueOnce(of<any>(null));
  expect([await send(), await isKept()]).toEqual(['部分记录未能上传：服务器未列出该任务，请稍后再试', [true, true]]);
  query.mockReturnValueOnce(of([]));
  expect(await send()).toMatchObject({ text: '该任务已删除或已完成。是否删除本机待上传的相关记录？' });
});

it.each([
  { why: '该任务已删除或已完成', store: scoring, end: (id: string) => api.safe.deleteSpecialTaskGroups('STUVK', id) },
  { why: '该评价已结束', store: evaluation, end: (id: string) => api.safe.patchSafetyEvaluation('STUVK', id, NOTHING) },
])('sends nothing to a task that is over, and asks once whether to delete it: $why', async ({ why, store, end }) => {
  const { id, record, send } = await taskOf(store);
  const isLeft = await record(1);
  const sent: string[] = [];
  const { fetch } = globalThis;
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    // It ends while the first photo goes up, which is then taken back.
    if (init?.body instanceof FormData) await result(end(id)).then(() => (sent.length = 0));
    const [path] = url.split('?');
    // Notes what counts as sending: requests about files, and those with a body other than an
    // empty list. The list was emptied when the task ended, so it holds what went out from that
    // moment on.
    if (path.includes('/files') || (init?.body && init.body !== '[]')) sent.push(path.split('/').at(-1)!);
    return fetch(url, init);
  });
  const question = (await send()) as UploadQuestion;
  expect(question.text).toBe(`${why}。是否删除本机待上传的相关记录？`);
  await question.answers.yes();
  // After a yes, record and photo are gone, and a further upload has nothing to send or say.
  expect([await send(), await isLeft(), await isAnythingRecorded()]).toEqual([undefined, [false, false], false]);

  const isKept = await record(2);
  await ((await send()) as UploadQuestion).answers.no!();
  // After a no, the records stay and the reason is told without asking again. Over both rounds,
  // just the photo that was under way went out, followed by its removal.
  expect([await send(), await isKept(), sent]).toEqual([`部分记录未能上传：${why}`, [true, true], ['files', 'delete']]);
  vi.stubGlobal('fetch', fetch);
});

it('does not offer to delete what may be part of an evaluation that has ended', async () => {
  const { record, send } = await taskOf(evaluation);
  const isKept = await record(1);
  const { fetch } = globalThis;
  // The server takes the ratings and ends the evaluation, but the phone doesn't learn of it. It
  // can't know whether its records are part of the result, so it must not offer to delete them.
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    const answer = await fetch(url, init);
    return url.endsWith('/patch') ? noAnswer() : answer;
  });
  await send();
  vi.stubGlobal('fetch', fetch);
  for (const time of ['next', 'later'])
    expect([time, await send(), await isKept()]).toEqual([time, '部分记录未能上传：该评价已结束', [true, true]]);
});

/** An evaluation on the phone of one user, and what others do there. */
async function sharedEvaluation() {
  const { id, local, send } = await taskOf(evaluation);
  // Sets the token, by which the server knows who is asking; Velmor.user is left alone. The user
  // of the phone is 1002 here.
  const signIn = (user: number) => (ApiConnection.token = tokenOf(people().find(user)!));
  signIn(1002);
  const target = { taskId: id, categoryId: 'C', libraryName: '防护', targetName: '楼梯口' };
  // Ratings of the same target agree in task, category and targetId, but each has a new id, so a
  // clash can't be found by id. The length serves as specificId: "合格" gives 2 and "不满足" gives 3.
  const rating = (specificName: string) =>
    ({
      ...target,
      id: Velmor.uuid(),
      targetId: 'T',
      specificId: specificName.length,
      specificName,
    }) as EvaluationResultRecord;
  // Signs in as somebody else for one request and then returns to 1002, so that the uploads that
  // follow are the user's own.
  const as = async (user: number, act: () => Observable<unknown>) => {
    signIn(user);
    await result(act());
    signIn(1002);
  };
  return {
    rate: (name: string) => result((local as LocalSafetyEvaluation).loadSafetyEvaluationData.addOrUpdate(rating(name))),
    rateAs: (user: number, name: string) =>
      as(user, () => api.safe.patchSafetyEvaluation('STUVK', id, { results: [rating(name)], problems: [] })),
    lead: (user: number) =>
      as(1001, () => {
        const members = [{ id: null, userId: String(user), userName: '', type: MemberType.Leader }];
        // Reads the evaluation and posts it back with a single member, the new leader, in place of
        // those before.
        const query = api.safe.querySafetyEvaluation('STUVK', BatchType.SafetyEvaluation, id);
        return query.pipe(concatMap(({ items }) => api.safe.postSafetyEvaluation('STUVK', { ...items[0], members })));
      }),
    send,
    /** The ratings on the server, and whether the evaluation has ended. */
    async state() {
      const { items } = await result(api.safe.querySafetyEvaluation('STUVK', BatchType.SafetyEvaluation, id));
      const ratings = await result(api.safe.querySafetyEvaluationScore('STUVK', id));
      return [ratings.map(({ specificName }) => specificName), items[0].status === PlanStatus.Done];
    },
  };
}

// A question comes up in the first case alone: the rating is a colleague's and differs. An equal
// rating loses nothing by being replaced, and 1002 may replace an earlier one of his own.
it.each([
  { by: 1003, earlier: '不满足', asks: '防护>楼梯口：他人为“不满足”，您为“合格”。再次上传将以您的为准' },
  { by: 1003, earlier: '合格' },
  { by: 1002, earlier: '不满足' },
])("asks once before a rating takes the place of a colleague's other one: $by $earlier", async (one) => {
  const { rate, rateAs, send, state } = await sharedEvaluation();
  await rateAs(one.by, one.earlier);
  await rate('合格');
  if (one.asks) {
    const question = (await send()) as UploadQuestion;
    // While the question is open, the server must still have the earlier rating.
    expect([question.text, await state()]).toEqual([one.asks, [[one.earlier], false]]);
    await question.answers.yes();
  }
  expect([await send(), await state()]).toEqual([undefined, [['合格'], false]]);
});

it('asks who has become the leader since his download before his upload ends the evaluation', async () => {
  const { rate, lead, send, state } = await sharedEvaluation();
  await rate('合格');
  // Happens after the download, so the package on the phone doesn't know yet that 1002 leads. An
  // upload by the leader ends the evaluation, which can't be taken for granted by somebody who was
  // a plain member before.
  await lead(1002);
  const question = (await send()) as UploadQuestion;
  expect([question.text, await state()]).toEqual(['上传后本次评价即结束，是否上传？', [[], false]]);
  await question.answers.yes();
  expect([await send(), await state()]).toEqual([undefined, [['合格'], true]]);
});

it('leaves an ended evaluation as it is when the user has led it, but does no longer', async () => {
  const { rate, rateAs, lead, send, state } = await sharedEvaluation();
  await rate('合格');
  await lead(1002);
  // Consent given as the leader ends the evaluation. It must not count any longer once 1003 has
  // taken over, so the last upload is turned down and the rating of 1003 stands.
  await ((await send()) as UploadQuestion).answers.yes();
  await lead(1003);
  await rateAs(1003, '不满足');
  expect(await send()).toMatchObject({ text: expect.stringContaining('该评价已结束') });
  expect(await state()).toEqual([['不满足'], true]);
});

// The patterns match the addresses by which the phone looks at the evaluation before it sends. If
// these questions fail or come back empty, the ratings must still go up.
it.each([
  { why: 'refuses to tell of the evaluation', asked: /safetyEvaluation(\?|\/\w*Detail)/, status: 403 },
  { why: 'has no record of it yet', asked: /RecordDetail/, status: 200 },
  { why: 'stumbles over the missing record', asked: /RecordDetail/, status: 500 },
])('sends ratings although the server $why', async ({ asked, status }) => {
  const { rate, send, state } = await sharedEvaluation();
  await rate('合格');
  const { fetch } = globalThis;
  const answer = status === 200 ? {} : { msg: '无法查询' };
  vi.stubGlobal('fetch', (url: string, init?: RequestInit) =>
    asked.test(url) ? Response.json(answer, { status }) : fetch(url, init),
  );
  const said = await send().finally(() => vi.stubGlobal('fetch', fetch));
  expect([said, await state()]).toEqual([undefined, [['合格'], false]]);
});

it('gives up a silent connection, later for a larger file, and names the form field as the record says', async () => {
  const { files } = packages.getItem('STUVK010010000100001');
  const file = { id: 'v', uniqueId: 'v', group: 'g', name: '录像.mp4', formField: 'file' };
  // 16 MB, enough for the time allowed to grow visibly beyond that of a small request.
  await result(files.writeFile('v', new Uint8Array(16_000_000)));
  await result(files.addOrUpdate(file));
  const { fetch } = globalThis;
  const ends: string[] = [];
  const sent = await new Promise<FormData>((resolve) => {
    // Intervals alone are faked, so that the waiting can be skipped while promises and the storage
    // go on in real time.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    vi.stubGlobal('fetch', (url: string, init?: RequestInit) => {
      if (init?.body instanceof FormData) resolve(init.body);
      // A promise that doesn't settle plays a connection that is open but silent. Local addresses
      // must still work, as the file is read through them.
      return url.startsWith('http') ? new Promise(() => undefined) : fetch(url, init);
    });
    files.uploadFile(file).subscribe({ error: () => ends.push('video') });
    api.regions.query('STUVK').subscribe({ error: () => ends.push('table') });
  });
  // After 900 seconds the query has been given up but the video has not; 300 seconds later the
  // video has ended too.
  await vi.advanceTimersByTimeAsync(900_000);
  const early = [...ends];
  await vi.advanceTimersByTimeAsync(300_000);
  vi.useRealTimers();
  vi.stubGlobal('fetch', fetch);
  expect([early, ends]).toEqual([['table'], ['table', 'video']]);
  // The content goes under the name in the record's formField, here "file", and after the other
  // fields.
  expect([...sent.keys()]).toEqual(['id', 'group', 'name', 'file']);
});

it('keeps the libraries and photos of dangerous sub-projects for the packages that stay', async () => {
  const dangerous = new LocalDangerousPackages(api, 'STUVK');
  const list = await lastValueFrom(dangerous.query());
  const [first, second] = list[0].children;
  for (const region of [first, second]) await finished((ok, fail) => dangerous.download(list, region, ok, fail));
  // Both packages belong to the same project and share these tables, so those of the second show
  // what deleting the first does.
  const { libraries, localDrawings } = dangerous.getItem(second.id);
  // Tells whether libraries are left, and for each photo whether its content can be found on the
  // phone, because a record without its content would be useless.
  const kept = async () => [
    (await result(libraries.findAll())).length > 0,
    (await result(localDrawings.files.findAll())).map((photo) => !!localDrawings.files.toLocal(photo)),
  ];

  await result(dangerous.clearItem(first.id));
  expect(await kept()).toEqual([true, [true]]);
  // With the last package that needs them, the shared libraries and photos go too.
  await result(dangerous.clearItem(second.id));
  expect(await kept()).toEqual([false, []]);
});

it('does not bring an eliminated sub-project back with an update that still waits', async () => {
  const region = { id: 'STUVK010010000100002', name: '二期' };
  const dangerous = new LocalDangerousPackages(api, 'STUVK');
  const local = await finished<ReturnType<typeof dangerous.getItem>>((ok, fail) => dangerous.reflash(region, ok, fail));
  const [pit] = await result(local.localDangerousRecord.findAll());
  // Queues an update of the sub-project before it is marked as eliminated. The upload then has
  // both to deal with, and the refresh shows which of them prevailed on the server: an empty table
  // means the elimination did.
  await result(local.localDangerousRecordUp.addOrUpdate(pit));
  await local.markEliminated(pit.id);
  await upload(region, dangerous);
  await finished((ok, fail) => dangerous.reflash(region, ok, fail));
  expect(await result(local.localDangerousRecord.findAll())).toEqual([]);
});
