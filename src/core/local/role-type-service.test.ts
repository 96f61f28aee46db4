/*
 * Checks which role `RoleTypeService` derives from an enterprise, and when it says that another
 * party has to accept first. The profile is a stub, while partner units and batches go through the
 * tables of a `LocalMeasure`. Site, settings and user come from `Velmor` and are set anew before
 * each test.
 */
import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import { AppConfig } from '../app-config';
import type { SignedInUser } from '../user/signed-in-user.model';
import { Velmor } from '../velmor';
import { VelmorEvent } from '../velmor-event';
import { LocalMeasure } from './modules/local-measure';
import { RoleTypeService } from './role-type-service';

const stage = 'STUVK010010000100001';
const floor = `${stage}0000100002`;
let local: LocalMeasure;

const service = (type: number, id = 'STUVK50001', role = 0) => {
  const enterprise = { id, type, role, name: '', partyId: 'STUVK', uid: 'm' };
  return new RoleTypeService({ current: () => ({ enterprise }) as SignedInUser }, local);
};

beforeEach(async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  Velmor.enterpriseId = 'STUVK';
  Velmor.user = {} as typeof Velmor.user;
  local = new LocalMeasure({} as Api, 'STUVK', stage, 1, 'biz1', 1, 1);
  await firstValueFrom(local.constructionUser.removeAll());
});

// The length of the id decides before bit 4 does: nine characters with it give 32, ten give 16.
// Under `role:bits:site` bit 4 no longer counts, and bit 2 outweighs 512.
it.each([
  [2, 'STUVK50001', 0, 2],
  [8, 'STUVK', 0, 128],
  [8, 'STUVK01', 0, 64],
  [8, 'STUVK0100', 4, 32],
  [8, 'STUVK01001', 4 | 8, 16],
  [8, 'STUVK01001', 8, 32],
  [8, 'STUVK01001', 8, 256, 'role:city:site'],
  [8, 'STUVK01001', 4, 32, 'role:bits:site'],
  [8, 'STUVK01001', 512, 16, 'role:bits:site'],
  [8, 'STUVK01001', 512 | 2, 32, 'role:bits:site'],
])('tells the role of an enterprise of type %i, %s, %i: %i', async (type, id, role, expected, setting = '') => {
  Velmor.config.set({ [setting as 'role:city:site']: 'STUVK' });
  expect(await firstValueFrom(service(type, id, role).getUserRoleType())).toBe(expected);
});

// Type 2 waits for `branchDate`, type 1 for `mainDate` and type 4 for `superDate`; a batch with
// another date leaves the message standing.
it.each([
  [2, { mainDate: '2026-01-05' }, '该部位分包尚未验收'],
  [2, { branchDate: '2026-01-05' }, ''],
  [1, { branchDate: '2026-01-05' }, '该部位总包尚未验收'],
  [4, { mainDate: '2026-01-05' }, '该部位监理尚未验收'],
])('says to role %i whose turn it is', async (type, dates, message) => {
  const batch = { id: 'b', regionId: floor, libraryId: 'L', batchNo: 1, ...dates };
  // Stored under the building's id, the floor's without its last five digits, because `valid`
  // looks only there.
  await firstValueFrom(local.coreBatch.set([batch], `${stage}00001`));
  expect(await firstValueFrom(service(type).valid(floor, 'L'))).toBe(message);
});

it('lets a subcontractor begin, on its own regions', async () => {
  const unit = { id: 'STUVK50001', name: '', type: 2, partnerType: 2, regionId: stage, accountabilityUnitId: 'u' };
  await firstValueFrom(local.constructionUser.set([unit]));
  const contractor = service(2);
  expect(await firstValueFrom(contractor.valid(floor, 'other'))).toBe('');
  expect(Velmor.user!.roleType).toBe(5);
  // This id does not contain the unit's region `stage`, so the role falls back to 2 and the
  // `roleType` set before is cleared.
  expect(await firstValueFrom(contractor.getRoleType('STUVK010010000100002'))).toBe(2);
  expect(Velmor.user!.roleType).toBe(null);
});
