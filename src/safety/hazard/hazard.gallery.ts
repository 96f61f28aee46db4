/*
 * Opens the hazard pages in the gallery on a sample package. patrol() switches to the tenant of
 * the settings and gives samplePackage() the record() function, which saves one check with a photo
 * and one chip binding, so that there are rows to show. Each entry's params() starts from patrol()
 * and shapes the result for its page, such as a region, the local store or a hazard source.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, map } from 'rxjs';
import { Api } from '@app/api/api';
import { AuthService } from '@app/core/user/auth-service';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { addSamplePhoto } from '@app/gallery/offline/sample-photo';
import { settings } from '@app/settings';
import { enteredFindings, HazardCheck } from './entry/hazard-check';
import { HAZARD_CATEGORY, RECORDED } from './store/hazard.model';
import type { LocalDanger } from './store/local-danger';
import { LocalDangerPackages } from './store/local-danger-packages';

/** Binds a chip and records a hidden danger. */
async function record(local: LocalDanger): Promise<void> {
  const [device] = await firstValueFrom(local.LocalSafeDevices.findAll());
  // The sample data must hold a type of this name: otherwise type is undefined and the next
  // statement throws.
  const type = (await firstValueFrom(local.hazardTypes())).find(({ name }) => name === '临边')!;
  // Its own chipId gives the check its own batch id, which is hashed from region, category and
  // chip.
  const item = {
    ...{ ...device, id: 'sample', chipId: 'sample', name: type.name, libraryId: type.id, libraryName: type.name },
    ...{ liabilityId: '1012', liabilityName: '孙立平', timeLimit: 3 },
  };
  const check = await HazardCheck.open(local, item, local.regionId);
  // On a new check nothing is ticked, so this text differs from the ticked words and becomes one
  // problem under the type's first group.
  await check.save(item, enteredFindings(await check.targets(type.id), '防护栏杆缺失'), { kind: '8', roleType: 2 });
  // The group ends with the matter id, by which HazardCheck.open() finds the photo again.
  await addSamplePhoto(local.files, check.ids.group);
  // The binding keeps the device's id but takes another chip. It gives the pending list a row
  // beside the check.
  await firstValueFrom(local.localSafeDevice.addOrUpdate({ ...device, chipId: '04b7e1', state: RECORDED }));
}

/** A downloaded package of the site that patrols its hazards. */
function patrol() {
  const { tenant } = settings.hazardPatrol;
  // inject() works only in an injection context, so patrol() must be called while params() runs
  // and not from a later callback.
  inject(AuthService).changeEnterprise(tenant);
  const packages = new LocalDangerPackages(inject(Api), tenant);
  return samplePackage(packages, record).pipe(map((region) => ({ region, local: packages.getItem(region.id) })));
}

const withLocal = <More>(more?: More) => patrol().pipe(map(({ local }) => ({ local, ...more })));

const dynamic = () => patrol().pipe(map(({ local }) => ({ local, type: '8', regionId: local.regionId })));

export default [
  entry({
    name: 'hazard-packages',
    page: () => import('./devices/danger-region-list.page'),
    params: () => patrol().pipe(map(() => ({}))),
  }),
  entry({
    name: 'hazard-scan',
    page: () => import('./devices/safe-device-scan.page'),
    params: () => patrol().pipe(map(({ region }) => ({ region }))),
    user: 'jianshe',
  }),
  entry({
    name: 'hazard-binding',
    page: () => import('./devices/danger-type-select.page'),
    params: () => withLocal({ chipId: '04c9d2' }),
  }),
  entry({ name: 'hazard-bindings', page: () => import('./devices/safe-device-list.page'), params: () => withLocal() }),
  entry({
    name: 'hazard-check',
    page: () => import('./entry/hidden-danger-check.page'),
    params: () =>
      patrol().pipe(concatMap(({ local }) => local.LocalSafeDevices.find().pipe(map((item) => ({ local, item }))))),
  }),
  entry({
    name: 'hazard-entry',
    page: () => import('./entry/danger-problem-entry.page'),
    params: () =>
      dynamic().pipe(
        map((params) => {
          const ids = { id: 'new', chipId: 'new', qrCode: 'new', regionId: params.regionId, ...HAZARD_CATEGORY };
          return { ...params, item: { ...ids, name: '', regionName: '', libraryId: '', libraryName: '' } };
        }),
      ),
  }),
  entry({ name: 'hazard-records', page: () => import('./records/danger-hidden-records.page'), params: dynamic }),
  entry({
    name: 'hazard-pending',
    page: () => import('./records/pending-security-records.page'),
    params: () => withLocal(),
  }),
];
