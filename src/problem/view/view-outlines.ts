import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import { readOutlines } from '@app/map/drawing/read-outlines';
import type { OutlineFeature } from '@app/map/markers/map-markers.directive';

type Place = [latitude: number, longitude: number];

const featuresOf = ({ geometry }: DrawingGeometry): OutlineFeature[] =>
  geometry && typeof geometry === 'object' ? [geometry] : readOutlines(geometry);

/** Whether regions of the stage have outlines on the earth. */
export function hasAreas(areas: DrawingGeometry[], stageId: string): boolean {
  return areas.flatMap(featuresOf).some(({ id, properties }) => String(id ?? properties?.['id']).includes(stageId));
}

/** The outlines of the given regions, marked as their own, and the areas of the site map. */
export function areaOutlines(
  regionIds: string[],
  regions: DrawingGeometry[],
  site: DrawingGeometry[],
): OutlineFeature[] {
  const own = regions.filter(({ id }) => id && regionIds.includes(id)).flatMap(featuresOf);
  const areas = site.flatMap(featuresOf).filter(({ geometry }) => geometry?.type === 'Polygon');
  return [...own.map((feature) => ({ ...feature, self: true })), ...areas];
}

/** What the view is fitted to: the markers. A drawing on which all lie at one place stays whole. */
export function viewOutlines(places: Place[], areas?: OutlineFeature[]): OutlineFeature[] {
  if (!areas) return new Set(places.map(String)).size > 1 ? [unseenRing(places)] : [];
  return places.length ? [{ ...unseenRing(places), _bound: true }, ...areas] : areas;
}

function unseenRing(places: Place[]): OutlineFeature {
  const ring = [...places, places[0]].map(([latitude, longitude]) => [longitude, latitude]);
  const options = { show: true, fill: false, weight: 0 };
  return { type: 'Feature', properties: {}, geometry: { type: 'Polygon', coordinates: [ring], options } };
}
