/*
 * Runs `LocalPackages` and `LocalGroup` with stubs for the modules and the api. What the server
 * answers is in `server` and what waits is in `waiting`; a test sets both before it asks.
 * `projects` turns short lines into rows and `outline` turns lists back into such lines, so an
 * expectation shows order, origin and marks at once. Before each test the table gets the same four
 * projects, of which site STUVK may list two.
 */
import { firstValueFrom, lastValueFrom, map, of, throwError, toArray, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { AppConfig } from '../../app-config';
import { Velmor } from '../../velmor';
import { VelmorEvent } from '../../velmor-event';
import type { LocalBizModule } from '../modules/local-biz-module';
import type { Task } from '../task-queue';
import { LocalGroup } from './local-group';
import { LocalPackages } from './local-packages';
import type { PackageProject, PackageRegion } from './package.model';

/** Projects with their regions: "P1: a b" is project STUVK1 with two. */
const projects = (...lines: string[]): PackageProject[] =>
  lines.map((line) => {
    // The colon is optional: "STUVK2 a b" gives the project STUVK2 with the regions STUVK2-a and
    // STUVK2-b, the form of id that `waiting` and `clearItem` use.
    const [id, ...regions] = line.split(/:? /);
    return { id, name: id, children: regions.map((region) => ({ id: `${id}-${region}`, name: region })) };
  });
/**
 * A `*` stands for a project from the server, a `?` for what the server no longer lists: "STUVK2?:
 * a? b?" is on the phone and gone from the server with both regions.
 */
const outline = (list: PackageProject[]) =>
  list.map(({ id, sourceId, projectCompanyName, children }) => {
    const regions = children.map((one) => one.name + (one.projectCompanyName ? '?' : ''));
    return `${id}${sourceId === 'local' ? '' : '*'}${projectCompanyName ? '?' : ''}: ${regions.join(' ')}`;
  });

let server: Observable<unknown>;
/** The regions in which recorded data waits. */
let waiting: string[];

class Packages extends LocalPackages {
  getItem(regionId: string): LocalBizModule {
    // Fixed when the module is made, so `waiting` has to be set before `getItem` runs.
    const answer = of(waiting.includes(regionId));
    return {
      getDownloadTasks: () => [{ observe: of(1) }],
      hasOffline: () => answer,
      hasOfflineAndStash: () => answer,
      checkDeletion: async () => undefined,
      clear: async () => undefined,
      isNeededByOthers: async () => waiting.includes(`${regionId} of others`),
    } as unknown as LocalBizModule;
  }
}

let packages: Packages;
const open = (site = 'STUVK') => new Packages({ regions: { query: () => server } } as unknown as Api, site, 'test');
/**
 * Each list becomes text as it arrives: `merge` later marks the same objects that the first list
 * holds, which would put a `?` into that one, too.
 */
const lists = () => lastValueFrom(packages.query().pipe(map(outline), toArray()));
const download = (list: PackageProject[], region: PackageRegion) =>
  new Promise<unknown>((resolve, reject) => packages.download(list, region, resolve, reject));

beforeEach(async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  // Has to come before `open()`, whose constructor takes the filter over into `config`.
  Velmor.config.set({ 'biz:region:filter': (id: string) => id !== 'STUVK9' });
  waiting = [];
  packages = open();
  await firstValueFrom(packages.set(projects('STUVK1 a', 'STUVK2 a b', 'STUVK9 a', 'MIRNA1 a')));
});

// In the first case STUVK2 lacks region a on the server, hence the `?`, and its new region c
// follows in a second entry. STUVK1 has nothing more to offer, and the filter drops STUVK9 from
// both parts.
it.each([
  [
    'the new regions behind those on the phone',
    projects('STUVK2 b c', 'STUVK1 a', 'STUVK3 a', 'STUVK9 b'),
    [],
    ['STUVK1: a', 'STUVK2: a? b', 'STUVK2*: c', 'STUVK3*: a'],
  ],
  ['no project that is gone', projects('STUVK1 a'), [], ['STUVK1: a']],
  [
    'a project that is gone while data waits in it',
    projects('STUVK1 a'),
    ['STUVK2-b'],
    ['STUVK1: a', 'STUVK2?: a? b?'],
  ],
  ['nothing more when another server answers', '<html>', [], undefined],
])('lists %s', async (_, answer, data, expected) => {
  server = of(answer);
  waiting = data;
  expect(await lists()).toEqual([['STUVK1: a', 'STUVK2: a b'], ...(expected ? [expected] : [])]);
  // With packages on the phone `query` completes even after a useless answer; only `failure` tells
  // of it.
  expect(!packages.failure).toBe(!!expected);
});

