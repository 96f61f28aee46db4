/**
 * Types the drawing module so that its control fits where MapLibre takes an `IControl`. It emits
 * no code: a signature here has to match the library by hand.
 */
declare module '@mapbox/mapbox-gl-draw' {
  import type { Feature, FeatureCollection } from 'geojson';
  import type { IControl, Map } from 'maplibre-gl';

  /** The drawing control, as far as the app uses it. */
  export default class DrawControl implements IControl {
    static constants: { classes: Record<string, string> };
    constructor(options: object);
    onAdd(map: Map): HTMLElement;
    onRemove(map: Map): void;
    add(shape: Feature | FeatureCollection): string[];
    deleteAll(): this;
    changeMode(mode: 'simple_select' | 'draw_point' | 'draw_line_string' | 'draw_polygon'): this;
  }
}
