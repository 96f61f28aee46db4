/*
 * Builds the style that a MapLibre map starts with. `mapStyle` takes a base for the coordinate
 * system from `baseSource`, stacks the layers of `baseLayers` and `projectLayers` on it and
 * declares empty GeoJSON sources for the project data. Base and layers meet in the source id
 * `composite`: `baseLayers` asks `baseSource` again and uses that id just when a source came back,
 * so both need the same type. Server addresses are read from `settings.maps` at each call.
 */
import type {
  FillExtrusionLayerSpecification,
  LayerSpecification,
  SourceSpecification,
  StyleSpecification,
} from 'maplibre-gl';
import { settings } from '@app/settings';
import { CoordType } from '../coordinates/coord-type';
import { onlineTiles } from '../online-tiles';

const ORANGE = 'rgba(250,107,65,1)';
/**
 * The lowest layer of each base, and the whole base when there is no tile source.
 */
const GROUND: LayerSpecification = { id: 'ground', type: 'background', paint: { 'background-color': '#eef1f3' } };

/**
 * A function, so that the sources don't share one data object. Layers may not name a source that
 * the style lacks, so these exist before there is anything to draw.
 */
const empty = (): SourceSpecification => ({ type: 'geojson', data: { type: 'FeatureCollection', features: [] } });

/** The vector map of the app: a base for the coordinate system, and on it the layers that pages fill with projects. */
export function mapStyle(type?: CoordType): StyleSpecification {
  const { tileServer, fontServer } = settings.maps;
  // May be `undefined`; spreading that below adds no `composite` key.
  const composite = baseSource(type);
  return {
    version: 8,
    name: 'Basic',
    center: [114.05092268521162, 22.545701436495776],
    zoom: 12.289499591605232,
    pitch: 0,
    bearing: 0,
    sources: {
      ...(composite && { composite }),
      'project-map': empty(),
      'project-area': empty(),
      'project-building': empty(),
      'project-building-progress': empty(),
      'project-building-line': empty(),
      'base-text': empty(),
    },
    ...(tileServer && { sprite: `${tileServer}/sprite/sprite` }),
    // Without a font server the phone's own fonts draw the labels.
    ...(fontServer && { glyphs: `${fontServer}/font/{range}.pbf?{fontstack}` }),
    layers: [...baseLayers(type), ...projectLayers()],
  };
}

/**
 * WGS84 gets vector tiles, Geode and Google get raster tiles. Another type, no type, or a type
 * without an address yields `undefined`.
 */
export function baseSource(type?: CoordType): SourceSpecification | undefined {
  if (type === CoordType.WGS84) {
    const { tileServer } = settings.maps;
    return tileServer ? { type: 'vector', tiles: [`${tileServer}/api/tile/{z}/{x}/{y}.vector.pbf`] } : undefined;
  }
  const address =
    type === CoordType.Geode
      ? onlineTiles.road(settings.maps.gcj02Tiles)
      : type === CoordType.Google && onlineTiles.plainRoad(settings.maps.roadTiles);
  // MapLibre doesn't fill in `{s}`, the subdomain placeholder of Leaflet addresses, so a fixed `1`
  // goes there. The size is stated because MapLibre assumes 512 for raster tiles.
  return address ? { type: 'raster', tileSize: 256, tiles: [address.replace('{s}', '1')] } : undefined;
}

