/*
 * Supplies the gallery with the equipment pages and sample data to show on them. Each page that
 * needs a region gets one from a sample package, and the records page also gets a saved acceptance
 * of a crane. That acceptance is made with the same classes that the form uses, so it has the
 * shape of a real one.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, map } from 'rxjs';
import { Api } from '@app/api/api';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { addSamplePhoto } from '@app/gallery/offline/sample-photo';
import { newCheckInput } from './check-input';
import { EquipmentAcceptance } from './equipment-acceptance';
import type { LocalBiz524288 } from './store/local-biz524288';
import { LocalBiz524288Packages } from './store/local-biz524288-packages';

/**
 * Calls `inject`, so it must run in an injection context and cannot be called from a later
 * callback.
 */
const packages = () => new LocalBiz524288Packages(inject(Api), Velmor.enterpriseId);
const downloaded = (record: (local: LocalBiz524288) => Promise<unknown> = async () => {}) =>
  samplePackage(packages(), record).pipe(map((region) => ({ region })));

async function craneInput(local: LocalBiz524288) {
  // The sample package must hold a library of exactly this name, since the result is used below
  // without a check.
  const library = await firstValueFrom(local.libraries.find(({ name }) => name === '塔式起重机安装验收'));
  return newCheckInput(local, { id: local.regionId }, library!, EnterpriseType.Construction);
}

async function acceptCrane(local: LocalBiz524288): Promise<void> {
  const acceptance = new EquipmentAcceptance(local, await craneInput(local), EnterpriseType.Construction);
  const opened = await acceptance.open();
  // The value has to be there before `save`, and the photo goes into the group that `open`
  // returned, where the form looks for it.
  local.newTargetValuePoint(opened.targetValues[0], '', '').values = ['1'];
  await addSamplePhoto(local.files, opened.groupId);
  await acceptance.save(opened, { accountabilityUnitName: '宏筑建筑' }, { result: true, ybp: 1 });
}

export const equipmentEntries = [
  entry({ name: 'equipment-packages', page: () => import('./dangerous-new-device-offline.page') }),
  entry({
    name: 'equipment-libraries',
    page: () => import('./dangerous-new-device-libraries.page'),
    params: () => downloaded(),
  }),
  entry({
    name: 'equipment-check',
    page: () => import('./dangerous-new-device-check.page'),
    params: () => {
      // Made here and not inside `concatMap`, whose callback runs after the injection context has
      // ended.
      const list = packages();
      return downloaded().pipe(
        concatMap(async ({ region }) => ({ region, data: await craneInput(list.getItem(region.id)) })),
      );
    },
  }),
  entry({
    name: 'equipment-offline-records',
    page: () => import('./offline-records.page'),
    params: () => downloaded(acceptCrane),
  }),
];
