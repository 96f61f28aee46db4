/*
 * Checks that putting aside, deleting and dropping records leaves the local tables consistent,
 * also when a step fails midway. Each test builds a real LocalMeasure on an empty Api object,
 * fills its tables directly, acts through OfflineRecords and then reads the tables back. Storage
 * is cleared before each test, and each module gets its own stage id. Failures are made by mocking
 * a single table method, so the steps before it really run.
 */
import { firstValueFrom, throwError } from 'rxjs';
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { AppConfig } from '@app/core/app-config';
import type { LocalTable } from '@app/core/local/local-table';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Receipts } from '@app/core/local/transfer/receipts';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { OfflineRecords } from './offline-records';

const library = { id: 'L', name: '钢筋安装' };
/**
 * Is not reset between tests, so no two modules share a stage id: the first call ends in 00001,
 * the second in 00002.
 */
let count = 0;

function open(type: number) {
  const stage = `STUVK0100100001${String(++count).padStart(5, '0')}`;
  const module = new LocalMeasure({} as Api, 'STUVK', stage, type, `biz${type}`, type, 1);
  return {
    module,
    records: new OfflineRecords(module),
    building: { id: `${stage}00001`, name: '1#楼', regionType: 4 },
  };
}

/**
 * Appends the change mark to the id: a core row with s 'local' reads as its id followed by
 * "local", one without a mark as the bare id. Comparing with the bare id thus also proves that the
 * mark is gone.
 */
const ids = async (table: LocalTable<any>, part?: string) =>
  (await firstValueFrom(table.findAll(null, false, part))).map(({ id, s = '' }) => id + s);

beforeEach(() => {
  localStorage.clear();
  new VelmorEvent();
  Velmor.config = new AppConfig();
});

describe('a recorded batch', () => {
  // Stores one batch with one check and its core row, then takes the item from the list, as the
  // page would. The check gets no measured values, which the test of dropEmpty relies on.
  async function record(isOnServer: boolean) {
    const { building, ...opened } = open(BatchType.ProcedureAcceptance);
    const { module, records } = opened;
    const batch = module.newBatch(building, library, null, 2, null, 1);
    const core = { id: batch.id, regionId: building.id, libraryId: 'L', batchNo: 1 };
    await firstValueFrom(module.batchs.addOrUpdate(batch));
    await firstValueFrom(module.matters.addOrUpdate(module.newMatter(batch.id, building, library)));
    // A batch known to the server carries its former state in bak, to which it can return; one
    // made here has nothing to return to.
    const changes = isOnServer ? { s: 'changed', bak: core } : { s: 'local' };
    await firstValueFrom(module.coreBatch.addOrUpdate({ ...core, ...changes }, building.id));
    const [{ targets }] = (await records.list()).data;
    return { ...opened, item: targets[0], id: batch.id, core: () => ids(module.coreBatch, building.id) };
  }

  it.each([
    ['put aside, made here', 'stash', false],
    ['put aside, known to the server', 'stash', true],
    ['deleted, made here', 'delete', false],
    ['deleted, known to the server', 'delete', true],
  ] as const)('%s, leaves the package as the server knows it', async (_, action, isOnServer) => {
    const { module, records, item, id, core } = await record(isOnServer);
    await records[action](item);
    // The known batch must be back without its "changed" mark, while the one made here must vanish
    // from the package.
    expect(await core()).toEqual(isOnServer ? [id] : []);
    expect([await ids(module.batchs), await ids(module.matters)]).toEqual([[], []]);
    expect(await ids(module.stashBatchs)).toEqual(action === 'stash' ? [id] : []);

    // In the two delete cases nothing was put aside, so this step is skipped; the three tables
    // must be empty in all four cases.
    const { dataStash } = await records.list();
    if (dataStash.length) await records.delete(dataStash[0].targets[0], true);
    const stash = [module.stashBatchs, module.stashMatters, module.coreBatchStash];
    expect(await Promise.all(stash.map((table) => ids(table)))).toEqual([[], [], []]);
  });

  // Stashing writes the copies before it removes the originals, so a failure at the first removal
  // leaves the batch in both places. Deleting one copy must then spare the photo, which the other
  // still needs.
  it('keeps its photos until both of its copies are deleted when its move was cut off', async () => {
    const { module, records, item, id } = await record(false);
    const photo = { id: 'photo', uniqueId: 'photo', group: `biz16384-att-${id}-2-m`, name: '墙面.jpg' };
    await firstValueFrom(module.files.addOrUpdate(photo));
    // Fails only once, so that the deletions below run the real removeAll.
    vi.spyOn(module.matters, 'removeAll').mockReturnValueOnce(throwError(() => new Error('killed')));
    await expect(records.stash(item)).rejects.toThrow('killed');
    await records.delete(item);
    expect([await ids(module.stashBatchs), await ids(module.files)]).toEqual([[id], ['photo']]);
    await records.delete(item, true);
    expect([await ids(module.stashBatchs), await ids(module.files)]).toEqual([[], []]);
  });

  // hasOfflineAndStash must turn false although a photo was stored for the batch: a leftover would
  // still count as something to send.
  it('is dropped without points as if it were deleted', async () => {
    const { module, records, id, core } = await record(false);
    await firstValueFrom(module.files.addOrUpdate({ id: 'p', uniqueId: 'p', group: `biz16384-att-${id}-2`, name: '' }));
    await records.dropEmpty();
    expect([await core(), await firstValueFrom(module.hasOfflineAndStash())]).toEqual([[], false]);
  });

  // An announced id of either the batch or one of its checks is enough to refuse. The refusal
  // comes before the first write, so the batch stays where it was and no copy appears.
  it.each(['batchs', 'matters'] as const)('is not put aside once the server may have its %s', async (kind) => {
    const { module, records, item, id } = await record(false);
    const table = module[kind] as LocalTable<any>;
    await firstValueFrom(new Receipts(table).announce(await firstValueFrom(table.findAll())));
    await expect(records.stash(item)).rejects.toMatchObject({ msg: expect.stringContaining('不能暂存') });
    expect([await ids(module.batchs), await ids(module.stashBatchs)]).toEqual([[id], []]);
  });

  // The mocked write is the last one before the removals begin, so the batch, its check and its
  // marked core row must all still be there.
  it('stays when it cannot be put aside', async () => {
    const { module, records, item, id, core } = await record(false);
    vi.spyOn(module.stashBatchs, 'addOrUpdate').mockReturnValue(throwError(() => new Error('disk full')));
    await expect(records.stash(item)).rejects.toThrow('disk full');
    expect([await ids(module.batchs), await core()]).toEqual([[id], [`${id}local`]]);
    expect(await ids(module.matters)).toHaveLength(1);
  });
});

