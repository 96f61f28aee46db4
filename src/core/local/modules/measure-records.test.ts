/*
 * Checks the ids and default fields of the records that a business makes, and the way they nest: a
 * batch, its check, then library, target and point. Each step takes the record made before it, and
 * the entries are pushed into their parent, so the tests assert on the objects they pass in as
 * well as on the results. Every test starts with two new modules and a stopped clock. Literal
 * hashes stand for the ids, so a change in how the hashed text is put together shows up here.
 */
import type { Api } from '@app/api/api';
import { LocalBiz } from '../../../acceptance/store/local-biz';
import { LocalBiz512 } from '../../../measure/store/local-biz512';
import { AppConfig } from '../../app-config';
import { Velmor } from '../../velmor';
import { VelmorEvent } from '../../velmor-event';
import { LocalMeasure } from './local-measure';

const api = {} as Api;
const stage = 'STUVK010010000100001';
const room = { id: `${stage}000010000200003`, name: '203', regionType: 16 };
const library = { id: '00163840000000100001', name: '钢筋安装' };
const targets = [{ id: 'T7' }, { id: 'T8' }];

let acceptance: LocalMeasure;
/**
 * In the table of ids its batch and check share one hash although they are given the numbers 5 and
 * 4, so the number does not enter an id here.
 */
let monthly: LocalBiz512;

beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  // A new check is stamped with the current time, which the expected `checkedDate` can only match
  // while the clock stands still.
  vi.useFakeTimers({ now: new Date('2026-01-05T08:00:00Z') });
  // The model 'biz16384' opens the text that is hashed. Batch number 2 and role 2 without further
  // numbers both end that text in "-2", hence the same hash in several rows of the table. Numbers
  // that are 0 or left out add nothing to a check's text.
  acceptance = new LocalMeasure(api, 'STUVK', stage, 16384, 'biz16384', 16384, 1);
  monthly = new LocalBiz512(api, 'STUVK', stage);
});
afterEach(() => void vi.useRealTimers());

/* The server and other phones have the same records under these ids. */
it.each([
  ['a batch', '22e331ead988023cef81fafa5f3e208e', () => acceptance.getBatchId(room, library, targets, 2, 'm', 1)],
  ['another number', 'daa8b8bd101fa4f1c97bdc0a5c315095', () => acceptance.getBatchId(room, library, null, 2, null, 2)],
  ['no number', '6baac8ebc732f83c1866d24d0c40bff4', () => acceptance.getBatchId(room, library)],
  ['a check without numbers', 'daa8b8bd101fa4f1c97bdc0a5c315095', () => acceptance.getMatterId(room, library, null, 2)],
  [
    'a check of number 0',
    'daa8b8bd101fa4f1c97bdc0a5c315095',
    () => acceptance.getMatterId(room, library, null, 2, null, 0, 0),
  ],
  [
    'the third check of batch 1',
    '7abecc42f3d98037777dbdf725f8bab4',
    () => acceptance.getMatterId(room, library, null, 2, null, 1, 3),
  ],
  [
    'a monthly batch',
    '09816afc270e3b25703a6fd66a87f116',
    () => monthly.newBatch(room, library, targets, 2, null, 5).id,
  ],
  [
    'its check',
    '09816afc270e3b25703a6fd66a87f116',
    () => monthly.newMatter('b', room, library, targets, 2, null, 4).id,
  ],
])('gives %s its id', (_, id, make) => expect(make()).toBe(id));

// The next number is one above the larger of the count and the highest number. For [1, 4] that is
// max(2, 4) + 1 = 5, where the count alone would give 3. A missing number counts as 0, so
// [undefined, 1] gives max(2, 1) + 1 = 3.
it.each([
  ['the first', [], 1],
  ['one after others', [2, 1], 3],
  ['one after a deletion', [1, 4], 5],
  ['one after batches without numbers', [undefined, 1], 3],
])('numbers %s', (_, numbers, next) => {
  expect(acceptance.nextBatchNo(numbers.map((batchNo) => ({ batchNo })))).toBe(next);
});

