/*
 * Checks what becomes of problems as they are added, edited, put aside and removed, in three
 * forms: records of a package, pins on a region's drawing, and entries inside the check of an
 * inspection. The first two go through a real local store, and the tests read its tables back
 * after each step. The last works on plain check objects, passing the result of one call to the
 * next. Much of it is about identity: which ids, photos and batches stay when a problem changes or
 * goes.
 */
import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import type { Region } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import type { InspectionMatter } from '@app/core/inspections/inspection.model';
import { LocalBizType } from '@app/core/inspections/local-biz-type';
import { Receipts } from '@app/core/local/transfer/receipts';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import type { ProblemItem } from '../library/problem-tree';
import { PinRecord, type PinAnswer } from '../pins/pin-record';
import { LocalBiz512Problems } from '../store/local-biz512-problems';
import { withoutProblem, withProblem, type CheckedProblem } from './checked/checked-problem';
import { ProblemRecords, type ProblemDraft } from './problem-records';
import { pointsOf } from './steps/matter-points';

new VelmorEvent();
Velmor.config = new AppConfig();

const region = (id: string) => ({ id, name: id, regionType: 8, children: [] }) as Region;
/**
 * The library's id is given both as libraryId and in _lib, as the records read it from either.
 * Items share library L unless a second argument says otherwise.
 */
const item = (id: string, libraryId = 'L') => ({ id, name: id, libraryId, _lib: { id: libraryId } }) as ProblemItem;
const info = { description: '', accountabilityUnitId: 'U', accountabilityUnitName: '建工' };
const draft: ProblemDraft = { id: 'D', region: region('R1'), items: [], positions: [], info, level: 1, group: 'G' };
/**
 * A new id for each store keeps the tests apart, which matters because they count the rows of
 * whole tables.
 */
const newStore = () => new LocalBiz512Problems({} as Api, 'STUVK', Velmor.uuid());

/**
 * Puts a draft aside and returns it as the form would open it. Checks and batches are paired by
 * their index, which holds as long as both tables give their rows in the order in which add
 * appended them.
 */
async function stashed(changes: Partial<ProblemDraft>) {
  const local = newStore();
  const records = new ProblemRecords(local, 1);
  await firstValueFrom(local.files.addOrUpdate({ id: 'F', uniqueId: 'F', group: 'G', name: 'F.jpg' }));
  await records.add({ ...draft, ...changes }, true);
  const matters = await firstValueFrom(local.mattersEx.findAll());
  const batches = await firstValueFrom(local.batchsEx.findAll());
  return { local, records, opened: matters.map((matter, index) => ({ matter, bathch: batches[index] })) };
}

describe('the problems of a package', () => {
  it('are one batch for each position and item, and their photo goes with the last of them', async () => {
    const positions = [{ geomeryPointId: 'P1' }, { geomeryPointId: 'P2' }];
    const { local, records, opened } = await stashed({ positions, items: [item('a'), item('b'), item('c', 'M')] });
    const told = opened.flatMap(({ matter }) => pointsOf(matter).map((one) => one.geomeryPointId + one.libraryId));
    // Positions are the outer loop and items the inner one: two positions with three items make
    // six records, P1 with a, b and c before P2 with the same.
    expect(told).toEqual(['P1L', 'P1L', 'P1M', 'P2L', 'P2L', 'P2M']);
    expect(new Set(opened.map(({ bathch }) => bathch.id)).size).toBe(6);
    for (const [index, one] of opened.entries()) {
      // All six name group G. While records 0 to 4 are asked, a later one still shares the photo;
      // by record 5 the others are deleted. The question must therefore come before the deletion.
      expect(await records.sharesPhotos(one)).toBe(index < 5);
      expect(await firstValueFrom(local.files.findAll())).toHaveLength(1);
      await records.delete(one);
    }
    expect(await firstValueFrom(local.hasOfflineAndStash())).toBe(false);
  });

  // Each case is a list of arguments, hence the extra brackets around an array of items. With no
  // item the check has no libraries, and its point, with the id to be kept, is found in _value
  // alone.
  it.each([[[]], [[item('a')]]])(
    'follow a new part and item under their old ids (put aside with %j)',
    async (items) => {
      const { local, records, opened } = await stashed({ items, positions: [{ lat: '-1', lng: '2' }] });
      const [{ matter: before, bathch }] = opened;
      await records.update(
        opened[0],
        { ...draft, region: region('R2'), items: [item('z', 'M')], isownerType: 1 },
        false,
      );

      const [matter] = await firstValueFrom(local.mattersEx.findAll());
      expect(matter).toMatchObject({ id: before.id, _cache: false, regionId: 'R2', _target: [{ id: 'z' }] });
      // The point keeps its id although region, library and target are all new. The new draft has
      // no position, so the old latitude of -1 must vanish and not be carried over.
      expect(pointsOf(matter)).toMatchObject([
        {
          id: before._value!.id,
          regionId: 'R2',
          libraryId: 'M',
          targetId: 'z',
          groupId: 'G',
          lat: undefined,
          result: 4,
        },
      ]);
      // The batch is built anew but keeps its id, and its region entries must be rewritten to that
      // id, or they would point to a batch that is not stored.
      expect(await firstValueFrom(local.batchsEx.findAll())).toMatchObject([
        {
          id: bathch.id,
          regionId: 'R2',
          isownerType: 1,
          batchRegionShipsDto: [{ batchId: bathch.id, regionId: 'R2' }],
        },
      ]);
    },
  );
});

