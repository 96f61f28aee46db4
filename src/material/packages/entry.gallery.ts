/*
 * Gallery entries for the pages through which deliveries of materials are entered. Most of them
 * get their parameters through inPackage, which downloads a sample package first and then builds
 * the parameters from its local store. The small helpers above the list fetch materials and
 * deliveries for those builders, so an entry opens with data that came through the same stores as
 * in the app.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { SupplyType } from '@app/api/v2/materials/material.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { catalogueMaterials } from '../choosers/material-tree';
import type { LocalMaterial } from '../store/local-material';
import { LocalMaterialPackages } from '../store/local-material-packages';
import { materialRole } from '../store/material-config';
import { namesOf } from '../store/name-lists';
import { dayGroups } from './listed-records';

/** Downloads the first package, and makes a page's parameters of it. */
function inPackage<Params>(make: (local: LocalMaterial, region: OpenedRegion) => Promise<Params>) {
  // The work waits inside this function because inject needs an injection context, and inPackage
  // itself is already called while the module loads.
  return (): Observable<Params> => {
    const packages = new LocalMaterialPackages(inject(Api), Velmor.enterpriseId);
    return samplePackage(packages, async () => undefined).pipe(
      concatMap((region) => make(packages.getItem(region.id), region)),
    );
  };
}

const materialsOf = async (local: LocalMaterial) =>
  catalogueMaterials(await firstValueFrom(local.remoteResults.findAll()));

/**
 * Takes the delivery straight from the API, without the marks that dayGroups sets on a downloaded
 * record.
 */
const delivery = (local: LocalMaterial, id: string) =>
  firstValueFrom(local.api.material.getMaterialAcceptanceBatch(local.enterpriseId, id));

const downloaded = (id: string) =>
  inPackage(async (local) => {
    // With one delivery in one table, dayGroups gives one day with one record, so the first of
    // both is the delivery itself.
    const tables = { dow: [await delivery(local, id)], up: [], staging: [] };
    // The user of the entry must have a role in the package's configuration; without one, reading
    // acceptor throws.
    const [{ batchs }] = dayGroups(tables, materialRole(local.config)!.acceptor);
    return { local, item: batchs[0], isAdd: false };
  });

const list = () => import('./material-acceptance-list.page');
const wizard = () => import('../wizard/material-info.page');
const region = inPackage(async (_, region) => ({ region }));

export const entryEntries = [
  entry({ name: 'entry-packages', page: () => import('./material-region-list.page') }),
  entry({ name: 'entry-list', page: list, params: region }),
  entry({ name: 'entry-list-without-role', page: list, params: region, user: 'disanfang' }),
  entry({
    name: 'entry-new',
    page: wizard,
    params: inPackage(async (local, region) => ({ local, region, isAdd: true, supplyType: SupplyType.Contractor })),
  }),
  entry({
    name: 'entry-from-note',
    page: wizard,
    params: inPackage(async (local, region) => {
      const sourceData = await firstValueFrom(local.api.material.queryInvoice('FH1002'));
      return { local, region, isAdd: true, sourceData };
    }),
  }),
  entry({
    name: 'entry-reopened',
    page: wizard,
    params: inPackage(async (local) => ({ local, isAdd: true, item: await delivery(local, 'delivery-6') })),
  }),
  entry({ name: 'entry-under-test', page: wizard, params: downloaded('delivery-3') }),
  entry({ name: 'entry-for-supervision', page: wizard, params: downloaded('delivery-4'), user: 'jianli' }),
  entry({
    name: 'entry-search',
    page: () => import('../choosers/material-search.page'),
    params: inPackage(async (local) => {
      // These are the catalogue's materials with their parentName, so the history holds the same
      // shape as the list beside it.
      const materials = await materialsOf(local);
      // The history is written before the parameters are returned, so the page finds up to three
      // earlier searches when it opens.
      await firstValueFrom(local.localMaterialSearchHistory.set(materials.slice(0, 3)));
      return { local, materials };
    }),
  }),
  entry({
    name: 'entry-brands',
    page: () => import('../choosers/brand-select.page'),
    params: inPackage(async (local) => {
      const [material] = await materialsOf(local);
      // A brand has no id of its own, so its name serves as both. The first material must have at
      // least one brand, because data[0] is preselected below.
      const data = namesOf(material.brand).map((name) => ({ id: name, name }));
      return { local, material, data, title: '进场品牌', muti: true, selectIds: data[0].id };
    }),
  }),
  entry({
    name: 'entry-models',
    page: () => import('../choosers/material-model-select.page'),
    params: inPackage(async (local) => {
      const [material] = await materialsOf(local);
      return { local, material, currentMaterial: { materialName: material.name, brandName: '临钢' } };
    }),
  }),
  entry({
    name: 'entry-result-edit',
    page: () => import('../samples/result-edit-sample.page'),
    params: inPackage(async (local) => ({ local, data: await delivery(local, 'delivery-6') })),
  }),
];
