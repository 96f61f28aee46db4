/*
 * Runs `PlaceBatches` against a real local store and reads the tables back to see what opening,
 * saving, discarding and putting aside have left there. `floor` fills the store with the server's
 * batches and hands out helpers that type a value or add a photo, as a user would in an open
 * entry. The API is an empty object, so the paths tested have to work from local data alone. A
 * seeded random walk compares the tables with a small model after its steps, and the other tests
 * pin single rules of the panels. The last group ends the app in the middle of a check by keeping
 * the open forms and reading them in again.
 */
import { firstValueFrom, throwError } from 'rxjs';
import { LocalBiz16384 } from '@app/acceptance/store/local-biz16384';
import type { Api } from '@app/api/api';
import type { CoreBatchRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import { keepForms, readKeptForms, type KeptForm } from '@app/core/local/kept-forms';
import { LocalTable } from '@app/core/local/local-table';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { OfflineRecords } from '@app/widgets/offline/records/offline-records';
import type { RecordedItem } from '@app/widgets/offline/records/recorded-items';
import type { BatchSelection } from '../../select/batch-selection.model';
import type { BatchEntry } from './batch-entry.model';
import { PANEL_RULES, type PanelName } from './panel-rules';
import { PlaceBatches } from './place-batches';

const get = firstValueFrom;
const library = { id: 'L', name: '钢筋安装', targets: [{ id: 'T', name: '间距', formula: 2 }] } as LibraryRecord;
/**
 * A save with this verdict writes '1' as the party's result and 1 as its percentage.
 */
const PASS = { result: true, ybp: 1 };
/**
 * Raised by each `floor`, so that every place has a stage id of its own: the first ends in 00001,
 * the second in 00002.
 */
let stages = 0;

beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
});

/** A floor with two rooms, of which the server has these batches. */
async function floor(panel: PanelName, roleType: number, ...onServer: Partial<CoreBatchRecord>[]) {
  const stage = `STUVK0100100001${String(++stages).padStart(5, '0')}`;
  // The region's id begins with the building's. The served rows are stored under the building, and
  // `PlaceBatches` looks in the part that it derives from the region's id, so the two have to
  // agree.
  const [building, id] = [`${stage}00001`, `${stage}0000100001`];
  const region = { id, name: '1层', children: ['A', 'B'].map((name) => ({ id: `${id}0000${name}`, name })) } as Region;
  const local = new LocalBiz16384({} as Api, 'STUVK', stage);
  // Numbers run from 1 in the order given, so the original of a batch is `served[batchNo - 1]`,
  // which the random walk relies on. A test's own fields come last and may replace even the id.
  const served = onServer.map((fields, index) => {
    const batchNo = index + 1;
    return {
      id: local.getBatchId(region, library, null, 0, null, batchNo),
      regionId: id,
      libraryId: 'L',
      batchNo,
      ...fields,
    };
  });
  await get(local.coreBatch.set(served, building));
  const data = { event: { region, regionPath: [region], library, targets: library.targets } } as BatchSelection;
  const batches = new PlaceBatches(local, data, { roleType }, PANEL_RULES[panel]);
  // Empties the first target before it adds a point, so an entry holds just one typed value
  // however often this is called, and `typed` can find it in first place.
  const type = ({ targetValues: [value] }: BatchEntry, text: string) => {
    value.values = [];
    local.newTargetValuePoint(value, '', '').values = [text];
  };
  // The name is also the record's id, so photos that are to be counted apart need different names.
  // The group holds the batch's id, by which the walk finds a batch's photos again.
  const photograph = async (entry: BatchEntry, name: string) => {
    await get(local.files.writeFile(name, 'photo'));
    await get(local.files.addOrUpdate({ id: name, uniqueId: name, name, group: entry.groupId }));
  };
  return { local, batches, served, region, building, type, photograph };
}

const typed = (matter?: MatterRecord) => matter?.libraries[0]?.targets[0].values[0]?.values[0];

