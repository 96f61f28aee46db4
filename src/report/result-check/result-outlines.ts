import { Drawing, type DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { ReportTargetValue } from '@app/api/v2/reports/safety-report.model';
import { readOutlines } from '@app/map/drawing/read-outlines';
import type { OutlineFeature } from '@app/map/markers/map-markers.directive';
import { placeOf } from '@app/map/raster/drawing-plane';
import type { DrawnPoint } from '../drawing/drawn-point.model';

const NO_FILE: string[] = Object.values(Drawing);

/** In degrees: about a hundred metres. */
const NEARBY = 0.001;

// prettier-ignore
const WHOLE_DRAWING = [[0, 0], [0, -256], [256, 0]];

/** The first of several as late. */
const latestOf = (results: readonly ReportTargetValue[]): ReportTargetValue | undefined =>
  results.reduce((latest, one) => (one.creationTime > (latest.creationTime ?? '') ? one : latest), results[0]);

/** The drawing file of the latest result; nothing where it was recorded on the map. */
export function latestDrawing(results: readonly ReportTargetValue[]): string | undefined {
  const drawingId = latestOf(results.filter(({ drawingId }) => drawingId))?.drawingId;
  return NO_FILE.includes(drawingId ?? '') ? undefined : drawingId;
}

/** Whether the latest place lies on the earth. A drawing's latitudes fall from 0, and would mean nothing there. */
export function isOnEarth(results: readonly ReportTargetValue[]): boolean {
  return Number(latestOf(results.filter((one) => placeOf(one)))?.lat) > 0;
}

/** An invisible outline by which a drawing frames the points, or itself where there are fewer than two. */
export function frameOf(points: readonly DrawnPoint[]): OutlineFeature[] {
  const places = points.flatMap(({ latlng }) => (latlng ? [[latlng[1], latlng[0]]] : []));
  const ring = places.length > 1 ? places : WHOLE_DRAWING;
  const options = { show: true, fill: false, weight: 0 };
  return [
    { type: 'Feature', properties: {}, geometry: { type: 'Polygon', coordinates: [[...ring, ring[0]]], options } },
  ];
}

/** For the geographic map: the region's own outline, then the areas of its project. What can't be read is skipped. */
export function worldOutlines(regionId: string, world: DrawingGeometry[], site: DrawingGeometry[]): OutlineFeature[] {
  const own = featuresOf(world.filter(({ id }) => id === regionId)).map((feature) => ({ ...feature, self: true }));
  return [...own, ...featuresOf(site).filter(({ geometry }) => geometry.type === 'Polygon')];
}

/** Where there are no outlines, the geographic map goes to the points and what lies around them. */
export function surroundings(results: readonly ReportTargetValue[]): OutlineFeature[] {
  const coordinates = results.flatMap((one) => {
    const [lat, lng] = placeOf(one) ?? [0, 0];
    return lat > 0 ? [-NEARBY, NEARBY].map((away) => [lng + away, lat + away]) : [];
  });
  return [{ type: 'Feature', properties: {}, geometry: { type: 'LineString', coordinates }, _bound: true }];
}

function featuresOf(entries: DrawingGeometry[]): OutlineFeature[] {
  return entries
    .flatMap(({ geometry }) => readOutlines(geometry))
    .map((shape) => (shape.geometry ? shape : ({ type: 'Feature', properties: {}, geometry: shape } as never)))
    .filter(({ geometry }) => Array.isArray((geometry as { coordinates?: unknown }).coordinates));
}
