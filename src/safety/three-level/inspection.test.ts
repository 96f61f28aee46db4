/*
 * Runs Inspection against the real local stores with an empty object for the API, and checks what
 * is on the phone afterwards. Most tests set up a site, change an inspection and then open it
 * again: a second open() reads the stores afresh, so it tells what was written from what is only
 * in memory. The clock stands at a fixed morning, because periods, half-days and photo groups
 * follow from the date. The last block tests categoryStatus alone, on plain objects.
 */
import { firstValueFrom as read } from 'rxjs';
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import { AppConfig } from '@app/core/app-config';
import type { InspectionMatter } from '@app/core/inspections/inspection.model';
import { LocalBizType } from '@app/core/inspections/local-biz-type';
import { Receipts } from '@app/core/local/transfer/receipts';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { Inspection } from './inspection';
import { categoryStatus } from './inspection-results';
import { LocalBizTypePackages } from './local-biz-type-packages';

// Constructed for its side effects; the instance itself is not kept.
new VelmorEvent();
Velmor.config = new AppConfig();

/**
 * Only the two fields that the tested code reads; the cast hides that the rest is absent.
 */
const library = (id: string, categoryId = 'C') => ({ id, categoryId }) as LibraryRecord;

/**
 * Each call has a region id of its own, which keeps its batches apart from those of other tests.
 * The team matters to picket checks alone; other types open without it.
 */
async function site(type: number, hasTeam = true) {
  const region = { id: Velmor.uuid(), name: '一期' };
  const local = new LocalBizType({} as Api, 'STUVK', region.id, type);
  if (hasTeam) await read(local.localPicketCheck.set([{ id: 'T', teamName: '一队', picketCheckTeamMemberList: [] }]));
  // The assertion only quiets the type: without a team a picket check still comes back as
  // undefined.
  const open = async () => (await Inspection.open(local, region, { id: '7', name: '陈志强' }, 2))!;
  // Stores a photo and its position as a pair. locationId repeats the photo's id, which is how a
  // change of the half-day finds the positions that belong to its photos.
  const photograph = async ({ data: { bathch, matter } }: Inspection, id: string, group = matter.groupId!) => {
    await read(local.files.addOrUpdate({ id, uniqueId: id, name: id, group }));
    await read(local.localLocationInfo.addOrUpdate({ id, pId: bathch.id, locationId: id } as any));
  };
  return { local, region, open, photograph };
}

// Only Date is faked, so timers that the stores may wait on keep running. Month 2 is March: the
// clock shows Tuesday, 10 March 2026, 9:00.
beforeEach(() => vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 10, 9) }));
afterEach(() => vi.useRealTimers());

describe('an inspection', () => {
  it('leaves nothing behind when it was only looked at, but forgets a text that was taken out', async () => {
    // Unchanged texts are not written, so nothing is stored at first. The empty remark differs
    // from the saved '积水' and therefore must be written as well.
    const { local, open } = await site(BatchType.DailySafetyCheck);
    const inspection = await open();
    await inspection.saveTexts();
    expect(await read(local.hasOfflineAndStash())).toBe(false);
    for (const remark of ['积水', '']) {
      inspection.data.matter.remark = remark;
      await inspection.saveTexts();
      expect((await open()).data.matter.remark).toBe(remark);
    }
  });

  // The last day of each period and the first of the next: the week of the 10th ends on Sunday the
  // 15th, and day 32 of March rolls over to 1 April.
  it.each([
    ['daily', BatchType.DailySafetyCheck, 10, true],
    ['daily', BatchType.DailySafetyCheck, 11, false],
    ['weekly', BatchType.WeeklySafetyCheck, 15, true],
    ['weekly', BatchType.WeeklySafetyCheck, 16, false],
    ['monthly', BatchType.ContractorMonthlyCheck, 31, true],
    ['monthly', BatchType.DeveloperMonthlyCheck, 32, false],
  ])('%s (%i) of the 10th has its places and photos on day %i: %s', async (_, type, day, goesOn) => {
    const { open } = await site(type);
    const first = await open();
    await first.addPlace({ id: 'B', name: '1#楼' });
    // The second call finds the region already listed and adds nothing, so one place is expected
    // below, not two.
    await first.addPlace({ id: 'B', name: '1#楼' });
    vi.setSystemTime(new Date(2026, 2, day, 17));
    const later = await open();
    // A new monthly group would carry the later day and minute, so an equal one can only come from
    // the stored inspection.
    expect(later.data.matter.groupId === first.data.matter.groupId).toBe(goesOn);
    expect(await later.places()).toHaveLength(Number(goesOn));
  });

  it.each([BatchType.DailySafetyCheck, BatchType.ContractorMonthlyCheck])(
    '%i is there with the photo behind whose camera the app has ended',
    async (type) => {
      const { local, open, photograph } = await site(type);
      const first = await open();
      await photograph(first, 'photo');
      // The first inspection was never written, only its photo. An hour later the monthly group
      // would end in 202603101000 instead of 202603100900; adoptPhoto cuts off the last six
      // characters and matches on 202603. The daily group is the same all day.
      vi.setSystemTime(new Date(2026, 2, 10, 10));
      expect((await open()).data.matter.groupId).toBe(first.data.matter.groupId);
      expect(await read(local.matters.findAll())).toHaveLength(1);
    },
  );

  it('keeps every result of quick taps, and none that could not be written', async () => {
    const { local, region, open } = await site(BatchType.DailySafetyCheck);
    const inspection = await open();
    // The taps give A1, B2 and A2 without waiting for each other. Each takes its turn on the
    // result of the one before; the last removes A1 and appends A2, hence the order B2, A2.
    await Promise.all(['A', 'B', 'A'].map((id, tap) => inspection.pass(library(id), region, tap ? 2 : 1)));
    // The matter is written after the batch and before data is changed, so this failure must leave
    // C out of both memory and store.
    vi.spyOn(local.matters, 'addOrUpdate').mockImplementationOnce(() => {
      throw new Error('full');
    });
    await expect(inspection.pass(library('C'), region, 2)).rejects.toThrow('full');
    for (const { data } of [inspection, await open()])
      expect(data.matter.libraries.map((one) => one.libraryId + one.passStatus)).toEqual(['B2', 'A2']);
  });

  it('keeps the problem of an item that the server may have, unless the user insists', async () => {
    const { local, region, open } = await site(BatchType.DailySafetyCheck);
    const inspection = await open();
    const { matter } = inspection.data;
    // Builds A with one problem directly in the matter held in memory; the save below is what
    // stores it.
    const target = local.newTargetValue(local.newLibraryValue(matter, region, 'A', 'C'), region, 'T');
    local.newTargetValuePoint(target, 'mark', 'photos');
    await inspection.save();
    // Announces the stored matters as if an upload had begun, after which their problems may be on
    // the server.
    await read(new Receipts(local.matters).announce(await read(local.matters.findAll())));
    await expect(inspection.pass(library('A'), region, 2)).rejects.toMatchObject({
      msg: expect.stringContaining('不能删除'),
    });
    expect(local.flatMatterChildCollection((await open()).data.matter).values).toHaveLength(1);
    // B has no problems to remove, so it still gets its result.
    await inspection.pass(library('B'), region, 2);
  });
});

