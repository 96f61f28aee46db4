/*
 * Describes how regions look on a vector map, as a list of layers over one GeoJSON source. Small
 * builders make areas, lines and labels, and a filter on the properties of a feature decides which
 * layers show it. Features must therefore carry `regionType`, `regionTextType`, `name` or `icon`
 * before they enter the source. Layers later in the list lie on top.
 */
import type { ExpressionSpecification, FilterSpecification, LayerSpecification } from 'maplibre-gl';

const ORANGE = 'rgba(250,107,65,1)';

/** What the shapes of a region are on the maps of engineerings. */
const Shape = { Building: 131072, Landscape: 65536, Road: 32768, Segment: 262144 } as const;

/**
 * The comparison is strict: a type stored as text does not match the number.
 */
const is = (field: string, type: number): FilterSpecification => ['==', ['get', field], type];
/**
 * Grows evenly up to zoom 22 and stays constant outside the two stops. A line from 4 at zoom 12 to
 * 20 at zoom 22 is 12 wide at zoom 17.
 */
const growing = (zoom: number, from: number, to: number): ExpressionSpecification => [
  'interpolate',
  ['linear'],
  ['zoom'],
  zoom,
  from,
  22,
  to,
];

/**
 * The opacity multiplies that of the colours: the inside ends at 0.15 × 0.6 = 0.09, the outline at
 * 0.6.
 */
const area = (id: string, type: number): LayerSpecification => ({
  id,
  type: 'fill',
  source: 'regions',
  filter: is('regionType', type),
  paint: { 'fill-color': 'rgba(250,107,65,0.15)', 'fill-outline-color': ORANGE, 'fill-opacity': 0.6 },
});

const way = (id: string, type: number): LayerSpecification => ({
  id,
  type: 'line',
  source: 'regions',
  filter: is('regionType', type),
  paint: { 'line-color': ORANGE, 'line-width': growing(12, 4, 20), 'line-opacity': 0.3 },
});

const name = (id: string, filter: FilterSpecification, isOnLine = false): LayerSpecification => ({
  id,
  type: 'symbol',
  source: 'regions',
  filter,
  layout: { 'text-field': '{name}', 'text-size': 12, 'symbol-placement': isOnLine ? 'line' : 'point' },
  paint: { 'text-color': ORANGE, 'text-halo-color': '#fff', 'text-halo-blur': 1, 'text-halo-width': 1 },
});

/** The layers that show a region and what was marked on it, over the source "regions". */
export const regionLayers: LayerSpecification[] = [
  area('building', Shape.Building),
  name('region-building-text', is('regionTextType', Shape.Building)),
  area('landscape', Shape.Landscape),
  name('region-landscape-text', is('regionTextType', Shape.Landscape)),
  way('road', Shape.Road),
  name('region-road-text', is('regionType', Shape.Road), true),
  way('segment', Shape.Segment),
  name('region-segment-text', is('regionType', Shape.Segment), true),
  {
    id: 'romoteGeo',
    type: 'symbol',
    source: 'regions',
    filter: ['all', ['has', 'icon'], ['!', ['in', ['get', 'icon'], ['literal', ['polygon', 'line']]]]],
    layout: { 'icon-image': '{icon}', 'icon-size': growing(18, 0.5, 2) },
  },
];