it.each(Array.from({ length: 12 }, (_, index) => index + 1))(
  'saving, discarding, stashing, deleting and ending the app in any order changes no other batch (seed %d)',
  async (seed) => {
    // The same seed draws the same steps, so a failing walk can be repeated. Seed 1 becomes 48282,
    // whose remainder by 8 is 2: its first action is a save. The products stay far below the
    // largest exact integer.
    const random = (below: number) => (seed = (seed * 48271 + 11) % 2147483647) % below;
    // Read before the first draw, so odd seeds walk the classic panel and even ones the new one.
    const panel = (['new', 'classic'] as const)[seed % 2];
    // Role 2 writes the main fields. Batch 1 therefore starts with one counted check and batch 2
    // with none.
    const earlier = { mainTimes: 1, mainDate: '2026-01-01' };
    const { local, batches, served, building, type, photograph } = await floor(panel, 2, earlier, {});
    const records = new OfflineRecords(local);
    // What the tables should hold, by batch number. A number that is missing here has no work on
    // the phone.
    const model = new Map<number, { value: string; photos: string[]; isStashed: boolean }>();
    /** Those that only the end of the app has put aside. */
    const drafts = new Set<number>();

    for (let step = 0; step < 40; step++) {
      // 0 discards, 1 ends the app, 2 to 4 save, 5 puts a saved batch aside, 6 deletes a saved one
      // and 7 one that was put aside.
      const action = random(8);
      if (action < 5) {
        const { batchs, batchsStash } = await batches.list();
        // The `undefined` at the end opens a new batch, which is the only choice while both lists
        // are empty.
        const listed = [...batchs, ...batchsStash, undefined][random(batchs.length + batchsStash.length + 1)];
        const entry = await batches.open(listed);
        // Without choices a look yields nothing, and `keep` would never put the batch aside.
        entry.choices = () => ({ answering: {} });
        const { batchNo } = entry.core;
        const before = model.get(batchNo);
        if (!listed) expect([before, batchNo > served.length]).toEqual([undefined, true]);
        expect(typed(entry.matter)).toBe(before?.value);

        const value = String(step);
        // The first look only notes what the batch says. The `keep` after typing finds a
        // difference and puts a batch aside that was never saved.
        await batches.keep(entry);
        type(entry, value);
        await photograph(entry, value);
        if (action === 0) {
          // As a drawing page does, while the batch is open.
          await get(local.matters.addOrUpdate(entry.matter));
          // Puts a new batch aside first, so that giving up has to clear the stash too. Only a
          // draft vanishes altogether; any other batch falls back to what the model already says.
          await batches.keep(entry);
          await batches.discard(entry);
          if (drafts.delete(batchNo)) model.delete(batchNo);
        } else {
          const saved = { value, photos: [...(before?.photos ?? []), value], isStashed: false };
          await batches.keep(entry);
          if (action > 1) drafts.delete(batchNo);
          else if (!before) drafts.add(batchNo);
          // Where the app ends on a batch that the user had saved or put aside himself, the old
          // value and place stay, but the new photo is already in the table and remains with it.
          if (action > 1) await batches.save(entry, {}, PASS);
          // The app ends: what was never saved is put aside.
          else if (before && !drafts.has(batchNo)) Object.assign(saved, before, { photos: saved.photos });
          else saved.isStashed = true;
          model.set(batchNo, saved);
        }
      } else {
        const isStashed = action === 7;
        const waiting = await get((isStashed ? local.stashBatchs : local.batchs).findAll());
        // Nothing was done in this step, so there is nothing new to compare.
        if (!waiting.length) continue;
        const chosen = waiting[random(waiting.length)];
        const item = { id: chosen.id, records: [], target: '', lib: '', num: 0 };
        drafts.delete(chosen.batchNo!);
        await (action === 5 ? records.stash(item) : records.delete(item, isStashed));
        if (action === 5) model.get(chosen.batchNo!)!.isStashed = true;
        else model.delete(chosen.batchNo!);
      }

      // Built from the tables in the shape of the model, so that one comparison covers values,
      // photos and whether a batch is put aside.
      const held = new Map();
      for (const isStashed of [false, true]) {
        const rows = await get((isStashed ? local.stashBatchs : local.batchs).findAll());
        const matters = await get((isStashed ? local.stashMatters : local.matters).findAll());
        // Each batch row needs exactly one check and each check its batch, in the working tables
        // as in the stash.
        expect(matters.map(({ batchId }) => batchId).sort()).toEqual(rows.map(({ id }) => id).sort());
        for (const { id, batchNo } of rows) {
          const photos = (await get(local.files.findAll(({ group }) => group.includes(id)))).map(({ name }) => name);
          held.set(batchNo, { value: typed(matters.find(({ batchId }) => batchId === id)), photos, isStashed });
        }
      }
      expect(held).toEqual(model);
      // The comparison above sees only photos of existing batches. The total also finds those that
      // were left behind by a batch that is gone.
      expect(await get(local.files.findAll())).toHaveLength([...model.values()].flatMap(({ photos }) => photos).length);
      const cores = await get(local.coreBatch.findAll(null, true, building));
      for (const core of cores) {
        const original = served[core.batchNo - 1];
        // A batch that is not being worked on must read as the server sent it, without marks. One
        // that is counts a single check more, however often it was saved: batch 1 stands at 2
        // after one save or five, with the served row as `bak`.
        if (model.get(core.batchNo)?.isStashed !== false) expect(core).toEqual(original);
        else expect([core.mainTimes, core.bak]).toEqual([(original?.mainTimes ?? 0) + 1, original]);
      }
      // Batches made on the phone have a package row only while they are saved and not put aside.
      const working = [...model].filter(([batchNo, { isStashed }]) => !isStashed && batchNo > served.length);
      expect(cores).toHaveLength(served.length + working.length);
    }
  },
  30_000,
);

