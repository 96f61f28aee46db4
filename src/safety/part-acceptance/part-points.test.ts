/*
 * Drives `PartPoints` on a `LocalSecurityAcceptance` whose api is a stub, then looks at what came
 * of it. `building` sets up a fresh building with three floors and one library, `write` stores a
 * point, and `told` flattens the stored records into short strings. The first group checks single
 * points through writing, moving, failing and removing; the last two specs check the states that
 * `readParts` derives for the floors.
 */
import { firstValueFrom as get, of, throwError } from 'rxjs';
import type { Api } from '@app/api/api';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { readParts } from './accepted-parts';
import { LocalSecurityAcceptance } from './local-security-acceptance';
import { PartPoints } from './part-points';
import { FIT_ITEM, type ProblemItem } from './point-entry.model';

const [edges, fire] = ['临边', '消防'].map((name) => ({ id: `C-${name}`, name }));
/**
 * Both belong to library `L`, which `building` files under `edges`, so one point can hold the two
 * together.
 */
const [rail, board] = ['rail', 'board'].map((id) => ({ id, name: id, libraryId: 'L' }));
/**
 * Counts up so that each building has ids of its own and does not meet the records of an earlier
 * spec: the first ends in 00001, its second floor in 0000100002.
 */
let buildings = 0;

beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
});

async function building(api = {}) {
  const id = `STUVK010010000100001${String(++buildings).padStart(5, '0')}`;
  const floors = [1, 2, 3].map((level) => ({ id: `${id}0000${level}`, name: `${level}层` }) as Region);
  const local = new LocalSecurityAcceptance(api as Api, 'STUVK', id);
  await get(local.regions.set(floors));
  await get(local.libraries.set([{ id: 'L', categoryId: edges.id } as LibraryRecord]));
  return { local, floors, points: new PartPoints(local, floors[0], edges, 2) };
}

/**
 * The unit's id doubles as its name, so `told` can show by one letter whose record it is.
 */
const write = (points: PartPoints, id: string, problems: ProblemItem[], unit = 'A') =>
  points.reSet(
    { id, latlng: [-1, 2], drawingId: 'D' },
    { problems, timeLimit: '3', partner: { id: unit, name: unit } },
  );

/**
 * A record reads as point, item, result and unit: `p1,rail,4,A` for a problem, `p1,0,1,A` for a
 * point that passes.
 */
const told = async (points: PartPoints) =>
  [...(await points.read()).values()]
    .flat()
    .map((one) => [one.geomeryPointId, one.targetId, one.result, one.accountabilityUnitId].join());

describe('the points of a part', () => {
  it('are all kept when they are written at once, each with its own unit', async () => {
    const { points } = await building();
    // Nothing is awaited in between, so the three changes overlap unless `PartPoints` queues them.
    // Without its turns each could start from the same stored matter and the last one would
    // overwrite the others; the move would also find no records of p1 yet.
    await Promise.all([
      write(points, 'p1', [rail, board]),
      write(points, 'p2', [rail], 'B'),
      points.move('p1', [-5, 6]),
    ]);
    expect(await told(points)).toEqual(['p1,rail,4,A', 'p1,board,4,A', 'p2,rail,4,B']);
    expect((await points.read()).get('p1')).toMatchObject(Array(2).fill({ lat: '-5', lng: '6' }));
  });

  it('lose their old records by an edit, and the last one takes batch, check and photos along', async () => {
    const { local, points } = await building();
    // Gives p1 a photo, so that the last check also covers `dropPhotos`.
    await get(local.files.addOrUpdate({ id: 'f', uniqueId: 'f', name: 'f', group: points.groupOf('p1') }));
    await write(points, 'p1', [rail, board]);
    await write(points, 'p1', [FIT_ITEM]);
    expect(await told(points)).toEqual(['p1,0,1,A']);
    await points.remove('p1');
    expect(await get(local.hasOfflineAndStash())).toBe(false);
  });

  it('stay as they were when a write fails, which holds up no later one', async () => {
    const { local, points } = await building();
    await write(points, 'p1', [rail]);
    // Fails one store only. By then the edit has been made on the matter that was read, so the
    // final check proves that it did not reach the table.
    vi.spyOn(local.matters, 'addOrUpdate').mockReturnValueOnce(throwError(() => 'full'));
    await expect(write(points, 'p1', [board])).rejects.toBe('full');
    await write(points, 'p2', [rail]);
    expect(await told(points)).toEqual(['p1,rail,4,A', 'p2,rail,4,A']);
  });
});

it('a part is accepted only for the sub-item under which the phone or the server has it', async () => {
  const { local, floors, points } = await building();
  await write(points, 'p1', [rail]);
  await write(new PartPoints(local, floors[1], fire, 2), 'p2', [FIT_ITEM]);
  await get(local.safe.set([{ regionid: floors[2].id, categoryId: fire.id }]));
  const states = async (item: typeof edges) => (await readParts(local, item)).map(({ status }) => status);
  // One row per sub-item, one column per floor. Floor 1 has a point for `edges`, floor 2 one for
  // `fire`, and floor 3 counts for `fire` through the `safe` table alone.
  expect([await states(edges), await states(fire)]).toEqual([
    [2, 0, 0],
    [0, 2, 2],
  ]);
});

it('a part stays accepted when everything of an upload arrives but the answer of what the server knows', async () => {
  const taken = () => of(true);
  const { local, points } = await building({
    batchs: { batchBatchs: taken, batchMatterBatchs: taken, targetValues: () => of([]) },
    drawings: { batchs: taken },
    reports: { safetyAcceptance: () => throwError(() => ({ status: 0 })) },
  });
  await write(points, 'p1', [rail]);
  await new Promise((done, fail) => local.upload(() => undefined, done, fail));
  await local.clearBatchs('sent');
  // Nothing is left to upload, yet floor 1 must still read as 2, although `safetyAcceptance`
  // failed and could not confirm it.
  expect(await get(local.hasOfflineAndStash())).toBe(false);
  expect((await readParts(local, edges)).map(({ status }) => status)).toEqual([2, 0, 0]);
});
