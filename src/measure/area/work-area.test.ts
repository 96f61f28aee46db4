/*
 * Runs the procedure acceptance's work area on a local store and checks what is kept, refused or
 * remembered as choices follow one another. choose() makes a choice and waits for the area's
 * queue, add() puts points into its first target, and stored() reads batches and matters back. The
 * panel is a mock, so a refused choice shows as a call of withdraw().
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, throwError } from 'rxjs';
import { LocalBiz16384 } from '@app/acceptance/store/local-biz16384';
import type { Api } from '@app/api/api';
import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { AppConfig } from '@app/core/app-config';
import { Tables } from '@app/core/local/storage/tables';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { OfflineRecords } from '@app/widgets/offline/records/offline-records';
import type { BatchSelectEvent } from '../select/batch-selection.model';
import { MeasureBatchsTagsComponent } from './measure-batchs-tags.component';

const STAGE = 'STUVK010010000100001';
const unit = { id: 'U1', name: '宏筑建筑工程有限公司', aliasName: '宏筑' };

let area: MeasureBatchsTagsComponent;
let local: LocalBiz16384;
const panel = { withdraw: vi.fn() };

/**
 * Joins the end of the area's own queue, so it resolves once the choices and saves asked for
 * earlier have run.
 */
const settled = () => new Promise((done) => area['inTurn'](async () => done(null)));
const stored = () => Promise.all([firstValueFrom(local.batchs.findAll()), firstValueFrom(local.matters.findAll())]);

async function choose(place: string, more: Partial<BatchSelectEvent> = {}, regionType = 8) {
  const region = { id: STAGE + place, name: place, regionType, children: [] };
  const targets = ['T1', 'T2'].map((id) => ({ id, name: id, formula: 2 }));
  const library = { id: 'L', name: '混凝土', categoryId: 'C', targets };
  // What a test passes in more comes last and replaces the defaults, field by field.
  area.batchsSelected({ region, regionPath: [region], library, targets, ...more });
  await settled();
}

function add(...points: Partial<TargetValuePoint>[]): void {
  for (const point of points) Object.assign(local.newTargetValuePoint(area.data!.targetValues[0], 'm', ''), point);
}

beforeEach(async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  // Rows left by the test before would otherwise be found as stored checks.
  await Tables.app.clear();
  TestBed.configureTestingModule({
    providers: [
      { provide: AuthService, useValue: { getRoleType: () => 2 } },
      { provide: Navigator, useValue: {} },
    ],
  });
  local = new LocalBiz16384({} as Api, 'STUVK', STAGE);
  // Every choice is stored by the area here, as those of forms are.
  Object.defineProperty(local.config, 'saveBatchsAndMatter', { get: () => true, set: () => undefined });
  // The input is assigned by hand, so ngOnChanges does not run and no earlier choice is reopened.
  area = Object.assign(
    TestBed.runInInjectionContext(() => new MeasureBatchsTagsComponent()),
    { local },
  );
  Object.assign(area, { panel });
});

// The last column holds the rates of the stored targets, and T2 never appears there as it gets no
// points. Two of the four results are 1, which gives 0.5; the point with dataType 2 does not count
// towards it.
it.each<[string, Partial<TargetValuePoint>[], (number | null)[] | undefined]>([
  ['nothing', [], undefined],
  ['values', [{ result: 1 }, { result: 2 }, { result: 4 }, { result: 1 }, { dataType: 2 }], [0.5]],
  ['a photo point', [{ dataType: 2 }], [null]],
  ['a point without a result', [{ dataType: 100 }], [null]],
])('keeps of a choice with %s only what was measured', async (_, points, rates) => {
  await choose('00001');
  add(...points);
  // Choosing the next place saves the first. The second gets records too, though nothing is
  // measured in it, and hack() has to remove them.
  await choose('00002');
  area.hack();
  await settled();
  // JSON writes NaN as null, which is how a rate without any counted point can be compared.
  const [batches, matters] = JSON.parse(JSON.stringify(await stored()));
  expect(batches).toHaveLength(rates ? 1 : 0);
  expect(matters[0]?.libraries[0].targets.map(({ rate }: { rate: number }) => rate)).toEqual(rates);
});