it.each([
  // panel, role, the field that counts, the role in the photo group
  ['new', 5, 'branchTimes', 5],
  ['new', 16, 'projectTimes', 8],
  ['classic', 64, 'partyATimes', 8],
  ['unit', 128, 'thirdTimes', 64],
  ['unit', 4, 'thirdTimes', 4],
  ['supply', 16, 'partyATimes', 8],
  ['epc', 4, 'thirdTimes', 4],
] as const)(
  '%s panel, role %d: a second check is counted in %s and has its own id',
  async (panel, role, field, digit) => {
    const { local, batches, building, type } = await floor(panel, role, {});
    const check = async () => {
      const entry = await batches.open((await batches.list()).batchs[0]);
      type(entry, '1');
      await batches.save(entry, {}, PASS);
      return entry;
    };
    const first = await check();
    // Until an upload the second save goes on with the same check and does not raise the count.
    expect((await check()).matter.id).toBe(first.matter.id);
    expect(first.groupId).toBe(`biz16384-att-${first.batch.id}-${digit}-${first.matter.id}`);

    // An upload leaves the batch without its marks.
    await get(local.coreBatch.local.edit((rows) => rows.map(({ s, bak, ...row }) => row), building));
    // Without marks and stored check the batch reads as untouched with a count of 1. The next
    // check is therefore number 2, which gives it another id and raises the field to 2.
    await get(local.matters.removeAll());
    expect((await check()).matter.id).not.toBe(first.matter.id);
    expect((await batches.list()).batchs[0][field]).toBe(2);
  },
);

it.each([
  [4, 'thirdTimes'],
  [16, 'projectTimes'],
  [64, 'partyATimes'],
  [64, 'thirdTimes'],
  [128, 'partyATimes'],
] as const)('role %d does not replace a check that the server has counted in %s', async (role, field) => {
  // These panels may write a role's result elsewhere than the server counts it: role 64 writes to
  // `third` but is counted under `partyA`. Opening adds both up, so a 1 in either makes the next
  // check number 2.
  for (const panel of ['unit', 'supply'] as const) {
    const { batches, served } = await floor(panel, role, { [field]: 1 });
    expect((await batches.open(served[0])).matter.batchTimes).toBe(2);
  }
});

it.each(['unit', 'supply', 'epc'] as const)(
  'what was put aside goes on from there in the %s panel, which has no stash',
  async (panel) => {
    const { local, batches, type } = await floor(panel, 2);
    const first = await batches.open();
    type(first, '1');
    await batches.save(first, {}, PASS);
    // These panels list the stash among the other batches, so the batch is still the first of
    // `batchs` below.
    await new OfflineRecords(local).stash({ id: first.batch.id } as RecordedItem);
    const { batchs } = await batches.list();
    const again = await batches.open(batchs[0]);
    expect([batchs.length, again.batch.id, typed(again.matter)]).toEqual([1, first.batch.id, '1']);
    await batches.save(again, {}, PASS);
    // Saving moves the check back under its old id; a second one or a leftover in the stash would
    // fail here.
    expect([await get(local.matters.findAll()), await get(local.stashMatters.findAll())]).toMatchObject([
      [{ id: first.matter.id }],
      [],
    ]);
  },
);

