import { maplibreGL } from '@maplibre/maplibre-gl-leaflet';

/** A vector map as a layer of a raster map. */
export const vectorLayer = maplibreGL;
export type VectorLayer = typeof vectorLayer;
