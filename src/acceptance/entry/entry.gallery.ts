/*
 * Lists the gallery entries for the batch entry page and for some of its choosers, each with
 * sample data from a package. floorOf loads that package and looks up a floor and a library, and
 * every entry shapes its parameters from the outcome. The entries made by opened also set the
 * switches that the page is to run with. Pages are imported only when an entry asks for them.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, map } from 'rxjs';
import { Api } from '@app/api/api';
import { RegionType } from '@app/api/v2/organisation/region.model';
import type { Switches } from '@app/core/switches';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { LocalBiz16384Packages } from '../store/local-biz16384-packages';

/** The first package on the phone, with a floor of its first building and a library. */
function floorOf(level: number, libraryName: string) {
  // inject runs as soon as floorOf is called, so the params functions have to be called within an
  // injection context.
  const packages = new LocalBiz16384Packages(inject(Api), Velmor.enterpriseId);
  return samplePackage(packages, async () => undefined).pipe(
    concatMap(async (region) => {
      const local = packages.getItem(region.id);
      const building = await firstValueFrom(local.regions.find(({ regionType }) => regionType === RegionType.Building));
      const library = await firstValueFrom(local.libraries.find(({ name }) => name === libraryName));
      // Levels count from 1: level 5 takes children[4]. A package without a building fails here,
      // whereas an unknown library name only fails where the library is used.
      return { local, region, floor: building!.children[level - 1], library: library! };
    }),
  );
}

const opened = (name: string, level: number, libraryName: string, config: Partial<Switches> = {}, user?: string) =>
  entry({
    name,
    user,
    page: () => import('./acceptance-batch-entry.page'),
    params: () =>
      floorOf(level, libraryName).pipe(
        map(({ region, floor, library }) => {
          // Set before the parameters are emitted, so the switches are in place for whatever waits
          // for them.
          Velmor.config.set(config);
          return { region, init: { regionId: floor.id, libraryId: library.id } };
        }),
      ),
  });

/**
 * Spread into a larger set by entry-classic-picks, which therefore has to keep this key.
 */
const classic = { 'biz16384:panel': 'classic' };

export const entryPageEntries = [
  opened('entry-new', 5, '钢筋安装'),
  opened('entry-new-list', 2, '钢筋安装', {}, 'jianli'),
  opened('entry-new-form-model', 5, '卫生间防水', { mod_16384_form_model: 1, 'biz16384:config': { epc: true } }),
  opened('entry-classic', 5, '钢筋安装', classic),
  opened('entry-classic-list', 2, '钢筋安装', classic, 'jianshe'),
  opened('entry-classic-picks', 2, '模板安装', {
    ...classic,
    'gx:lst:pick': true,
    'biz16384:newSt': true,
    'biz16384:newCheckValue': true,
  }),
  entry({
    name: 'entry-range',
    page: () => import('./choosers/check-regions.component'),
    // The children of the floor are what there is to choose from.
    params: () => floorOf(5, '钢筋安装').pipe(map(({ floor }) => ({ data: floor.children }))),
  }),
  entry({
    name: 'entry-faces',
    page: () => import('./choosers/measure-batchs-faces.component'),
    params: () =>
      floorOf(5, '钢筋安装').pipe(
        concatMap(({ local, floor }) => local.geo.find(({ id }) => floor.id.startsWith(id!))),
        map((geo) => ({ geo, checked: ['1(临街)', '2'] })),
      ),
  }),
  entry({
    name: 'entry-capacity',
    page: () => import('./choosers/input-16384.component'),
    // The form is stored as JSON text, and parsing throws if the library has none.
    params: () => floorOf(5, '卫生间防水').pipe(map(({ library }) => ({ data: JSON.parse(library.form!) }))),
  }),
];