it('a review sends the batch back with the name, range and parts that it had', async () => {
  const regions = [{ batchId: 'b', regionId: 'A', finishRate: 0 }];
  // Regions that came with the batch are kept on opening. Were they empty, the batch would be
  // given the floor and both its rooms.
  const { local, batches, served, type } = await floor('new', 1, { id: 'b', name: '1,3-A', opinion: 10, regions });
  const entry = await batches.open(served[0]);
  type(entry, '1');
  await batches.save(entry, {}, PASS);
  expect(await get(local.batchs.findAll())).toMatchObject([
    { id: 'b', name: '1,3-A', opinion: 10, batchRegionShipsDto: regions },
  ]);
});

it('a save that breaks off keeps what was typed, and giving up then leaves nothing', async () => {
  const { local, batches, type } = await floor('new', 2);
  const entry = await batches.open();
  expect(await batches.save(entry, {}, PASS)).toBe(false);
  type(entry, '7');
  // This edit comes third in a save, after the rows of batch and check were written. Both tables
  // already hold the check when it fails, and discarding has to take it out again.
  vi.spyOn(local.coreBatch.local, 'edit').mockReturnValueOnce(throwError(() => new Error('full')));
  await expect(batches.save(entry, {}, PASS)).rejects.toThrow('full');
  expect(typed(entry.matter)).toBe('7');
  await batches.discard(entry);
  expect([await get(local.batchs.findAll()), await get(local.matters.findAll())]).toEqual([[], []]);
});

it.each([
  ['new', 'saved'],
  ['new', 'stashed'],
  ['unit', 'stashed'],
] as const)(
  'only what was changed is lost when a batch in the %s panel is given up that was %s',
  async (panel, how) => {
    const { local, batches, type, photograph } = await floor(panel, 2);
    const first = await batches.open();
    type(first, '1');
    await batches.save(first, {}, PASS);
    if (how === 'stashed') await new OfflineRecords(local).stash({ id: first.batch.id } as RecordedItem);
    // As a tap on a row does.
    const addPoint = ({ targetValues: [value] }: BatchEntry) => local.newTargetValuePoint(value, '', '');
    // Each round opens the saved batch afresh, makes one change and gives it up. A point without
    // value or place says nothing and is no loss, while a value or a photo is.
    for (const [change, isLost] of [
      [undefined, false],
      [addPoint, false],
      [(entry: BatchEntry) => type(entry, '2'), true],
      [photograph, true],
    ] as const) {
      const entry = await batches.open(Object.values(await batches.list()).flat()[0]);
      entry.choices = () => ({ answering: {} });
      // Notes the state to compare with. Without this look `isChanged` would answer true even for
      // an untouched entry.
      await batches.keep(entry);
      await change?.(entry, 'photo');
      expect(await batches.isChanged(entry)).toBe(isLost);
      await batches.discard(entry);
    }
  },
);

