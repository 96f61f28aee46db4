import type L from 'leaflet';

/*
 * Leaflet places a marker by a 3D transform, for which the browser gives it a layer of its own. That suits a pinch, but
 * hundreds of layers make every frame slow, also one that only shows a typed digit.
 */

export function flatten({ style }: HTMLElement): void {
  style.transform = style.transform.replace(/translate3d\(([^,]+),([^,]+),[^)]+\)/, 'translate($1,$2)');
}

/** Flattens the markers each time that a zoom has placed them anew. */
export function flattenAtRest(map: L.Map): void {
  const flattenAll = () => map.getContainer().querySelectorAll<HTMLElement>('.qv-marker').forEach(flatten);
  // The markers hear these events after the map.
  map.on('zoomend viewreset', () => queueMicrotask(flattenAll));
}
