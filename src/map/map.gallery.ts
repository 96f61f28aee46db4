/*
 * Lists the map pages and samples that the gallery can open, each with a name, a lazy import and,
 * where needed, the params it starts with. Params are a plain object, or a function whose
 * observable yields them once data has been fetched. Those functions reach `inject`, so they have
 * to be called in an injection context.
 */
import { inject } from '@angular/core';
import { concat, forkJoin, ignoreElements, map, of, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType, PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import { TaskQueue } from '@app/core/local/task-queue';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

const PROJECT = 'STUVK0100100001';
const STAGE = `${PROJECT}00001`;
/**
 * Ids nest by groups of five digits: the stage adds one group to the project, the floor two more
 * to the stage, and room 201 below one more to the floor.
 */
const FLOOR = `${STAGE}0000100002`;

/** A stage's drawings, downloaded. */
function packageWithDrawings(): Observable<LocalMeasure> {
  const type = BatchType.ProcedureAcceptance;
  const local = new LocalMeasure(inject(Api), Velmor.enterpriseId, STAGE, type, 'sample', type, RegionType.Project);
  const queue = new TaskQueue();
  queue.append([local.drawings, local.houseModel, local.houseDrawing].map((table) => table.download()));
  // What the queue emits on its way is dropped, and `local` follows only when the queue completes.
  // So a page never gets the package before its tables are down, and a failed queue yields an
  // error instead of a package.
  return concat(queue.create().pipe(ignoreElements()), of(local));
}

/**
 * These are places on a drawing's flat map, not on the globe, where no latitude goes down to
 * -92.5.
 */
const point = { geomeryPointId: 'p1', lat: '-92.5', lng: '64', drawingId: 'floor' } as TargetValuePoint;

/** The piles' region, and the library by which they are accepted. */
function pileRow() {
  const api = inject(Api);
  // Emits once, after both queries have completed. The stage needs at least one pile region, of
  // which the first is taken, and a library with exactly the name below; without either the
  // mapping throws.
  return forkJoin([
    api.regions.query(Velmor.enterpriseId, STAGE, RegionType.Pile),
    api.libraries.query(Velmor.enterpriseId, null, BatchType.ProcedureAcceptance),
  ]).pipe(
    map(([[region], libraries]) => ({
      navData: {
        regionId: region.id,
        regionName: region.fullName,
        libraryId: libraries.find(({ name }) => name === '灌注桩成孔')!.id,
      },
    })),
  );
}

/** A road of an engineering with its line on the map. */
const street = {
  id: `${STAGE}00009`,
  name: '滨江东路',
  regionType: RegionType.Road,
  uniqueId: 'world',
  group: '',
  geometry: JSON.stringify({
    type: 'Feature',
    properties: {},
    geometry: {
      type: 'LineString',
      coordinates: [
        [114.108, 22.63],
        [114.112, 22.632],
        [114.116, 22.631],
      ],
    },
  }),
};

export default [
  entry({
    name: 'location-picker',
    page: () => import('./position/location-picker.page'),
    params: { item: { name: '', location: '' } },
  }),
  entry({
    name: 'nearest-location',
    // The text has the longitude first: 114.1117 east, 22.631 north.
    page: () => import('./position/nearest-location.page'),
    params: { current: '114.1117,22.631' },
  }),
  entry({
    name: 'drawing-marker',
    page: () => import('./drawing/drawing-marker.page'),
    params: () =>
      packageWithDrawings().pipe(map((local) => ({ local, region: { id: FLOOR, name: '1#楼2层' }, vps: [point] }))),
  }),
  entry({
    name: 'in-situ-drawing',
    page: () => import('./drawing/in-situ-drawing.page'),
    params: { maps: { ...point, id: 'p1', dataType: 1, result: PointResult.Fail } },
  }),
  entry({
    name: 'pile-map',
    page: () => import('./drawing/pile-map.page'),
    params: {
      item: { name: 'ZH12', drawingId: 'piles', lat: -78.9, lng: 114, targetTotal: 2, targetNumber1: 5 },
    },
  }),
  entry({ name: 'acceptance-map', page: () => import('./drawing/acceptance-map.page'), params: pileRow }),
  entry({ name: 'site-editor', page: () => import('./site/site-editor.page') }),
  entry({
    name: 'epc-map',
    // The page gets a stub for its package: only `remoteGeo.find` exists, and it answers the
    // street whatever it is asked. The cast to `never` lets so small an object pass the type
    // check.
    page: () => import('./site/epc-biz-map.page'),
    params: { local: { remoteGeo: { find: () => of(street) } } as never, region: street, library: { extends: 'xfs' } },
  }),
  entry({ name: 'shapes', page: () => import('./samples/shapes.sample') }),
  entry({ name: 'project-map', page: () => import('./samples/project-map.sample') }),
  entry({ name: 'pins', page: () => import('./samples/pins.sample') }),
  entry({
    name: 'pdf-drawing',
    // The same sample as "pins", here with a PDF as its drawing.
    page: () => import('./samples/pins.sample'),
    params: { drawing: 'safety-manual.pdf', count: 3 },
  }),
  entry({
    name: 'problem',
    page: () => import('./samples/problem.sample'),
    params: () => packageWithDrawings().pipe(map((local) => ({ local, region: { id: `${FLOOR}00001`, name: '201' } }))),
  }),
  entry({ name: 'records', page: () => import('./samples/records.sample') }),
];
