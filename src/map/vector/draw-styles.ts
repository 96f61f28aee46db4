/*
 * Builds the list of styles that the drawing control uses for points, lines and areas while they
 * are drawn, selected or fixed. Builders for fills, lines, circles and icons add the geometry type
 * to the filters they are given. The filters read properties the control sets on its features, so
 * the same shape changes its look when its state changes. Order matters, because later styles are
 * painted over earlier ones.
 */
import type { FilterSpecification, LayerSpecification } from 'maplibre-gl';

const ORANGE = '#fbb03b';
const GREY = '#404040';

/**
 * The control stores this state as text, so a comparison with the boolean false would not match.
 */
const inactive: FilterSpecification = ['==', 'active', 'false'];
const active: FilterSpecification = ['==', 'active', 'true'];
const editable: FilterSpecification = ['!=', 'mode', 'static'];
const fixed: FilterSpecification = ['==', 'mode', 'static'];
const isType = (type: string): FilterSpecification => ['==', '$type', type];
const isPart = (meta: string): FilterSpecification => ['==', 'meta', meta];
/**
 * Midpoints are points too. Without this an active style for points would also cover the small
 * handles between two corners.
 */
const noMidpoint: FilterSpecification = ['!=', 'meta', 'midpoint'];

/** A layer before the drawing control gives it its sources. */
type Style = LayerSpecification extends infer Layer ? (Layer extends unknown ? Omit<Layer, 'source'> : never) : never;

/**
 * A shape must pass every filter in the list. No source is named, since the control supplies its
 * own.
 */
const style = (id: string, type: string, filters: FilterSpecification[], paint: object, layout: object = {}) =>
  ({ id, type, filter: ['all', ...filters], paint, layout }) as Style;

/**
 * The defaults suit shapes being edited; fixed ones pass grey and an opacity of 0.1.
 */
const fill = (id: string, filters: FilterSpecification[], color = ORANGE, opacity = 0.5) =>
  style(id, 'fill', [isType('Polygon'), ...filters], {
    'fill-color': color,
    'fill-outline-color': color,
    'fill-opacity': opacity,
  });

/**
 * Dashes are measured in line widths: at width 2, [0.2, 2] gives strokes of 0.4 and gaps of 4
 * pixels, which the round caps turn into dots. Without `dashes` the property is left out and the
 * line is solid.
 */
const line = (id: string, type: string, filters: FilterSpecification[], color = ORANGE, dashes?: number[]) =>
  style(
    id,
    'line',
    [isType(type), ...filters],
    { 'line-color': color, 'line-width': 2, ...(dashes && { 'line-dasharray': dashes }) },
    { 'line-cap': 'round', 'line-join': 'round' },
  );

/**
 * Two circles make a ring: a corner is a white one of radius 5 under an orange one of radius 3,
 * which leaves a white edge of 2.
 */
const circle = (id: string, filters: FilterSpecification[], radius: number, color: string) =>
  style(id, 'circle', [isType('Point'), ...filters], { 'circle-radius': radius, 'circle-color': color });

/**
 * The size is interpolated between the stops, so it is 2.25 at zoom 15. Overlap is allowed because
 * an icon would otherwise be hidden where it collides with another symbol. The image is a default
 * that a page can replace on the finished layer.
 */
const icon = (id: string, filters: FilterSpecification[]) =>
  style(
    id,
    'symbol',
    [isType('Point'), ...filters],
    {},
    {
      'icon-image': 'xfs',
      'icon-size': ['interpolate', ['linear'], ['zoom'], 12, 2, 18, 2.5, 22, 3],
      'icon-allow-overlap': true,
    },
  );

/** How shapes look while they are drawn on a vector map. */
export const drawStyles: Style[] = [
  fill('gl-draw-polygon-fill-inactive', [inactive, editable]),
  fill('gl-draw-polygon-fill-active', [active]),
  circle('gl-draw-polygon-midpoint', [isPart('midpoint')], 3, ORANGE),
  line('gl-draw-polygon-stroke-inactive', 'Polygon', [inactive, editable]),
  line('gl-draw-polygon-stroke-active', 'Polygon', [active], ORANGE, [0.2, 2]),
  line('gl-draw-line-inactive', 'LineString', [inactive, editable]),
  line('gl-draw-line-active', 'LineString', [active], ORANGE, [0.2, 2]),
  style(
    'gl-draw-line-text',
    'symbol',
    [isType('LineString')],
    { 'text-color': 'rgba(250,107,65,1)', 'text-halo-color': '#fff', 'text-halo-width': 1, 'text-halo-blur': 1 },
    { 'symbol-placement': 'line', 'text-field': '{user_name}', 'text-size': 12 },
  ),
  circle('gl-draw-polygon-and-line-vertex-stroke-inactive', [isPart('vertex'), editable], 5, '#fff'),
  circle('gl-draw-polygon-and-line-vertex-inactive', [isPart('vertex'), editable], 3, ORANGE),
  icon('gl-draw-point-inactive', [inactive, isPart('feature'), editable]),
  circle('gl-draw-point-stroke-active', [active, noMidpoint], 15, '#fff'),
  fill('gl-draw-polygon-fill-static', [fixed], GREY, 0.1),
  line('gl-draw-polygon-stroke-static', 'Polygon', [fixed], GREY),
  line('gl-draw-line-static', 'LineString', [fixed], GREY),
  icon('gl-draw-point-active', [active, noMidpoint]),
  icon('gl-draw-point-static', [fixed]),
];