// Deleting T1 leaves T2 in the same check, so the batch stays and no refresh is sent. Deleting T2
// empties the library, then the check, then the batch, and sends exactly one.
it('deletes one measured target after the other, and the batch with the last', async () => {
  const { module, records, building } = open(BatchType.Measurement);
  const refreshed = vi.fn();
  Velmor.events.on('offline:refresh', refreshed, {});
  const batch = module.newBatch(building, library);
  const matter = module.newMatter(batch.id, building, library);
  const value = module.newLibraryValue(matter, building, 'L');
  for (const id of ['T1', 'T2']) {
    // Both targets point to the same mark on the drawing but have photos of their own, so deleting
    // T1 may take its photo but not the mark.
    module.newTargetValuePoint(module.newTargetValue(value, building, id), 'shared', `photos-${id}`);
    await firstValueFrom(module.files.addOrUpdate({ id, uniqueId: id, group: `photos-${id}`, name: '' }));
  }
  await firstValueFrom(module.localGeo.addOrUpdate({ id: 'shared', uniqueId: 'floor', group: 'g', geometry: '1,1' }));
  // Saved only now, after the values were built into the check in memory.
  await firstValueFrom(module.batchs.addOrUpdate(batch));
  await firstValueFrom(module.matters.addOrUpdate(matter));

  const left = async () => (await records.list()).data.flatMap(({ targets }) => targets.map(({ id }) => id));
  await records.delete({ id: 'T1', regionId: building.id, records: [] });
  expect([await left(), refreshed.mock.calls.length]).toEqual([['T2'], 0]);
  expect([await ids(module.files), await ids(module.localGeo)]).toEqual([['T2'], ['shared']]);
  await records.delete({ id: 'T2', regionId: building.id, records: [] });
  expect([await left(), await ids(module.batchs), refreshed.mock.calls.length]).toEqual([[], [], 1]);
  expect(await firstValueFrom(module.hasOffline())).toBe(false);
});