describe('a picket check', () => {
  it('needs a team', async () => {
    // newRecords looks for a team first and gives up without one.
    expect(await (await site(BatchType.PicketCheck, false)).open()).toBeUndefined();
  });

  it('sends nothing before it has ended', async () => {
    const { local, region, open, photograph } = await site(BatchType.Patrol);
    const running = await open();
    await running.save();
    await photograph(running, 'own');
    expect([await read(local.hasOffline()), await read(local.batchs.observe!)]).toEqual([false, []]);
    const packages = new LocalBizTypePackages({} as Api, 'STUVK', BatchType.Patrol);
    // Both callbacks settle the promise, so told holds whatever upload reports, success or
    // failure.
    const told = await new Promise((end) => packages.upload(null, region, end, end));
    expect(told).toEqual({ msg: '检查尚未结束' });
    // A checkedDate is what ends a picket check; from here on open() would no longer go on with
    // this one.
    await running.save(() => ({ matter: { checkedDate: '2026-03-10' } }));
    expect([await read(local.hasOffline()), await read(local.batchs.observe!)]).toMatchObject([
      true,
      [{ teamId: 'T' }],
    ]);
  });

  it('takes its own photos and positions to the other half-day, and leaves those of an ended one', async () => {
    const { local, region, open, photograph } = await site(BatchType.PicketCheck);
    const ended = await open();
    await photograph(ended, 'old');
    await ended.save(() => ({ matter: { checkedDate: '2026-03-10' } }));
    // The first check has ended, so this makes a second one in the same half-day, and both share
    // the morning batch.
    const running = await open();
    await running.pass(library('A'), region, 2);
    await photograph(running, 'own');
    await photograph(running, 'item', running.itemGroup('A'));

    await running.setHalfDay('2');
    const [morning, afternoon] = [ended, running].map(({ data }) => data.bathch.id);
    const { matter } = (await open()).data;
    // Searching the whole text also covers the batch ids nested in libraries, targets and values.
    expect(JSON.stringify(matter)).not.toContain(morning);
    // The item photo keeps its group, which names the matter and library but no batch. Its
    // position below moves all the same.
    expect((await read(local.files.findAll())).map(({ group }) => group)).toEqual([
      `biz16${morning}${ended.data.matter.id}`,
      `biz16${afternoon}${matter.id}`,
      running.itemGroup('A'),
    ]);
    expect((await read(local.localLocationInfo.findAll())).map(({ pId }) => pId)).toEqual([
      morning,
      afternoon,
      afternoon,
    ]);
    // The morning batch stays because the ended check still belongs to it.
    expect(await read(local.batchs.findAll())).toMatchObject([{ opinion: '1' }, { opinion: '2' }]);

    // On the way back nothing is left in the afternoon batch, so it is deleted.
    await running.setHalfDay('1');
    expect(await read(local.batchs.findAll())).toMatchObject([{ id: morning }]);
  });
});

describe('the status of a category', () => {
  // D lies below C and counts towards it; X belongs to neither.
  const category = { id: 'C', name: '', children: [{ id: 'D', name: '', children: [] }] } as LibraryCategory;
  const libraries = [library('A'), library('B', 'D'), library('X', 'other')];

  // X's 4 is ignored in the first row, while B's 4 counts through D in the third. With no results,
  // today's upload gives 4; one of another batch is passed over, which leaves 8.
  it.each<[Record<string, number>, string, number]>([
    [{ A: 1, X: 4 }, 'today', 1],
    [{ A: 2, B: 1 }, 'today', 2],
    [{ A: 2, B: 4 }, 'yesterday', 4],
    [{}, 'today', 4],
    [{}, 'yesterday', 8],
  ])('with %j and a problem uploaded %s is %i', (results, batchId, status) => {
    const values = Object.entries(results).map(([libraryId, passStatus]) => ({ libraryId, passStatus }));
    const matter = { batchId: 'today', libraries: values } as InspectionMatter;
    const earlier = [{ id: '', batchId, lib_CategoryId: 'C', passStatus: 4 }];
    expect(categoryStatus(category, libraries, matter, earlier)).toBe(status);
  });
});
