/*
 * Supplies the gallery with sample entries for the panels of the entry page and for three pages
 * that show measuring, marks and a mark's description. Each entry loads its page lazily and builds
 * its parameters from a sample selection on a floor, made anew from local packages. The panels
 * receive only ids and look up the rest themselves, while the other pages receive the store and
 * the objects of the selection.
 */
import { inject } from '@angular/core';
import { concatMap, firstValueFrom, map } from 'rxjs';
import { Api } from '@app/api/api';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { findDrawing } from '@app/map/drawing/find-drawing';
import type { PanelName } from '@app/measure/checks/batch/panel-rules';
import { sampleSelection } from '@app/measure/samples/sample-selection';
import { LocalBiz16384Packages } from '../store/local-biz16384-packages';

/** A library on the first floor, with its drawing. */
const selection = (library = '钢筋安装') =>
  sampleSelection(new LocalBiz16384Packages(inject(Api), Velmor.enterpriseId), library, RegionType.Floor).pipe(
    concatMap(async ({ local, data }) => {
      const drawing = await firstValueFrom(findDrawing(local, data.event.region.id));
      // The store gets the event as it came. The drawing is added only to the copy that is handed
      // on to the pages.
      local.whenSelected(data.event);
      return { local, data: { ...data, event: { ...data.event, drawing }, marker: undefined } };
    }),
  );

/**
 * Without `library` the default of `selection` applies, so 'unit' and 'supply' open on 钢筋安装 and
 * 'epc' on 模板安装.
 */
const panel = (panelName: PanelName, library?: string) =>
  entry({
    name: `panel-${panelName}`,
    page: () => import('./acceptance-batch-entry.page'),
    params: () =>
      selection(library).pipe(
        map(({ local, data: { event } }) => ({
          panelName,
          region: { id: local.regionId },
          init: { regionId: event.region.id, libraryId: event.library.id },
        })),
      ),
  });

export const panelEntries = [
  panel('unit'),
  panel('supply'),
  panel('epc', '模板安装'),
  entry({ name: 'panel-measuring', page: () => import('./marks/measure-batchs-map.page'), params: () => selection() }),
  entry({
    name: 'panel-marks',
    page: () => import('./marks/measure-point-drawing.page'),
    params: () =>
      selection().pipe(
        map(({ local, data: { event, targetValues } }) => {
          // Target and value are paired by position, the first with the first.
          const { region, drawing, targets } = event;
          return { local, region, drawing, target: targets[0], value: targetValues[0], group: 'sample-marks' };
        }),
      ),
  }),
  entry({
    name: 'panel-mark-description',
    page: () => import('./marks/point-description.page'),
    params: () =>
      selection().pipe(map(({ local }) => ({ local, group: 'sample-mark', mark: { id: 'sample-mark', text: '' } }))),
  }),
];
