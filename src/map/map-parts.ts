/** Where the browser tests find the parts of a map. */
export const mapParts = {
  map: '.leaflet-container',
  drawing: '.leaflet-image-layer',
  marker: '.leaflet-marker-icon',
  outline: 'path.leaflet-interactive',
  popup: '.leaflet-popup',
  control: '.leaflet-control',
  /** A map during a zoom, and what the zoom moves. */
  zooming: '.leaflet-zoom-anim',
  zoomed: '.leaflet-zoom-animated',
};