it('makes a batch with its check down to the points', () => {
  const batch = acceptance.newBatch(room, library, targets, 2, null, 1);
  const { id } = batch;
  expect(batch).toEqual({
    id,
    tags: '',
    enterpriseId: 'STUVK01001',
    batchRegionShipsDto: [{ batchId: id, regionId: room.id, finishRate: 0, defaultLibraryId: library.id }],
    batchType: 16384,
    name: '203',
    regionId: room.id,
    libraryId: library.id,
    libraryName: '钢筋安装',
    batchNo: 1,
  });

  // The task is read from the module when a record is made, so the batch above has none, while the
  // check and library value below carry it.
  acceptance.bid = 'task';
  // Batch number 1 goes only into the id, but 3 also appears as `batchTimes`.
  const matter = acceptance.newMatter(id, room, library, targets, 2, null, 1, 3);
  const place = { matterId: matter.id, batchId: id, regionId: room.id };
  expect(matter).toEqual({
    id: '7abecc42f3d98037777dbdf725f8bab4',
    roleType: 2,
    regionId: room.id,
    batchType: 16384,
    batchId: id,
    checkedDate: '2026-01-05T08:00:00.000Z',
    libraries: [],
    attendUsers: [],
    bid: 'task',
    batchTimes: 3,
    description: '',
  });

  const value = acceptance.newLibraryValue(matter, room, library.id, 'C1', '合格');
  expect(value).toEqual({
    ...place,
    bid: 'task',
    regionType: 1,
    result: '',
    avgDescribe: '',
    avgRate: 0,
    passStatus: 0,
    passDescribe: '',
    minRate: 0,
    minDescribe: '合格',
    partnerId: null,
    libraryId: library.id,
    targets: [],
    libraryExtends: [],
    libCategoryId: 'C1',
    lib_CategoryId: 'C1',
  });
  // The 8 needs both a module made for region type 1 and a region of type 512. The other id
  // matters too: with the room's own id the entry made above would be found and returned with its
  // 1.
  expect(acceptance.newLibraryValue(matter, { ...room, id: 'outside', regionType: 512 }, library.id).regionType).toBe(
    8,
  );

  const target = acceptance.newTargetValue(value, room, 'T7');
  const subject = { ...place, libraryId: library.id, targetId: 'T7' };
  expect(target).toEqual({ ...subject, result: 0, rate: 0, resultDescribe: '', values: [] });
  // A repeated call must return the same object, otherwise points already added to the target
  // would be lost from view.
  expect(acceptance.newTargetValue(value, room, 'T7')).toBe(target);
  expect(acceptance.getTarget(matter, library.id, room, 'T7')).toBe(target);

  // The point is passed as 'p' and comes back as '01-p', because numbering happens after it joins
  // the target and changes the object itself.
  const point = acceptance.newTargetValuePoint(target, 'g1', 'photos', -70, 40, 'plan', 'p');
  expect(point).toEqual({
    ...subject,
    id: '01-p',
    geomeryPointId: 'g1',
    values: [],
    result: 1,
    groupId: 'photos',
    dataType: 1,
    groupIndex: 1,
    lat: -70,
    lng: 40,
    drawingId: 'plan',
    recordType: 1,
  });
});

it('numbers the points anew whenever one is made', () => {
  // Three forms of id: without a number, with an outdated one, and with a second dash. Only the
  // part between the first and second dash is kept, so '1-c-d' ends as '03-c', while 'a' has no
  // dash and is kept whole.
  const target = { values: [{ id: 'a' }, { id: '07-b' }, { id: '1-c-d' }] } as any;
  const add = (id: string, isAdded?: boolean) =>
    acceptance.newTargetValuePoint(target, 'g', 'photos', 0, 0, 'plan', id, isAdded).id;
  // The point made with `false` stays out of the target and keeps its id, yet its call numbers the
  // others again, which changes nothing the second time.
  expect([add('x-y'), add('loose', false)]).toEqual(['04-y', 'loose']);
  expect(target.values.map(({ id }: { id: string }) => id)).toEqual(['01-a', '02-b', '03-c', '04-y']);
  expect(monthly.newTargetValuePoint(target, 'g', 'photos', 0, 0, 'plan', 'z')).toMatchObject({
    id: 'z',
    result: 4,
    status: 0,
    dataType: 2,
  });
});

// Both modules find the entry by library and region, but differ in what a call without a
// description does to it: the first clears '合格', the second leaves it.
it.each([
  ['the measurements', () => acceptance, undefined],
  ['the acceptance with people', () => new LocalBiz(api, 'STUVK', stage, 16384, 'biz16384', 16384, 1), '合格'],
])('finds the library again in %s', (_, module, minDescribe) => {
  const matter = acceptance.newMatter('b', room);
  const value = acceptance.newLibraryValue(matter, room, library.id, 'C1', '合格');
  expect(module().newLibraryValue(matter, room, library.id, 'C1')).toBe(value);
  expect([matter.libraries.length, value.minDescribe]).toEqual([1, minDescribe]);
});
