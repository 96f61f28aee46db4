/*
 * Two stores share one set of packages and one site: the first saves a hazard check on a device,
 * the second binds a new chip to a device. Both take their device from `newSource`, so records do
 * not collide on an id. A check is looked up on the site among the matters, a binding among the
 * devices.
 */
import { firstValueFrom } from 'rxjs';
import { Velmor } from '../../../src/core/velmor';
import { HazardCheck } from '../../../src/safety/hazard/entry/hazard-check';
import type { LocalDanger } from '../../../src/safety/hazard/store/local-danger';
import { LocalDangerPackages } from '../../../src/safety/hazard/store/local-danger-packages';
import { batches, matters } from '../../site/quality/batches';
import { devices } from '../../site/safety/hazards';
import type { Store } from '../store.model';

const patrol = { packages: (api, site) => new LocalDangerPackages(api, site), site: 'MIRNA' } satisfies Partial<Store>;

/**
 * The first local device lends its other fields, such as the library that a finding refers to;
 * device id and chip id are new on each call.
 */
async function newSource(local: LocalDanger) {
  const [device] = await firstValueFrom(local.LocalSafeDevices.findAll());
  return { ...device, id: Velmor.uuid(), chipId: Velmor.uuid() };
}

export const hazardChecks: Store<LocalDanger> = {
  ...patrol,
  async record(local, number) {
    const item = await newSource(local);
    const check = await HazardCheck.open(local, item, local.regionId);
    // Odd numbers save a check with one problem, even numbers one without findings.
    const findings = number % 2 ? [{ libraryId: item.libraryId, problems: [{ targetId: '栏杆缺失' }] }] : [];
    await check.save(item, findings, { kind: '4', roleType: 2 });
    return { id: check.ids.matterId, table: local.localSecurityRecord, group: check.ids.group };
  },
  // A matter counts only if its batch has reached the site too.
  authors: (site, id) =>
    site
      .get(matters)
      .all((matter) => matter.id === id && site.get(batches).find(matter.batchId))
      .map(({ creatorUserId }) => creatorUserId),
};

export const chipBindings: Store<LocalDanger> = {
  ...patrol,
  async record(local) {
    const { id } = await firstValueFrom(local.localSafeDevice.addOrUpdate(await newSource(local)));
    return { id, table: local.localSafeDevice };
  },
  // The server doesn't note who has bound a chip.
  authors: (site, id) => (site.get(devices).find(id) ? [1001] : []),
};
