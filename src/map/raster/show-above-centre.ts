import type L from 'leaflet';

/** Moves the view so that a place stands 100 pixels above the centre, clear of what the page shows below. */
export function showAboveCentre(map: L.Map, place: L.LatLngExpression): void {
  map.setView(map.unproject(map.project(place).add([0, 100])), map.getZoom());
}
