/*
 * Tests the life of an acceptance against the real local tables, with an empty object as the
 * server api, and tests how the people who answer for a machine are chosen. `begin` gives each
 * test an open acceptance with one value and one photo, and from there the tests save, reopen,
 * discard or delete. `counts` sums up what is left as the number of batches, matters, core batches
 * and files, in that order.
 */
import { firstValueFrom as get } from 'rxjs';
import type { Api } from '@app/api/api';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { PartnerUnit } from '@app/api/v2/organisation/partner.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { OfflineRecords } from '@app/widgets/offline/records/offline-records';
import { checkInput, newCheckInput } from './check-input';
import { EquipmentAcceptance } from './equipment-acceptance';
import { EquipmentPeople } from './equipment-people';
import { LocalBiz524288 } from './store/local-biz524288';

const library = {
  id: 'L',
  name: '塔式起重机',
  targets: [{ id: 'T1' }, { id: 'T2' }],
  customizeJSON: '[{"name":"高度","type":1}]',
} as LibraryRecord;
const PASS = { result: true, ybp: 1 };
/**
 * Counted up by each `begin`, so no test finds the records that another has left under its stage.
 */
let stages = 0;

beforeEach(() => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
});

/** A new acceptance with one value and a photo, on a part of its stage. */
async function begin(roleType = 2) {
  // The lengths matter: the first stage id is 15 characters plus `00001`, which makes 20, and the
  // part below it adds five more to make 25.
  const stage = { id: `STUVK0100100001${String(++stages).padStart(5, '0')}` };
  const part = { id: `${stage.id}00001`, name: '1#楼' } as Region;
  const local = new LocalBiz524288({} as Api, 'STUVK', stage.id);
  const data = newCheckInput(local, stage, library, roleType);
  const acceptance = new EquipmentAcceptance(local, data, roleType);
  const entry = await acceptance.open();
  local.newTargetValuePoint(entry.targetValues[0], '', '').values = ['3', ''];
  await get(local.files.writeFile('photo', 'photo'));
  await get(local.files.addOrUpdate({ id: 'photo', uniqueId: 'photo', name: 'photo', group: entry.groupId }));
  data.event.region = part;

  // Reads the batch and the matter back from the tables and builds a second acceptance from them,
  // so nothing survives but what was really stored.
  const reopen = async () => {
    const [batch, matter] = [(await get(local.batchs.findAll()))[0], (await get(local.matters.findAll()))[0]];
    const again = new EquipmentAcceptance(local, checkInput(local, part, library, { batch, matter }), roleType);
    return { again, opened: await again.open() };
  };
  const counts = () =>
    Promise.all(
      [local.batchs, local.matters, local.coreBatch, local.files].map(
        async (table) => (await get<unknown[]>(table.findAll())).length,
      ),
    );
  return { local, part, acceptance, entry, reopen, counts };
}

