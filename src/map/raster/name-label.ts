import type L from 'leaflet';
import type { Raster } from './raster';

/** A name in the middle of an area. */
export function nameLabel(raster: Raster, name: string, place: L.LatLngExpression): L.Marker {
  const html = document.createElement('span');
  html.textContent = name;
  return raster.marker(place, { icon: raster.divIcon({ html, className: 'marker-layer', iconSize: [60, 26] }) });
}