export function baseLayers(type?: CoordType): LayerSpecification[] {
  const source = baseSource(type);
  if (!source) return [GROUND];
  if (source.type === 'raster') return [GROUND, { id: 'base', type: 'raster', source: 'composite' }];
  // Spread first into each layer, so that a layer can override it, as `road-label` does with its
  // `minzoom` of 13.
  const common = { source: 'composite', minzoom: 0 } as const;
  // The road width grows exponentially from 0.5 at zoom 8 to 16 at zoom 18: at zoom 13 it is about
  // 2.3, where a linear course would give 8.25.
  return [
    GROUND,
    { ...common, id: 'landuse', type: 'fill', 'source-layer': 'landuse', paint: { 'fill-color': '#dfead9' } },
    { ...common, id: 'water', type: 'fill', 'source-layer': 'water', paint: { 'fill-color': '#a9cbe6' } },
    { ...common, id: 'waterway', type: 'line', 'source-layer': 'waterway', paint: { 'line-color': '#a9cbe6' } },
    { ...common, id: 'building', type: 'fill', 'source-layer': 'building', paint: { 'fill-color': '#dcdad5' } },
    {
      ...common,
      id: 'road',
      type: 'line',
      'source-layer': 'road',
      layout: { 'line-cap': 'round', 'line-join': 'round' },
      paint: { 'line-color': '#fff', 'line-width': ['interpolate', ['exponential', 1.5], ['zoom'], 8, 0.5, 18, 16] },
    },
    {
      ...common,
      id: 'road-label',
      type: 'symbol',
      'source-layer': 'road_label',
      minzoom: 13,
      layout: { 'symbol-placement': 'line', 'text-field': '{name}', 'text-size': 12 },
      paint: { 'text-color': '#5d6b78', 'text-halo-color': '#fff', 'text-halo-width': 1 },
    },
    {
      ...common,
      id: 'place-label',
      type: 'symbol',
      'source-layer': 'place_label',
      layout: { 'text-field': '{name}', 'text-size': 14 },
      paint: { 'text-color': '#33414e', 'text-halo-color': '#fff', 'text-halo-width': 1 },
    },
  ];
}

/** Outlines, areas, buildings, building lines and texts of projects, from the lowest to the highest. */
export function projectLayers(): LayerSpecification[] {
  // With base height 0, progress 12 and height 30, the progress layer fills 0 to 12 and the
  // building layer 12 to 30. Without progress, `coalesce` falls back to `base_height` and the
  // building layer fills 0 to 30. With progress 30 its filter drops it, as 30 is not below 30.
  const extrusion = (base: string, height: string): FillExtrusionLayerSpecification['paint'] => ({
    'fill-extrusion-color': '#aaa',
    'fill-extrusion-height': ['get', height],
    'fill-extrusion-base': ['coalesce', ['get', base], ['get', 'base_height']],
    'fill-extrusion-opacity': 0.5,
  });
  // The filters on `active` compare a property by its name, so a line without it is in neither of
  // those two layers. The click layer is transparent but 18 wide, so that a query of rendered
  // features also finds a line from a little beside it.
  return [
    {
      id: 'project-layer',
      type: 'line',
      source: 'project-map',
      paint: { 'line-color': ORANGE, 'line-width': 2, 'line-dasharray': [2, 6] },
    },
    {
      id: 'project-area-layer1',
      type: 'line',
      source: 'project-area',
      paint: { 'line-color': ['get', 'lineColor'], 'line-width': 1 },
    },
    {
      id: 'project-area-layer2',
      type: 'fill',
      source: 'project-area',
      paint: { 'fill-color': ['get', 'color'] },
    },
    // What is built, and above it what is not: one volume inside the other would hide or tear it.
    {
      id: 'project-area-building-progress',
      type: 'fill-extrusion',
      source: 'project-building',
      filter: ['has', 'progress'],
      paint: extrusion('base_height', 'progress'),
    },
    {
      id: 'project-area-building',
      type: 'fill-extrusion',
      source: 'project-building',
      filter: ['any', ['!', ['has', 'progress']], ['<', ['get', 'progress'], ['get', 'height']]],
      paint: extrusion('progress', 'height'),
    },
    {
      id: 'project-building-line-active',
      type: 'line',
      source: 'project-building-line',
      filter: ['==', 'active', true],
      paint: { 'line-color': ORANGE, 'line-width': 3 },
    },
    {
      id: 'project-building-line-inactive',
      type: 'line',
      source: 'project-building-line',
      filter: ['==', 'active', false],
      paint: { 'line-color': ORANGE, 'line-width': 3, 'line-dasharray': [2, 2] },
    },
    {
      id: 'project-building-line-click',
      type: 'line',
      source: 'project-building-line',
      paint: { 'line-color': 'rgba(0,0,0,0)', 'line-width': 18 },
    },
    {
      id: 'base-text',
      type: 'symbol',
      source: 'base-text',
      layout: { 'text-field': '{name}', 'text-size': 14 },
      paint: { 'text-color': '#8e786a', 'text-halo-color': '#fff', 'text-halo-width': 1, 'text-halo-blur': 1 },
    },
  ];
}
