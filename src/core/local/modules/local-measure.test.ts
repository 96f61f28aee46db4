/*
 * Exercises the daily check module on local tables, with an empty object as the api. Each test
 * gets a new module, fills its tables and reads them back. Covered are the clean-up of empty
 * checks, the filtering of libraries, the separation of sites and the icon classes of points.
 */
import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { LocalDailyCheck } from '../../../measure/store/local-daily-check';
import { AppConfig } from '../../app-config';
import { Velmor } from '../../velmor';
import { VelmorEvent } from '../../velmor-event';

const room = { id: 'STUVK010010000100001000010000200003', name: '203' };
let module: LocalDailyCheck;

beforeEach(() => {
  new VelmorEvent();
  // The measure fields read this config while they are initialised, so it must be set before the
  // module is built.
  Velmor.config = new AppConfig();
  module = new LocalDailyCheck({} as Api, 'STUVK', 'STUVK010010000100001');
});

it('drops the checks in which nothing was recorded, with their batches', async () => {
  for (const number of [1, 2, 3]) {
    const batch = module.newBatch(room, { id: 'L' }, null, 2, null, number);
    const matter = module.newMatter(batch.id, room, { id: 'L' }, null, 2, null, number);
    const [measured, empty] = ['T1', 'T2'].map((id) =>
      module.newTargetValue(module.newLibraryValue(matter, room, 'L'), room, id),
    );
    // Batches 1 and 2 get a point on T1; batch 3 gets targets without points.
    if (number < 3) module.newTargetValuePoint(measured, 'g', '');
    expect(empty.values).toEqual([]);
    await firstValueFrom(module.batchs.addOrUpdate(batch));
    // Batch 1 is stored without its check, so it must go although a point was made.
    if (number > 1) await firstValueFrom(module.matters.addOrUpdate(matter));
  }
  // The point of batch 2 has no value yet, so it counts only when the test accepts its result of
  // 1.
  expect(await firstValueFrom(module.hasValidMatters())).toBe(false);
  expect(await firstValueFrom(module.hasValidMatters(({ result }) => result === 1))).toBe(true);

  const [batches, matters] = await firstValueFrom(module.fixLocalBatchAndMatter());
  expect([batches.map(({ batchNo }) => batchNo), matters.length]).toEqual([[2], 1]);
  // T2 has no points, so it is dropped from the check that stays.
  expect(matters[0].libraries[0].targets.map(({ targetId }) => targetId)).toEqual(['T1']);
});

it('offers for the daily check only the libraries that have targets for it', async () => {
  const library = (id: string, ...tags: string[]) =>
    ({ id, targets: tags.map((tag) => ({ tags: tag })) }) as LibraryRecord;
  await firstValueFrom(
    module.libraries.set([library('a', '评估专用'), library('b', '', '评估专用,日常检查'), library('c')]),
  );
  // In 'b' one target carries 日常检查 among its comma-separated tags, which is enough; 'c' has no
  // targets.
  expect((await firstValueFrom(module.libraries.findAll())).map(({ id }) => id)).toEqual(['b']);
  expect(await firstValueFrom(module.libraries.find(({ id }) => id === 'a'))).toBe(undefined);
});

it('checks on each site by its own libraries', async () => {
  // Both libraries have the id '1', so a shared table would mix them up.
  const other = new LocalDailyCheck({} as Api, 'MIRNA', 'MIRNA010010000100001');
  const library = (name: string) => ({ id: '1', name, targets: [{ tags: '日常检查' }] }) as LibraryRecord;
  await firstValueFrom(module.libraries.set([library('抹灰')]));
  await firstValueFrom(other.libraries.set([library('砌筑')]));
  expect(await firstValueFrom(module.libraries.findAll())).toEqual([library('抹灰')]);
});

it.each([
  [[1, 4], 2, undefined, 'qv-hexagon red'],
  [[1, 2], 64, undefined, 'qv-triangle yellow'],
  [[1], 128, 'qv-crane', 'qv-crane green'],
  [[], 4, undefined, 'qv-circle'],
])('marks a point with results %j of role %i', (results, role, icon, classes) => {
  const values = [
    ...results.map((result) => ({ result, geomeryPointId: 'g' })),
    { result: 4, geomeryPointId: 'other' },
  ];
  // Joins the keys whatever their values, so a class set to false would also fail here.
  expect(Object.keys(module.pointIcon([{ values }] as any, [{ icon }], 'g', role)).join(' ')).toBe(classes);
});
