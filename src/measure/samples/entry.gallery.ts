/*
 * Lists the gallery entries for the panels that take values, point records, pile forms and check
 * rows. Each `params` function builds a new selection through `sampleSelection`, by way of
 * `measurement` or `acceptance`, and some then adapt it to their page with `tap` or `map`.
 */
import { inject } from '@angular/core';
import { map, tap } from 'rxjs';
import { LocalBiz16384Packages } from '@app/acceptance/store/local-biz16384-packages';
import { Api } from '@app/api/api';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { LocalBiz1MeasurePackages } from '../store/local-biz1-measure-packages';
import { sampleMarker, sampleSelection } from './sample-selection';

/**
 * A function and not a constant, since `inject(Api)` needs the injection context in which `params`
 * is called.
 */
const measurement = () =>
  sampleSelection(
    new LocalBiz1MeasurePackages(inject(Api), Velmor.enterpriseId),
    '房间尺寸与观感',
    RegionType.Building,
  );

const acceptance = (library: string, regionType: number = RegionType.Building) =>
  sampleSelection(new LocalBiz16384Packages(inject(Api), Velmor.enterpriseId), library, regionType);

/** The panels in which values are entered, each without its work area. */
export const entrySamples = [
  entry({
    name: 'entry-values',
    page: () => import('./value-entry-sample.page'),
    // `tap` changes the module's config in place before the page receives it, and passes the
    // selection on as it is.
    params: () => measurement().pipe(tap(({ local }) => (local.config.showCameraInTogger = true))),
  }),
  entry({
    name: 'entry-point-record',
    page: () => import('../point-records/measure-point-record.page'),
    // Adds a marker beside `data`; it has the same id as `data.marker`, but is another object.
    params: () => measurement().pipe(map((selection) => ({ ...selection, marker: sampleMarker(1) }))),
  }),
  entry({
    name: 'entry-pile-form',
    page: () => import('./pile-form-sample.page'),
    params: () => acceptance('桩基施工记录', RegionType.Pile),
  }),
  entry({
    name: 'entry-check-rows',
    page: () => import('./check-rows-sample.page'),
    params: () => acceptance('模板安装'),
  }),
  entry({
    name: 'entry-check-rows-switch',
    page: () => import('./check-rows-sample.page'),
    params: () =>
      acceptance('钢筋安装').pipe(
        map((selection) => ({ ...selection, hasSwitch: true, layout: 'pass-fail' as const })),
      ),
  }),
];