it('leaves no check of which only targets are there that were hidden later, such as those of another type', async () => {
  await choose('00001');
  // Only the values of T2 are left, and they are empty, so the save must remove the whole check.
  area.data!.targetValues = area.data!.targetValues.slice(1);
  area.save();
  await settled();
  expect(await stored()).toEqual([[], []]);
});

it('stays with a choice that cannot be saved, and loses none of its values on the next try', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  await choose('00001');
  add({ values: ['3'] });
  // Just one write fails, the one in the save that the next choice starts. That choice is then
  // refused before its records are looked up.
  vi.spyOn(local.matters, 'addOrUpdate').mockReturnValueOnce(throwError(() => new Error('no room')));
  await choose('00002');
  expect([area.data!.event.region.name, panel.withdraw.mock.calls.length]).toEqual(['00001', 1]);

  // The new value goes to T2, so finding 3 and then 4 shows that the failed save lost nothing.
  local.newTargetValuePoint(area.data!.targetValues[1], 'm', '').values = ['4'];
  await choose('00002');
  const [, [matter]] = await stored();
  expect(local.flatMatterChildCollection(matter).values.map(({ values }) => values)).toEqual([['3'], ['4']]);
});

it.each([
  ['may have its values', false],
  ['would take its values from the stash', true],
])('leaves a place alone while an upload %s, and takes any other', async (_, isAside) => {
  await choose('00001');
  add({ values: ['3'] });
  await choose('00002');
  if (isAside) await new OfflineRecords(local).stash((await new OfflineRecords(local).list()).data[0].targets[0]);
  // While this answers true, a place with a stored check is refused. 00003 has none and opens.
  const holds = vi.spyOn(TestBed.inject(PackageTransfers), 'holds').mockReturnValue(true);
  // The mock is shared by all tests, so its count starts again here.
  panel.withdraw.mockClear();
  await choose('00001');
  expect([area.data!.event.region.name, panel.withdraw.mock.calls.length]).toEqual(['00002', 1]);
  await choose('00003');
  expect(area.data!.event.region.name).toBe('00003');
  // The refused choice must not have taken the values out of the stash.
  expect(await firstValueFrom(local.stashMatters.findAll())).toHaveLength(isAside ? 1 : 0);
  holds.mockRestore();
  await choose('00001');
  expect(area.data!.targetValues[0].values).toMatchObject([{ values: ['3'] }]);
});

it('saves a pile under the region that was chosen, and opens its form only on a pile', async () => {
  // Only the library is replaced; the choice still has T1 and T2 as its targets, so add() has one
  // to write to.
  await choose('00003', { library: { id: 'L', name: '桩', categoryId: 'C', flags: 8, targets: [] } }, 256);
  expect([area.showsList, area.showsForms]).toEqual([true, false]);
  add({ result: 2 }, { result: 1 });
  area.data!.event.region = { id: `${STAGE}0000300001`, name: 'ZH1' } as never;
  area.mapSelected(area.data!);
  expect([area.showsList, area.showsForms]).toEqual([true, true]);
  area.save();
  await settled();
  // One of the results 2 and 1 passes, hence 0.5.
  expect((await stored())[1][0].libraries[0].targets).toMatchObject([{ rate: 0.5 }]);
});

it('leaves the stored unit alone when it is no longer on offer', async () => {
  await choose('00001', { tags: { contractor: unit, contractor_source: [unit] } });
  // A check without values would be removed by the next save, and the second choice would then
  // count as new.
  add({ values: ['3'] });
  await choose('00001', { tags: { contractor: { id: 'U2', name: '鼎安' }, contractor_source: [] } });
  // This makes the area write its tags again, now with no contractor, and the stored name has to
  // survive it.
  Velmor.events.emit('map:save:matters');
  expect(area.tags!.contractor).toBeUndefined();
  expect([area.data!.batch, area.data!.matter.libraries[0]]).toMatchObject(
    Array(2).fill({ accountabilityUnitName: '宏筑' }),
  );
});

it('remembers the last two choices beside what others keep in that table', async () => {
  await firstValueFrom(local.localCache.addOrUpdate({ id: 'tags' }));
  // The list goes 1, then 2 1, then 3 2, and the repeated 2 moves to the front: 2 3.
  for (const place of ['00001', '00002', '00003', '00002']) await choose(place);
  const rows = await firstValueFrom(local.localCache.findAll());
  expect(rows.map(({ id }) => id.replace(STAGE, ''))).toEqual(['00002_L', '00003_L', 'tags']);
});
