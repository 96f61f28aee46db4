import type L from 'leaflet';
import type { MapView } from '../layout/map-layout.directive';

/** Goes back to the last view, or to the one from which the present zoom was reached. It leaves the list with all after it. */
export function restoreView(map: L.Map | undefined, views: MapView[], last = false): void {
  if (!map || !views.length) return;
  const deeper = last ? -1 : views.findIndex(({ zoom }) => zoom > map.getZoom());
  const position = deeper < 0 ? views.length - 1 : Math.max(deeper - 1, 0);
  const [{ latlng, zoom }] = views.splice(position);
  map.setView(latlng, zoom);
}
