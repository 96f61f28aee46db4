/*
 * Runs the measuring stores against local tables and small fake APIs, to pin down what counts as
 * recorded, what an upload sends, what stays on the phone and what may be deleted. Most cases
 * build a check from the outside in: batch, matter, library value, target value, then points.
 * These are nested objects, so a value changed on a point reaches the store only when its matter
 * is set again. Points with too few values for the formula of their target are the recurring
 * theme: they are held back while the finished ones go.
 */
import { firstValueFrom, of, throwError } from 'rxjs';
import type { Api } from '@app/api/api';
import type { MatterRecord, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { PRESET_POINTS, type LibraryRecord, type LibraryTarget } from '@app/api/v2/checks/library.model';
import { AppConfig } from '@app/core/app-config';
import { LocalTable } from '@app/core/local/local-table';
import { bareId } from '@app/core/local/modules/joined-check';
import { isAnythingRecorded } from '@app/core/local/recorded-tables';
import { Tables } from '@app/core/local/storage/tables';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { ChoiceRecords } from '../area/choice-records';
import { MeasurePointCtrl } from '../packages/measure-point-ctrl';
import type { BatchSelectEvent } from '../select/batch-selection.model';
import { accountability } from './accountability';
import { LocalBiz1Measure } from './local-biz1-measure';
import { LocalBiz512 } from './local-biz512';
import { LocalBiz512Measure } from './local-biz512-measure';

const STAGE = 'STUVK010010000100001';
/**
 * The id begins with that of the stage, which places the floor inside it.
 */
const floor = { id: `${STAGE}0000100002`, name: '2层' };

// A new configuration keeps a setting such as checkextend from reaching the next test. The tables
// are emptied because isAnythingRecorded is given no store, so rows left by another test could
// change its answer.
beforeEach(async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  await Tables.app.clear();
});
// Some tests set the system time, and the next one needs the real clock back.
afterEach(() => void vi.useRealTimers());

// Each row overrides a target of formula 2 and a new point, and ends with whether an upload is
// worthwhile. A '0' is a value and a dash is not. With formula 64, '5' and a blank are too few,
// while '5', '6' and a blank are enough. With formula 4096 one value of two is too few, unless the
// target has flags 1 or the preset points option.
it.each<[Partial<LibraryTarget>, Partial<TargetValuePoint>, boolean]>([
  [{}, {}, false],
  [{}, { values: ['0'] }, true],
  [{}, { values: ['-'] }, false],
  [{ flags: 1 }, {}, true],
  [{ formula: 1 }, {}, true],
  [{}, { dataType: 2 }, true],
  [{ formula: 64 }, { values: ['5', ''] }, false],
  [{ formula: 64 }, { values: ['5', '6', ''] }, true],
  // One value of five, and a design value alone.
  [{ formula: 16, singleGroup2: '3/5' }, { values: ['5', '', '', '', ''] }, false],
  [{ formula: 4096 }, { values: ['1000', ''], description: '宽|高' }, false],
  [{ formula: 4096, flags: 1 }, { values: ['1000', ''], description: '宽|高' }, true],
  [{ formula: 4096, options: PRESET_POINTS }, { values: ['1000', ''], description: '宽|高' }, true],
  [{ formula: 4096 }, { values: ['well'] }, true],
])('knows whether a point of %o with %o is worth an upload', async (target, point, isWorth) => {
  // The API is empty and a request through it would throw, so the answer has to come from the
  // local tables.
  const local = new LocalBiz1Measure({} as Api, 'STUVK', STAGE);
  const library = { id: 'L', targets: [{ id: 'T', formula: 2, ...target }] } as LibraryRecord;
  const batch = local.newBatch(floor, library);
  const matter = local.newMatter(batch.id, floor, library);
  const value = local.newTargetValue(local.newLibraryValue(matter, floor, 'L'), floor, 'T');
  Object.assign(local.newTargetValuePoint(value, 'm', ''), point);
  // The library is stored along with the check, since the formula and flags of its target decide
  // whether the point is finished.
  await firstValueFrom(local.libraries.set([library]));
  await firstValueFrom(local.batchs.set([batch]));
  await firstValueFrom(local.matters.set([matter]));
  expect(await firstValueFrom(local.hasOffline())).toBe(isWorth);
});

