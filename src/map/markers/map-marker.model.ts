import type L from 'leaflet';

/** A marker of a map. The page makes it and keeps it; its element is the icon. */
export interface IMapMarker<Tag extends object = any> {
  id: string;
  /** Latitude and longitude, on a drawing those of its flat map. */
  latlng: [latitude: number, longitude: number];
  /** In pixels, 30 by 30 when missing. */
  iconSize?: [width: number, height: number];
  /** The point of the icon that stands on the position, its centre when missing. */
  iconAnchor?: [x: number, y: number];
  el?: HTMLElement;
  /** The page's own data. The map adds its marker as `mk`. */
  tag: Tag & { mk?: L.Marker };
  /** "green", "yellow" or "red", whose markers may be joined into clusters; any other is the plain layer. */
  layer?: string;
  status?: any;
  dataType?: number;
}

/** A tap on the bare map, or a marker that was dragged and put down. */
export interface MapPlace {
  latlng: [latitude: number, longitude: number];
  /** Only of a dragged marker. */
  id?: string;
  status: object;
  dataType?: number;
}

export type MapOperateEvent =
  /** `beside` is where a marker was touched outside its visible circle, which is smaller than what answers a thumb. */
  | { cmd: 'click'; marker: IMapMarker | MapPlace; beside?: MapPlace }
  | { cmd: 'move'; marker: MapPlace }
  | { cmd: 'editing' | 'edited'; marker: IMapMarker };