it('a problem is put aside only while the server surely lacks it', async () => {
  const { local, records, opened } = await stashed({ items: [item('a')] });
  const save = (isStashed: boolean) => records.update(opened[0], { ...draft, items: [item('a')] }, isStashed);
  const waiting = () => firstValueFrom(local.matters.findAll());
  // Saved and then put aside again, the check leaves the waiting table, which is allowed as no
  // upload has been announced for it yet.
  await save(false);
  await save(true);
  expect(await waiting()).toEqual([]);

  await save(false);
  await firstValueFrom(new Receipts(local.matters).announce(await waiting()));
  // After the announcement the same step is refused before anything is written, so the row stays
  // where it was. What is thrown is a plain object with a msg and not an Error, which is why the
  // property is checked.
  await expect(save(true)).rejects.toHaveProperty('msg');
  expect(await waiting()).toHaveLength(1);
});

it("a region's pins are found again, and their batch goes with the last", async () => {
  const local = newStore();
  const said = { part: { id: '5', partName: '厨房' }, accountabilityUnitId: 'U', timeLimit: '7', level: '1' };
  // Opens the record afresh on each call, so every later call has to find the earlier pins in the
  // store.
  const record = async (id: string, ...problems: ProblemItem[]) =>
    (await PinRecord.open(local, region('R1'), 1)).reSet({ id, group: `G${id}`, latlng: [-1, 2], drawingId: 'D' }, {
      ...said,
      problems,
    } as PinAnswer);
  await record('1', item('a'), item('b', 'M'));
  await record('2', item('a'));
  // Setting pin 1 again replaces both of its problems with c. Its new point comes after that of
  // pin 2, which explains the order expected below.
  await record('1', item('c', 'M'));

  const pins = await PinRecord.open(local, region('R1'), 1);
  const told = pins.targetValues.map((one) =>
    [one.geomeryPointId, one.libraryId, one.targetId, one.description].join(),
  );
  expect(told).toEqual(['2,L,a,5-厨房', '1,M,c,5-厨房']);
  // Pin 2 still uses the batch after this, so one batch must remain until that pin is removed as
  // well.
  await pins.remove('1');
  expect(await firstValueFrom(local.batchs.findAll())).toHaveLength(1);
  await pins.remove('2');
  expect(await firstValueFrom(local.hasOfflineAndStash())).toBe(false);
});

describe("the problems in an inspection's check", () => {
  const local = new LocalBizType({} as Api, 'STUVK', 'P', 1048576);
  const library = item('a')._lib!;
  // The position's id serves as the group too, so problem b at position 2 has group 2. The test of
  // a second save relies on that.
  const problem = (target: string, geomeryPointId: string): CheckedProblem => ({
    ...draft,
    region: draft.region!,
    library,
    target: item(target),
    position: { geomeryPointId },
    group: geomeryPointId,
  });
  const empty: InspectionMatter = local.newMatter('B', region('P'));
  const both = withProblem(local, withProblem(local, empty, problem('a', '1')), problem('b', '2'));
  // The row that is being edited, as a list would hand it over. Its value is null, so these tests
  // hold only while the old point can be found without it.
  const row = (target: string, geomeryPointId: string) => ({ ...problem(target, ''), geomeryPointId, value: null! });
  // Writes each target as its id followed by the ids of its points: "b21" is target b with point 2
  // and then point 1.
  const told = ({ libraries }: InspectionMatter) =>
    libraries.map(({ targets }) =>
      targets.map((one) => one.targetId + one.values.map((it) => it.geomeryPointId).join('')),
    );

  // The edited row is a at position 1, next to b at 2. Saved unchanged it is not doubled, and
  // moved to 9 it leaves nothing at 1. Changed to target b, it joins the point there, and a
  // disappears with its last point.
  it.each([
    ['a', '1', [['a1', 'b2']]],
    ['a', '9', [['a9', 'b2']]],
    ['b', '1', [['b21']]],
  ])('an edit to target %s at position %s leaves no second point', (target, position, expected) => {
    expect(told(withProblem(local, both, problem(target, position), row('a', '1')))).toEqual(expected);
  });

  it('a problem that is saved a second time takes its own place', () => {
    // No row is passed, so the group alone tells that this problem was saved before: group 2
    // belongs to b2, which c3 replaces.
    expect(told(withProblem(local, both, { ...problem('c', '3'), group: '2' }))).toEqual([['a1', 'c3']]);
  });

  it('the library goes with its last point', () => {
    expect(told(withoutProblem(withoutProblem(both, row('a', '1')), row('b', '2')))).toEqual([]);
  });

  it('a problem takes the place of one mark that the library has passed', () => {
    // newLibraryValue adds to the check it is given, so the check that the other tests share is
    // copied first.
    const passed = structuredClone(empty);
    for (const id of ['P', 'Q']) local.newLibraryValue(passed, region(id), 'L').passStatus = 1;
    // Two marks with status 1 exist for library L. The problem uses up one of them, and the other
    // stays beside the new entry.
    expect(withProblem(local, passed, problem('a', '1')).libraries.map(({ passStatus }) => passStatus)).toEqual([1, 4]);
  });
});