it('names the unit that can answer before others, with its own team', () => {
  // Divisions of type 1 are the units and those of type 2 their teams, which name their unit in
  // bId. Id and name are the same here, so each appears twice in the results.
  const division = (divideId: string, divideType = 1, bId = divideId, professionId = 'civil') => ({
    ...{ type: 2, divideId, divideName: divideId, divideType, bId, professionId, regionId: STAGE },
  });
  // The region of far ends in 00009 while the floor continues the stage with 00001, so far drops
  // out although units lists it. The teams have no region of their own and are found through their
  // unit.
  const work = {
    professions: [
      division('far'),
      division('sub'),
      division('main'),
      division('t1', 2, 'sub'),
      division('t2', 2, 'main'),
    ],
    regions: [
      { divideId: 'far', regionId: `${STAGE}00009` },
      ...['sub', 'main'].map((divideId) => ({ divideId, regionId: STAGE })),
    ],
    libraries: [{ id: 'L', professionId: 'civil,steel' }],
    units: ['far', 'main'].map((id) => ({ id, partnerType: 1 })),
  };
  const found = (libraryId: string, units = work.units) =>
    Object.values(accountability({ libraryId, regionId: floor.id }, { ...work, units }));
  // Both sub and main cover the stage. Main comes later in the list but wins because units names
  // it; without units the first that fits, sub, is taken. A library that is not listed gives an
  // empty object.
  expect([found('L'), found('L', []), found('other')]).toEqual([
    ['main', 'main', 't2', 't2'],
    ['sub', 'sub', 't1', 't1'],
    [],
  ]);
});

it('goes on with a safety measurement for a day, and then begins a new check of the same batch', async () => {
  const local = new LocalBiz512Measure({} as Api, 'STUVK', STAGE);
  const event = {
    region: floor,
    library: { id: '00.00.00', categoryId: 'U1' },
    targets: [{ id: 'T', extend: '脚手架' }],
  } as BatchSelectEvent;
  // Two rounds on the first day and one at midnight of the second, so that only the change of date
  // separates the last two, which are an hour apart.
  for (const [day, hour] of [
    [1, 8],
    [1, 23],
    [2, 0],
  ]) {
    vi.setSystemTime(new Date(2025, 5, day, hour));
    // What is already stored for the choice has to be found before the records are made. The round
    // at 23 can go on with the check of 8 only because the save before it was awaited.
    const records = new ChoiceRecords(
      local,
      event,
      { roleType: 2 },
      await ChoiceRecords.find(local, event, { roleType: 2 }),
    );
    local.newTargetValuePoint(records.data.targetValues[0], 'm', '').values = [`${hour}`];
    await records.save();
  }
  const matters = await firstValueFrom(local.matters.findAll());
  // The hour serves as the measured value: 8 and 23 share the check of the first day, and 0 stands
  // alone in that of the second.
  expect(
    matters.map((matter) => local.flatMatterChildCollection(matter).values.flatMap(({ values }) => values)),
  ).toEqual([['8', '23'], ['0']]);
  expect(await firstValueFrom(local.batchs.findAll())).toHaveLength(1);
});

it('goes on today with what a safety measurement left half measured, and sends the rest under its own day', async () => {
  const local = new LocalBiz512Measure({} as Api, 'STUVK', STAGE);
  const target = { id: 'T', name: '', extend: '脚手架', formula: 64 };
  const event = { region: floor, library: { id: '00.00.00', categoryId: 'U1' }, targets: [target] } as BatchSelectEvent;
  // The formula is looked up among the stored targets; without it the store could not tell that
  // '5' and a blank are unfinished.
  await firstValueFrom(local.localTarget.set([target as LibraryTarget]));
  const open = async () =>
    new ChoiceRecords(local, event, { roleType: 2 }, await ChoiceRecords.find(local, event, { roleType: 2 })).data;
  // Gives one row for each check: the day of its date, followed by the ids of its points.
  const stored = async () =>
    (await firstValueFrom(local.matters.findAll())).map((matter) => [
      new Date(matter.checkedDate!).getDate(),
      ...local.flatMatterChildCollection(matter).values.map(({ geomeryPointId }) => geomeryPointId),
    ]);

  vi.setSystemTime(new Date(2025, 5, 1, 8));
  const { batch, matter, targetValues } = await open();
  local.newTargetValuePoint(targetValues[0], 'whole', '').values = ['5', '6'];
  local.newTargetValuePoint(targetValues[0], 'half', '').values = ['5', ''];
  // Both points are stored in one check of the first day, so the split seen below comes from
  // opening the choice again.
  await firstValueFrom(local.batchs.set([batch]));
  await firstValueFrom(local.matters.set([matter]));

  vi.setSystemTime(new Date(2025, 5, 2, 8));
  const today = await open();
  // Nothing was saved after the second opening, so opening alone has moved the half-measured point
  // to a check of the new day. The finished point keeps the date on which it was measured.
  expect(await stored()).toEqual([
    [1, 'whole'],
    [2, 'half'],
  ]);
  // The first point of today's check is the one moved over. With its second value it is finished,
  // and nothing is held any more.
  today.targetValues[0].values[0].values = ['5', '7'];
  await firstValueFrom(local.matters.addOrUpdate(today.matter));
  expect(await local.whyHeld()).toBeUndefined();
});

