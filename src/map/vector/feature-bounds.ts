import type { Feature } from 'geojson';
import type { LngLatBounds } from 'maplibre-gl';
import type { Vector } from './vector';

/** The bounds of lines and of the outer rings of polygons; other shapes don't count. */
export function featureBounds(vector: Vector, features: Feature[]): LngLatBounds {
  const bounds = new vector.LngLatBounds();
  for (const { geometry } of features) {
    const positions =
      geometry?.type === 'LineString'
        ? geometry.coordinates
        : geometry?.type === 'Polygon'
          ? geometry.coordinates[0]
          : [];
    for (const position of positions) bounds.extend(position as [number, number]);
  }
  return bounds;
}
