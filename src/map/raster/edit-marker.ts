import type L from 'leaflet';

/** What the map tells with "draw:saving" when a dragged marker has been put down. */
export interface DrawSavingEvent extends L.LeafletEvent {
  layer: L.Marker & { id?: string };
}

/** Lets a marker be dragged, or no longer. */
export function editMarker(marker: L.Marker, isOn: boolean): void {
  marker.off('dragend', save);
  marker.getElement()?.classList.toggle('velmor-marker-draggable', isOn);
  if (isOn) {
    marker.on('dragend', save);
    marker.dragging?.enable();
  } else marker.dragging?.disable();
}

function save({ target }: L.LeafletEvent): void {
  const marker = target as L.Marker & { _map?: L.Map };
  marker._map?.fire('draw:saving', { layer: marker });
}