it.each([
  [4, 1, false],
  [4, 2, true],
  [2, 2, false],
  [2, 3, true],
  [32, 1, true],
])('limits the safety targets of formula %i: after %i, no more: %s', (formula, count, isDisabled) => {
  const { libraryTargetCtrl } = new LocalBiz512Measure({} as Api, 'STUVK', STAGE);
  const target = { id: 'T', name: '', formula };
  // The second list has as many entries as the row says. Formula 4 is still open at one and closed
  // at two, formula 2 is open at two and closed at three, and formula 32 is closed at one.
  expect(libraryTargetCtrl.isDisabled(target, false, [[target], Array(count).fill(target)])).toBe(isDisabled);
});

it('sends groups of preset points whole, and keeps whole the one that changed meanwhile', async () => {
  Velmor.config.set({ 'measure:point:checkextend': true });
  const batchs = vi.fn((..._: unknown[]) => of(true));
  const local = new MeasurePointCtrl({ drawings: { batchs } } as unknown as Api, 'STUVK', STAGE);
  const table = local.localMeasureGeo;
  const point = (id: string, group: string, extend: string) => ({
    id,
    group,
    extend,
    geometry: '1,2',
    uniqueId: 'plan',
  });
  await firstValueFrom(table.setGroup('a', [point('1', 'a', '5'), point('2', 'a', '')], []));
  await firstValueFrom(table.setGroup('b', [point('3', 'b', '5')], []));
  // Group b is emptied twice and c had no points at all. Each still keeps a single placeholder
  // record, so that the upload can tell the server that the group is empty.
  for (const group of ['b', 'b', 'c']) await firstValueFrom(table.setGroup(group, [], []));
  await firstValueFrom(table.setGroup('d', [point('4', 'd', '5')], []));

  // The upload of the table is called directly, without asking the server first, so no points are
  // known to be there. That is why point 2, which has no design value, is left out of group a.
  await firstValueFrom(table.upload(local.outcome).observe);
  // The slice drops the request options. All four groups go in one call, and b and c appear once
  // each with neither id nor geometry.
  expect(batchs.mock.calls[0].slice(0, 2)).toEqual([
    'all',
    [point('1', 'a', '5'), ...['b', 'c'].map((group) => ({ id: null, group, geometry: null })), point('4', 'd', '5')],
  ]);
  // Group d changes after it was sent. Point 4 alone would be confirmed, but 5 is not, and a group
  // is removed whole or not at all, so both stay while a, b and c go.
  await firstValueFrom(table.setGroup('d', [point('4', 'd', '5'), point('5', 'd', '6')], []));
  await local.clearBatchs('sent');
  expect((await firstValueFrom(table.findAll())).map(({ id }) => id)).toEqual(['4', '5']);
});