describe('an acceptance of equipment', () => {
  it('is saved under the part chosen last, and goes on from there when it is opened again', async () => {
    const { local, part, acceptance, entry, reopen, counts } = await begin();
    acceptance.forms[0].value = '42';
    await acceptance.save(entry, { liabilityId: '7' }, PASS);

    const { again, opened } = await reopen();
    expect([again.forms[0].value, opened.savedTargets]).toEqual(['42', ['T1']]);
    await again.save(opened, { liabilityId: '8' }, { result: false, ybp: 0.5 });

    // The second save must replace the records of the first; one more of any kind would mean that
    // the id was not kept.
    expect(await counts()).toEqual([1, 1, 1, 1]);
    // The matter, its library, its one measured target and that target's value make four records.
    // All must carry the part's id, though the tables were opened for the stage. The target `T2`
    // has no value and adds none.
    const [matter] = await get(local.matters.findAll());
    const { libraries, targets, values } = local.flatMatterChildCollection(matter);
    expect([matter, ...libraries, ...targets, ...values].map(({ regionId }) => regionId)).toEqual(
      Array(4).fill(part.id),
    );
    expect(values).toMatchObject([{ values: ['3'], liabilityId: '8' }]);
    expect(await get(local.coreBatch.get(matter.id))).toMatchObject({
      regionId: part.id,
      mainResult: '4',
      mainTimes: 1,
    });
  });

  // Each role dates the field of its own party and no other. Roles 16 and 128 share a party, and
  // 256 belongs to none, so its core batch gets no date at all.
  it.each([
    [1, ['superDate']],
    [4, ['thirdDate']],
    [16, ['partyADate']],
    [128, ['partyADate']],
    [256, []],
  ])('by role %i dates %j', async (roleType, fields) => {
    const { local, acceptance, entry } = await begin(roleType);
    await acceptance.save(entry, {}, PASS);
    const [core] = await get(local.coreBatch.findAll());
    expect(Object.keys(core).filter((field) => field.endsWith('Date'))).toEqual(fields);
  });

  it('takes its photos along when it is left unsaved', async () => {
    const { acceptance, entry, counts } = await begin();
    await acceptance.discard(entry);
    expect(await counts()).toEqual([0, 0, 0, 0]);
  });

  // `save` is called first and `discard` follows before the saving has ended. The discard must not
  // take away the photo that the saved acceptance needs.
  it('keeps its photos when it is left while it is being saved', async () => {
    const { acceptance, entry, counts } = await begin();
    await Promise.all([acceptance.save(entry, {}, PASS), acceptance.discard(entry)]);
    expect(await counts()).toEqual([1, 1, 1, 1]);
  });

  // Discarding changes to a saved acceptance goes back to its saved state, so one of each record
  // stays. Deleting it from the list leaves none.
  it.each([
    ['discarded', 1],
    ['deleted from the list', 0],
  ])('once saved and then %s, has %i of each record', async (how, count) => {
    const { local, acceptance, entry, reopen, counts } = await begin();
    await acceptance.save(entry, {}, PASS);
    const { again, opened } = await reopen();
    await get(local.files.addOrUpdate({ id: 'new', uniqueId: 'new', name: 'new', group: opened.groupId }));
    await get(local.files.delete('photo'));
    const records = new OfflineRecords(local);
    if (how === 'discarded') await again.discard(opened);
    else await records.delete((await records.list()).data[0].targets[0]);
    expect(await counts()).toEqual(Array(4).fill(count));
    // The photo added after the save is gone in both cases. The one deleted after the save is back
    // when the changes are discarded, and gone when the whole record is deleted.
    expect((await get(local.files.findAll())).map(({ id }) => id)).toEqual(count ? ['photo'] : []);
  });
});

describe('who answers for a machine', () => {
  // The second member is the one in charge, so picking `A1` and not `A0` proves the sorting. The
  // row id differs from `parentId` to show which of them names the unit.
  const unit = (parentId: string, partnerType: number) =>
    ({
      id: `row-${parentId}`,
      parentId,
      name: parentId,
      partnerType,
      members: ['施工员', '负责人'].map((job, index) => ({ accountNumber: parentId + index, name: job, job })),
    }) as PartnerUnit;
  // The team stands first on purpose: a new acceptance must skip it and propose `A`, the first
  // unit of the right type.
  const units = [unit('T', 2), unit('A', 1), unit('B', 1)];

  // Expected are the unit, its person, the team and its person. When unit `X` is no longer among
  // the partners, its person `X0` goes with it, and no other unit is proposed in its place.
  it.each([
    ['a new acceptance', undefined, ['A', 'A1', undefined, '']],
    [
      'a saved one',
      { accountabilityUnitId: 'B', teamId: 'T', liabilityId: 'B0', relevantId: 'T0' },
      ['B', 'B0', 'T', 'T0'],
    ],
    ['one whose unit has left', { accountabilityUnitId: 'X', liabilityId: 'X0' }, ['', '', undefined, '']],
    ['one that was saved without a unit', { accountabilityUnitId: '', liabilityId: '' }, ['', '', undefined, '']],
    ['one that was saved without a person', { accountabilityUnitId: 'B', liabilityId: '' }, ['B', '', undefined, '']],
  ])('in %s', (_, saved, expected) => {
    const { accountabilityUnitId, liabilityId, teamId, relevantId } = new EquipmentPeople(units, saved).answering;
    expect([accountabilityUnitId, liabilityId, teamId, relevantId]).toEqual(expected);
  });
});