it('records two downloads that end together, in the order of the server', async () => {
  server = of(projects('STUVK3 a', 'STUVK2 c a b', 'STUVK1 a'));
  const list = await lastValueFrom(packages.query());
  // Leaves region a of STUVK3 and region c of STUVK2, since projects on the phone have the
  // `sourceId` "local".
  const regions = list.filter(({ sourceId }) => !sourceId).flatMap(({ children }) => children);
  await Promise.all(regions.map((region) => download(list, region)));
  expect(outline(await firstValueFrom(packages.query(false)))).toEqual(['STUVK3: a', 'STUVK2: c a b', 'STUVK1: a']);
  // The downloads edit the table that all sites share, and the row of the other site must outlast
  // that.
  expect(outline(await firstValueFrom(open('MIRNA').query(false)))).toEqual(['MIRNA1: a']);
});

it('deletes a project with its last package, and none that another business needs', async () => {
  waiting = ['STUVK1-a of others'];
  expect(await firstValueFrom(packages.clearItem('STUVK1-a'))).toBe(false);
  expect(outline(await firstValueFrom(packages.query(false)))).toContain('STUVK1: a');
  waiting = [];
  // STUVK4-a is not in the table, and deleting it yields true all the same.
  for (const region of ['STUVK1-a', 'STUVK2-a', 'STUVK4-a'])
    expect(await firstValueFrom(packages.clearItem(region))).toBe(true);
  expect(outline(await firstValueFrom(packages.query(false)))).toEqual(['STUVK2: b']);
});

it('fails to delete a package whose data stays', async () => {
  const module = packages.getItem('STUVK1-a');
  // Otherwise each `getItem` makes a new stub, and `clearItem` would not meet the failing `clear`.
  vi.spyOn(packages, 'getItem').mockReturnValue(module);
  module.clear = () => Promise.reject(new Error('disk'));
  await expect(firstValueFrom(packages.clearItem('STUVK1-a'))).rejects.toThrow('disk');
  expect((await firstValueFrom(packages.query(false))).length).toBe(2);
});

it('marks the businesses of the site in which data waits, across all groups', async () => {
  const [tiles, hub] = [
    new LocalGroup([{ local: packages, property: 'b1' }]),
    new LocalGroup([{ local: open(), property: 'hub' }]),
  ];
  waiting = ['STUVK2-b'];
  await Promise.all([tiles.refresh(), hub.refresh()]);
  expect(tiles.flags).toEqual({ b1: true, hub: true });
  // Comes last because a group of another site replaces the shared record, also for the two groups
  // above.
  expect(new LocalGroup([{ local: open('MIRNA'), property: 'b1' }]).flags).toEqual({});
});

it('shows how far a download is, and ends that when it fails', async () => {
  const region: PackageRegion = { id: 'STUVK1-a', name: 'a' };
  const shown: unknown[] = [];
  const look = { observe: of(1), callback: () => void shown.push(region.extends) };
  const failing = { observe: throwError(() => 'offline') };
  vi.spyOn(packages, 'getDownloadTasks').mockReturnValue([look, look, failing]);
  // An empty list will do: `record` searches it only after every task has succeeded.
  await expect(download([], region)).rejects.toBe('offline');
  // A callback runs before its own task counts: none of three done is 0%, one is 33%. The failure
  // then resets `extends` to null.
  expect([...shown, region.extends]).toEqual(['0%', '33%', null]);
});

it('marks a package whose refresh breaks off, until one gets through', async () => {
  const [{ children }] = await firstValueFrom(packages.query(false));
  // Asks the table, since `markPartial` changes the region object as well.
  const isPartial = async () => !!(await firstValueFrom(packages.find()))!.children[0].isPartial;
  const refresh = (task: Task) => {
    vi.spyOn(packages, 'getDownloadTasks').mockReturnValue([{ observe: of(1) }, task]);
    return new Promise((resolve, reject) => packages.reflash(children[0], resolve, reject));
  };
  await expect(refresh({ observe: throwError(() => 'offline') })).rejects.toBe('offline');
  expect(await isPartial()).toBe(true);
  let meanwhile: Promise<boolean> | undefined;
  // The read starts within the last task, while the mark must still stand; it is lifted only once
  // the queue completes.
  await refresh({ observe: of(1), callback: () => void (meanwhile = isPartial()) });
  expect([await meanwhile, await isPartial()]).toEqual([true, false]);
});