it('sends a check without its half-measured point, and keeps it until that is finished', async () => {
  const sent: number[] = [];
  let theirs: object[] = [];
  // Notes how many points each check arrives with. It refers to local, which is declared further
  // down; that works because it runs only during an upload.
  const post = (_: string, matters: MatterRecord[]) =>
    of(sent.push(...matters.map((matter) => local.flatMatterChildCollection(matter).values.length)));
  const api = {
    batchs: { batchBatchs: () => of(true), batchMatterBatchs: post, targetValues: () => of(theirs) },
    drawings: { batchs: () => of(true) },
  };
  const local: LocalBiz1Measure = new LocalBiz1Measure(api as unknown as Api, 'STUVK', STAGE);
  local.getRefersTask = () => [];
  const library = { id: 'L', targets: [{ id: 'T', formula: 64 }] } as LibraryRecord;
  const batch = local.newBatch(floor, library);
  const matter = local.newMatter(batch.id, floor, library);
  const value = local.newTargetValue(local.newLibraryValue(matter, floor, 'L'), floor, 'T');
  local.newTargetValuePoint(value, 'whole', '').values = ['5', '6'];
  local.newTargetValuePoint(value, 'half', '').values = ['5', ''];
  await firstValueFrom(local.libraries.set([library]));
  await firstValueFrom(local.batchs.set([batch]));
  await firstValueFrom(local.matters.set([matter]));
  // Returns the number of points sent, the checks left after clearing, and the reason for holding
  // them. The pop takes each count once and gives undefined when nothing was sent.
  const upload = async () => {
    await new Promise((done, fail) => local.upload(() => undefined, done, fail));
    await local.clearBatchs('sent');
    return [sent.pop(), await firstValueFrom(local.matters.findAll()), await local.whyHeld()];
  };

  // One of two points went, yet the stored check is still complete. The message names no place
  // because no regions are stored here.
  expect(await upload()).toEqual([1, [matter], '有测量点未录完，补录后才能上传']);
  const [whole, half] = value.values.map(bareId);
  // The half-measured point has not been sent, so it may be deleted, while the finished one may
  // not because the server has it.
  await local.checkDeletion([half]);
  const cannotGo = (id: string) =>
    expect(local.checkDeletion([id])).rejects.toMatchObject({ msg: expect.stringContaining('不能删除') });
  await cannotGo(whole);

  // An earlier build has noted all points as sent: the next upload puts that right.
  const receipts = new LocalTable<{ id: string }>(`receipts-${local.matters.table}`);
  // With both ids noted as parts, half is refused deletion too, until an upload has written the
  // receipt anew.
  const asBefore = { sent: undefined, parts: [whole, half] };
  await firstValueFrom(receipts.local.edit((rows) => rows.map((row) => ({ ...row, ...asBefore }))));
  await cannotGo(half);
  expect((await upload())[0]).toBe(1);
  // A colleague has measured the same since: that is no matter of an upload that sends nothing of the check.
  theirs = [{ id: 'other', targetId: 'T', geomeryPointId: 'whole', values: ['9'] }];
  expect((await upload())[0]).toBe(undefined);
  await local.checkDeletion([half]);
  await cannotGo(whole);
  // Finishing the second point gives the check something to send again, and now the colleague's 9
  // for the point whole conflicts with the 5 recorded here. The upload fails with the other value
  // in its text.
  value.values[1].values = ['5', '7'];
  await firstValueFrom(local.matters.set([matter]));
  await expect(upload()).rejects.toMatchObject({ text: expect.stringContaining('已上传的是9') });
  theirs = [];
  // With the conflict gone both points are sent, and since none is unfinished the check leaves the
  // phone.
  expect(await upload()).toEqual([2, [], undefined]);
});

it.each([
  ['to tell about it', true],
  ['what has become of it', false],
])('deletes no check that the server may have because it refuses %s', async (_, isAsked) => {
  // While this is set, sending ends with status 0 and no answer, which leaves open whether the
  // check has arrived.
  let isDown = true;
  const refusal = throwError(() => ({ status: 404, msg: '部位不存在' }));
  // Once the server is back, one of the two requests is refused: the query for its values if
  // isAsked is true, otherwise the sending itself.
  const answer = () => (isDown ? throwError(() => ({ status: 0 })) : isAsked ? of(true) : refusal);
  const told = () => (isDown || !isAsked ? of([]) : refusal);
  const api = {
    batchs: { batchBatchs: () => of(true), batchMatterBatchs: answer, targetValues: told },
    drawings: { batchs: () => of(true) },
  };
  const local: LocalBiz1Measure = new LocalBiz1Measure(api as unknown as Api, 'STUVK', STAGE);
  local.getRefersTask = () => [];
  const library = { id: 'L', targets: [{ id: 'T' }] } as LibraryRecord;
  const batch = local.newBatch(floor, library);
  const matter = local.newMatter(batch.id, floor, library);
  const value = local.newTargetValue(local.newLibraryValue(matter, floor, 'L'), floor, 'T');
  const point = local.newTargetValuePoint(value, 'mark', '');
  point.values = ['5'];
  await firstValueFrom(local.libraries.set([library]));
  await firstValueFrom(local.batchs.set([batch]));
  await firstValueFrom(local.matters.set([matter]));
  const upload = () => new Promise((done, fail) => local.upload(() => undefined, done, fail));
  await expect(upload()).rejects.toMatchObject({ status: 0 });
  isDown = false;
  point.values = ['6'];
  await firstValueFrom(local.matters.set([matter]));
  // A refusal with status 404 lets the upload finish and is told by whyRefused, whereas status 0
  // made it fail.
  await upload();
  expect(await local.whyRefused()).toBe('部位不存在');
  // The first attempt may have reached the server, so the refusal is no proof that the check is
  // missing there, and deletion stays barred.
  await expect(local.checkDeletion([matter.id])).rejects.toMatchObject({ msg: expect.stringContaining('不能删除') });
});

