/*
 * Runs the hazard store on a simulated IndexedDB, which this first import installs. The shared
 * `api` is an empty object, so these tests work on rows they put into the tables themselves. Each
 * test begins with cleared tables and a new store for one stage. They follow chips to devices,
 * patrol kinds to their sent form, and a check from its first saving through reopening to its
 * deletion.
 */
import 'fake-indexeddb/auto';
import { firstValueFrom as read, of } from 'rxjs';
import type { Api } from '@app/api/api';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { LocalActionRecord } from '@app/api/v2/checks/problem.model';
import type { SafetyDevice } from '@app/api/v2/safety/safety-patrol.model';
import { AppConfig } from '@app/core/app-config';
import { Tables } from '@app/core/local/storage/tables';
import { LocalProblemPackages } from '@app/core/problems/local-problem-packages';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { HazardCheck, tickedFindings } from '../entry/hazard-check';
import { targetsOf } from '../entry/target-groups';
import type { HazardMatter } from './hazard.model';
import { asSent, LocalDanger } from './local-danger';

const STAGE = 'MIRNA010010000100001';
const api = {} as Api;
const crane = { id: 'crane', chipId: '1', regionId: `${STAGE}00001`, libraryId: 'L', categoryId: 'C' } as SafetyDevice;
const patrol = { kind: '4', roleType: 2 };
let local: LocalDanger;

beforeEach(async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  // The simulated database outlives a single test, so rows of the one before would otherwise be
  // found by the next.
  await Tables.app.clear();
  local = new LocalDanger(api, 'MIRNA', STAGE);
});

describe('LocalDanger', () => {
  it("answers for a chip with the server's device before a binding", async () => {
    const bound = { ...crane, id: 'lift', chipId: '2' };
    await read(local.LocalSafeDevices.set([crane]));
    // The box has chip 1 like the crane, so the first answer shows that the server's device wins
    // over a binding.
    await read(local.localSafeDevice.set([{ ...crane, id: 'box' }, bound]));
    const found = await Promise.all(['1', '2', '3'].map((chip) => read(local.findDevice(chip))));
    expect(found).toEqual([crane, { r: bound, new: true }, null]);
  });

  it.each([
    [{ tags: '1' }, { tags: '4', libraryId: 'qz' }],
    [
      { tags: 2, libraryId: 'L' },
      { tags: '8', libraryId: 'L' },
    ],
    [{ tags: '4' }, { tags: '4' }],
  ])('sends %j as %j', (matter, sent) => expect(asSent(matter as HazardMatter)).toEqual(sent));

  it.each([true, false])(
    "leaves a stage's answers when it is deleted, if they have a package: %s",
    async (isListed) => {
      // Cutting the 20 characters of the stage's id to 15 gives the project's id. Ownership is
      // decided by the child's id, not by this one.
      const project = { id: STAGE.slice(0, 15), name: '', children: [{ id: STAGE, name: '' }] };
      if (isListed) await read(new LocalProblemPackages(api, 'MIRNA').set([project]));
      const { localRecord } = local.localquestionoff;
      await read(localRecord.set([{ id: 'problem', records: [] } as unknown as LocalActionRecord]));
      await local.clear();
      expect(await read(localRecord.findAll())).toHaveLength(isListed ? 1 : 0);
    },
  );
});

it("takes back what its upload has sent of the stage's problems, and has nothing left to do", async () => {
  const gone: string[] = [];
  // `push` runs as soon as the method is called, so `gone` lists the ids whose deletion was
  // requested.
  const files = { _delete: (id: string) => of(gone.push(id)) };
  const danger = new LocalDanger({ files } as unknown as Api, 'MIRNA', STAGE);
  await read(danger.localquestionoff.files.retracted.append([{ id: 'photo', uniqueId: 'photo' }]));
  // A photo waiting to be retracted counts as offline work, even with no problem or check
  // recorded.
  expect(await read(danger.hasOffline())).toBe(true);
  await danger.takeBackFiles();
  expect([gone, await read(danger.hasOffline())]).toEqual([['photo'], false]);
});

describe('a check of a hazard source', () => {
  it('opens as it was saved, with its photos on either page, and goes with them', async () => {
    const targets = [
      { id: 'a', name: '限位失灵', checkOkDescription: '装置' },
      { id: 'b', name: '其它' },
      { id: 'c', name: '其它', checkOkDescription: '装置' },
    ];
    await read(local.localDangerTarget.set([{ id: 'L', targets } as LibraryRecord]));
    const first = await HazardCheck.open(local, crane, crane.regionId);
    const rows = await first.targets('L');
    // The rows bring targets with the same `checkOkDescription` together, so `c` follows `a` and
    // `b` comes last: `typed` is `c` and `untyped` is `b`.
    const [, typed, untyped] = rows.flatMap(targetsOf);
    Object.assign(typed, { checked: true, description: '警示灯不亮' });
    untyped.checked = true;
    await first.save({ ...crane, liabilityId: '7', timeLimit: 3 }, tickedFindings(rows), patrol);
    await read(local.files.addOrUpdate({ id: 'photo', uniqueId: 'photo', name: '', group: first.ids.group }));

    // Opened under the stage this time, not under the crane's own region, and the saved check must
    // still be found.
    const again = await HazardCheck.open(local, crane, STAGE);
    // The typed text takes the place of the id `c`, while `b` was ticked without a text and keeps
    // its id.
    expect(again.stored!.map(({ targetId }) => targetId)).toEqual(['警示灯不亮', 'b']);
    expect(await again.targets('L')).toEqual(rows);
    expect(again).toMatchObject({ ids: { group: first.ids.group }, answers: { liabilityId: '7', timeLimit: 3 } });

    // Saving without findings keeps the matter but empties its `libraries`, so the two earlier
    // findings are gone.
    await again.save(crane, [], patrol);
    expect(await read(local.localSecurityMatters.findAll())).toMatchObject([{ flags: 2, libraries: [] }]);
    await local.deleteCheck({ id: again.ids.matterId, batchId: again.ids.batchId });
    // False only if the matter, its batch and the photo have all left the phone.
    expect(await read(local.hasOfflineAndStash())).toBe(false);
  });
});
