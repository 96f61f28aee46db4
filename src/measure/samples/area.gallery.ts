/*
 * Lists the gallery entries for the measuring pages and supplies what each page needs to open.
 * Where a page works on a package, downloaded prepares a sample one and yields its region and its
 * module, of which the entry passes on what the page takes. Pages are imported and params are run
 * through functions, so building the list loads no page and prepares no package.
 */
import { inject } from '@angular/core';
import { concatMap, map } from 'rxjs';
import { LocalBiz16384Packages } from '@app/acceptance/store/local-biz16384-packages';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import { addSamplePhoto } from '@app/gallery/offline/sample-photo';
import { LocalBiz1MeasurePackages } from '../store/local-biz1-measure-packages';
import { LocalBiz512MeasurePackages } from '../store/local-biz512-measure-packages';
import { LocalMeasurePointPackages } from '../store/local-measure-point-packages';

/** The first package of a business, on the phone. */
function downloaded<Module extends LocalBizModule>(
  Packages: new (api: Api, site: string) => LocalPackages<Module>,
  record: (local: Module) => Promise<unknown> = async () => undefined,
) {
  // Calls inject, so params must be run in an injection context. This happens before the first
  // asynchronous step, where that context would be lost.
  const packages = new Packages(inject(Api), Velmor.enterpriseId);
  // The module is fetched after samplePackage has yielded, by the id of the region it gave. What
  // record adds, such as a photo, goes in through samplePackage.
  return samplePackage(packages, record).pipe(map((region) => ({ region, local: packages.getItem(region.id) })));
}

/**
 * For pages that open their own store, as the placing page does from region.id.
 */
const regionOf = <Region>({ region }: { region: Region }) => ({ region });

/**
 * The day goes into the date as it is, so it needs two digits: 10 gives 2025-06-10, while 5 would
 * give 2025-06-5, which is no ISO date.
 */
const step = (status: number, day: number, creatorUserName: string, enterpriseName: string) => ({
  status,
  creationTime: `2025-06-${day}T15:05:00`,
  creatorUserName,
  enterpriseName,
});

/**
 * The steps run in order of time. The first one's groupId is the name under which the check-log
 * entry adds its photo, so the two must stay equal.
 */
const checkLog = [
  { ...step(1024, 10, '王建国', '明衡监理'), remark: '墙面垂直度超出允许偏差', groupId: 'check-log' },
  { ...step(32, 11, '李明', '宏筑建筑'), remark: '{"teamId":"1"}' },
  { ...step(1, 12, '李明', '宏筑建筑'), remark: '已剔凿修补' },
  { ...step(4, 13, '王建国', '明衡监理'), passStatus: 4 },
];

export const areaEntries = [
  entry({ name: 'offline-projects', page: () => import('../packages/measure-offline-projects.page') }),
  entry({
    name: 'offline-region',
    page: () => import('../packages/measure-offline-region.page'),
    params: () => downloaded(LocalBiz1MeasurePackages).pipe(map(regionOf)),
  }),
  entry({
    name: 'area-region-first',
    page: () => import('./region-first-area.sample'),
    params: () =>
      downloaded(LocalBiz1MeasurePackages).pipe(
        map(({ local }) => {
          // Set before the module is handed over, so the sample finds it from its first moment.
          local.config.select1 = true;
          return { local };
        }),
      ),
  }),
  entry({
    name: 'area-tags',
    page: () => import('./tags-area.sample'),
    params: () =>
      downloaded(LocalBiz16384Packages).pipe(
        map(({ local }) => {
          local.libraries.name = '';
          return { local };
        }),
      ),
  }),
  entry({ name: 'safety-projects', page: () => import('../packages/safety-measure-project-list.page') }),
  entry({
    name: 'safety-home',
    page: () => import('../packages/safety-measure-home.page'),
    params: () => downloaded(LocalBiz512MeasurePackages).pipe(map(regionOf)),
  }),
  entry({ name: 'preset-packages', page: () => import('../preset/preset-points.page') }),
  entry({
    name: 'preset-points',
    page: () => import('../preset/measure-batchs-point.component'),
    params: () => downloaded(LocalMeasurePointPackages).pipe(map(regionOf)),
  }),
  entry({
    name: 'help-targets',
    page: () => import('../help/targets-popup.page'),
    params: () =>
      inject(Api)
        .libraries.targets(Velmor.enterpriseId, '00.00.00', BatchType.Measurement)
        .pipe(map((targets) => ({ targets: targets.slice(0, 3), showPoint: true }))),
  }),
  entry({
    name: 'help-library',
    page: () => import('../help/library-help.page'),
    // The page needs a library's id, so it is looked up by name in the sample package. That
    // package must contain this name, because a missing one would fail on reading its id.
    params: () =>
      downloaded(LocalBiz1MeasurePackages).pipe(
        concatMap(({ local }) =>
          local.libraries.find(({ name }) => name === '户内尺寸').pipe(map((one) => ({ local, libraryId: one!.id }))),
        ),
      ),
  }),
  entry({
    name: 'check-log',
    page: () => import('../point-records/measure-check-log.page'),
    // The photo is added while the package is prepared; the log's records are passed beside the
    // module.
    params: () =>
      downloaded(LocalBiz1MeasurePackages, ({ files }) => addSamplePhoto(files, 'check-log')).pipe(
        map(({ local }) => ({ local, detailsDataList: { checkLog } })),
      ),
  }),
];