it('a photo that the safety inspection has to take back asks for no upload of the safety measurement', async () => {
  // Both stores have the same enterprise and region, so only their class keeps the retracted photo
  // of the first from counting for the second.
  const stores = [LocalBiz512, LocalBiz512Measure].map((Store) => new Store({} as Api, 'STUVK', STAGE));
  const photo = { id: 'p', uniqueId: 'p', group: 'g', name: '', sent: { digest: '', answer: '' } };
  await firstValueFrom(stores[0].files.addOrUpdate(photo));
  await firstValueFrom(stores[0].files.retract(() => true));
  expect(await Promise.all(stores.map((store) => firstValueFrom(store.hasOffline())))).toEqual([true, false]);
});

it('asks nobody about a choice in which the app has ended before anything was recorded', async () => {
  const local = new LocalBiz1Measure({} as Api, 'STUVK', STAGE);
  const library = { id: 'L', targets: [{ id: 'T' }] } as LibraryRecord;
  const batch = local.newBatch(floor, library);
  const matter = local.newMatter(batch.id, floor, library);
  const value = local.newTargetValue(local.newLibraryValue(matter, floor, 'L'), floor, 'T');
  await firstValueFrom(local.batchs.set([batch]));
  await firstValueFrom(local.matters.set([matter]));
  const isAsked = async () => [await isAnythingRecorded(), await firstValueFrom(local.hasOfflineAndStash())];
  // The check has a target value but no points, so it is a mere choice: nothing is recorded,
  // stashed or held.
  expect([await isAsked(), await local.whyHeld()]).toEqual([[false, false], undefined]);
  // A score may have lost the last of its problems.
  const [scored] = matter.libraries;
  // The score is put on a copy, so matter itself stays without one and the step after this tests a
  // point alone.
  await firstValueFrom(local.matters.set([{ ...matter, libraries: [{ ...scored, avgDescribe: '0' }] }]));
  expect(await isAnythingRecorded()).toBe(true);
  local.newTargetValuePoint(value, 'mark', '').values = ['5'];
  await firstValueFrom(local.matters.set([matter]));
  expect(await isAsked()).toEqual([true, true]);
});

it('holds back a check whose only point is half measured, and says why', async () => {
  const local = new LocalBiz1Measure({} as Api, 'STUVK', STAGE);
  const library = { id: 'L', targets: [{ id: 'T', formula: 64 }] } as LibraryRecord;
  const batch = local.newBatch(floor, library);
  const matter = local.newMatter(batch.id, floor, library);
  const value = local.newTargetValue(local.newLibraryValue(matter, floor, 'L'), floor, 'T');
  local.newTargetValuePoint(value, 'mark', '').values = ['5', ''];
  await firstValueFrom(local.libraries.set([library]));
  await firstValueFrom(local.batchs.set([batch]));
  await firstValueFrom(local.matters.set([matter]));
  // A mark on the drawing with the same id as the point does not make the check ready to send.
  await firstValueFrom(local.localGeo.set([{ id: 'mark', uniqueId: 'plan', group: 'g', geometry: '1,2' }]));
  const waits = () => Promise.all([local.hasOffline(), local.hasOfflineAndStash()].map((one) => firstValueFrom(one)));
  // Only hasOfflineAndStash counts what is held back, so the half-measured check shows there and
  // not in hasOffline.
  expect(await waits()).toEqual([false, true]);
  expect(await local.whyHeld()).toBe('有测量点未录完，补录后才能上传');

  value.values[0].values = ['5', '6'];
  await firstValueFrom(local.matters.set([matter]));
  expect(await waits()).toEqual([true, true]);
});
