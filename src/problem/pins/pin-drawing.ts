/*
 * Finds the drawing of a region and turns stored problem points into pins for it. `pinsOf` groups
 * the points by pin id and gives each group to `newPin`, which derives the pin's status and data
 * type from them; called without points, it makes a pin that counts as new.
 */
import { firstValueFrom } from 'rxjs';
import { PointKind, PointResult } from '@app/api/v2/checks/batch.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { Pin } from '@app/map/drawing/drawing-pin.component';
import { findDrawing, findOutlines } from '@app/map/drawing/find-drawing';
import { WHOLE_SHEET } from '@app/map/drawing/read-outlines';
import type { OutlineFeature } from '@app/map/markers/map-markers.directive';
import type { PinPoint } from './pin-record';

/** The drawing on which the pins of a region stand. */
export interface PinDrawing {
  drawingId: string;
  pic: string;
  geometry: OutlineFeature[];
}

export async function loadPinDrawing(local: LocalMeasure, regionId: string): Promise<PinDrawing | undefined> {
  const drawing = await firstValueFrom(findDrawing(local, regionId));
  if (!drawing) return undefined;
  const { drawingId, polygon } = drawing;
  const { files } = local.drawings;
  const pic = files.toLocal((await firstValueFrom(files.get(drawingId))) ?? drawingId);
  const outlines = await firstValueFrom(findOutlines(local, drawing, regionId));
  // Without a polygon and without outlines the whole sheet can be used. A drawing that has a
  // polygon but yields no outlines keeps an empty geometry.
  return { drawingId, pic, geometry: polygon || outlines.length ? outlines : [WHOLE_SHEET] };
}

/** Pins stand on the drawings of buildings and floors. */
export function pinRegions(regions: Region[] = [], levels = 3): Region[] {
  // The mask lets a type pass when it has no bit besides Building and Floor. A region that fails
  // takes its whole subtree with it. With `levels` 3, three levels are kept and the lowest gets
  // empty children; the regions passed in aren't changed.
  return regions
    .filter(({ regionType }) => levels > 0 && !(regionType & ~(RegionType.Building | RegionType.Floor)))
    .map((region) => ({ ...region, children: pinRegions(region.children, levels - 1) }));
}

/** Red while one of its problems is open. */
export function newPin(id: string, latlng: [number, number], val: PinPoint[] = []): Pin {
  // `every` is true for an empty list, so a pin without problems gets 2, like one whose problems
  // have all passed.
  const status = val.every(({ result }) => result === PointResult.Pass) ? 2 : 1;
  return {
    id,
    latlng,
    iconSize: [30, 30],
    iconAnchor: [15, 15],
    dataType: val[0]?.dataType ?? PointKind.Values,
    tag: { type: 'task', status, val, isNew: !val.length },
    status: { selected: false, editing: false, current: false },
  };
}

export function pinsOf(points: PinPoint[]): Pin[] {
  // The set keeps the order in which pin ids first occur. The place is read from the first point
  // of each group, so the points of one pin must share their coordinates.
  const ids = new Set(points.map(({ geomeryPointId }) => geomeryPointId));
  return [...ids].map((id) => {
    const val = points.filter(({ geomeryPointId }) => geomeryPointId === id);
    return newPin(id, [Number(val[0].lat), Number(val[0].lng)], val);
  });
}
