import L from 'leaflet';
import type { Feature, Geometry } from 'geojson';

/** How a shape is drawn: the library's path options, and for a point its icon, ready or described. */
export interface ShapeOptions extends L.PathOptions {
  /** The outline keeps its own style and is not drawn dashed. */
  show?: boolean;
  /** Percent of the work on an area that is done. */
  progres?: number;
  icon?: L.Icon | L.IconOptions;
}

/** A feature with its drawing style, which lies on the feature, on its geometry, or on both. */
export interface StyledFeature extends Omit<Feature, 'geometry' | 'type'> {
  type: string;
  geometry: Geometry & { options?: ShapeOptions };
  options?: ShapeOptions;
}

/** The map layer of a feature; nothing for one that cannot be drawn. */
export function geometryLayer(feature: StyledFeature, style: ShapeOptions = {}): L.Layer | undefined {
  const options = { ...feature.options, ...feature.geometry?.options, ...style };
  const pointToLayer = (_: unknown, latLng: L.LatLng) => L.marker(latLng, iconOf(options.icon));
  try {
    return L.GeoJSON.geometryToLayer(feature as Feature, { ...options, pointToLayer } as L.GeoJSONOptions) ?? undefined;
  } catch {
    return undefined;
  }
}

function iconOf(icon?: L.Icon | L.IconOptions): L.MarkerOptions {
  if (icon instanceof L.Icon) return { icon };
  return icon?.iconUrl ? { icon: L.icon(icon) } : {};
}
