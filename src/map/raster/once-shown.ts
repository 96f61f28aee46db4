import type L from 'leaflet';

/** Does at once what needs the map's size, or as soon as the map of a hidden page is shown. */
export function onceShown(map: L.Map, work: () => void): void {
  const { x, y } = map.getSize();
  if (x && y) work();
  else map.once('resize', () => onceShown(map, work));
}