describe('a batch behind whose camera the app has ended', () => {
  const choices = () => ({ answering: { liabilityId: '7' }, ticked: ['T', 'T2'] });
  // Keeps the forms that are open and reads them in as at the next start. The entry itself is
  // neither saved nor discarded, so a test goes on by opening the batch again.
  const restart = async () => {
    await keepForms(true);
    await readKeptForms();
  };
  const photos = async ({ local }: Awaited<ReturnType<typeof floor>>) => (await get(local.files.findAll())).length;

  it.each(['unit', 'supply', 'epc'] as const)(
    'comes back as a new one in the %s panel, until it is given up',
    async (panel) => {
      const place = await floor(panel, 2);
      const { batches, type, photograph } = place;
      const entry = await batches.open();
      entry.choices = choices;
      type(entry, '7');
      await photograph(entry, 'photo');
      await restart();

      // The form of a new batch is named by place, library and role, so opening another new one
      // here finds what was kept.
      const again = await batches.open();
      expect([typed(again.matter), again.answering, again.savedTargets]).toEqual([
        '7',
        { liabilityId: '7' },
        ['T', 'T2'],
      ]);
      // The photo still belongs to the batch only if the group has not changed.
      expect([again.groupId, await photos(place)]).toEqual([entry.groupId, 1]);
      await batches.discard(again);
      expect([(await batches.open()).restored, await photos(place)]).toEqual([undefined, 0]);
    },
  );

  it.each([
    ['new', 'saved'],
    ['unit', 'saved'],
    ['new', 'stashed'],
  ] as const)('keeps the changes in the %s panel apart from what was %s', async (panel, how) => {
    const place = await floor(panel, 2);
    const { local, batches, type, photograph } = place;
    const open = async () => batches.open(Object.values(await batches.list()).flat()[0]);
    const first = await batches.open();
    type(first, '1');
    await photograph(first, 'photo');
    await batches.save(first, {}, PASS);
    if (how === 'stashed') await new OfflineRecords(local).stash({ id: first.batch.id } as RecordedItem);
    const changed = await open();
    changed.choices = choices;
    type(changed, '2');
    // Deletes a saved photo while the batch is open, to show that giving up brings back photos as
    // well as values.
    await get(local.files.delete('photo'));
    await restart();

    const again = await open();
    // The count was raised by the first save, so going on with that check must not raise it again.
    expect([typed(again.matter), again.matter.id, again.addTimes]).toEqual(['2', first.matter.id, false]);
    await batches.discard(again);
    expect([typed((await open()).matter), await photos(place)]).toEqual(['1', 1]);
  });

  it('is put aside with the targets that were ticked but not measured', async () => {
    const { batches } = await floor('new', 2);
    const entry = await batches.open();
    entry.choices = choices;
    await restart();
    const [stashed] = (await batches.list()).batchsStash;
    // The library has no target T2, so its id can come only from the ticks that were kept, not
    // from measured values.
    expect((await batches.open(stashed)).savedTargets).toEqual(['T', 'T2']);
  });

  it('goes with its photos and marks when it was put aside by that alone and is given up', async () => {
    const place = await floor('new', 2);
    const { local, batches, type, photograph } = place;
    const entry = await batches.open();
    entry.choices = choices;
    type(entry, '7');
    // Ties the typed point to the mark stored next, which has to go together with the batch.
    entry.targetValues[0].values[0].geomeryPointId = 'mark';
    await get(local.localGeo.addOrUpdate({ id: 'mark', uniqueId: 'plan', group: 'g', geometry: '1,1' }));
    await photograph(entry, 'photo');
    await restart();
    // Nobody but the end of the app put this batch aside, so giving up deletes it from the stash
    // instead of leaving it there.
    await batches.discard(await batches.open((await batches.list()).batchsStash[0]));
    expect([(await batches.list()).batchsStash, await get(local.localGeo.findAll()), await photos(place)]).toEqual([
      [],
      [],
      0,
    ]);
  });

  it('leaves no photo to the next one when it was lost', async () => {
    const place = await floor('epc', 2);
    const { batches, photograph } = place;
    await photograph(await batches.open(), 'photo');
    // No choices were set, so no draft is left. The new batch takes the same number and with it
    // the same photo groups, which are emptied on opening.
    await batches.open();
    expect(await photos(place)).toBe(0);
  });

  it.each(['unit', 'supply', 'epc'] as const)(
    'leaves the next one its own place in the %s panel when it was saved',
    async (panel) => {
      const { batches, type, photograph } = await floor(panel, 2);
      const entry = await batches.open();
      entry.choices = choices;
      type(entry, '7');
      await photograph(entry, 'photo');
      await keepForms(true);
      const forms = new LocalTable<KeptForm>('kept_forms');
      // Taken before the save ends the form, so that it can be put back afterwards as if the app
      // had stopped in between.
      const [form] = await get(forms.findAll(({ of }) => of === entry.matter.id));
      await batches.save(entry, {}, PASS);
      // The form has not lived to its end.
      await get(forms.addOrUpdate({ ...form, ownsPhotos: false }));
      await readKeptForms();
      const next = await batches.open();
      // The kept form names a check that is already in the table, so it is not restored and the
      // new batch gets an id of its own. Otherwise its save would replace the first one.
      expect([next.batch.id === entry.batch.id, next.restored]).toEqual([false, undefined]);
    },
  );
});
