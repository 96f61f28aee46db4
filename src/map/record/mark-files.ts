import type L from 'leaflet';

/** Shows on a point's icon that the point has files. */
export function markFiles(point?: L.Layer): void {
  const icon = (point as L.Marker | undefined)?.getElement();
  // The pictures of most icons cover the background, so the colour also surrounds them.
  const color = '#FF8D12';
  Object.assign(icon?.style ?? {}, { backgroundColor: color, borderRadius: '14px', boxShadow: `0 0 0 4px ${color}` });
}
