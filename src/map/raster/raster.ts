import L from 'leaflet';
import styles from 'leaflet/dist/leaflet.css' with { loader: 'text' };
import { addStyles } from '../add-styles';
import { clusterGroup } from './cluster-group';
import { editMarker } from './edit-marker';
import { elementControl } from './element-control';
import { geometryLayer } from './geometry-layer';

addStyles(styles);
const html = '<i role="img" aria-label="位置"></i>';
L.Marker.mergeOptions({ icon: L.divIcon({ className: 'map-pin', html, iconSize: [25, 35], iconAnchor: [13, 35] }) });

/** The map library with what the app adds to it. */
export const raster = Object.assign(L, {
  /** The flat system of drawings: one pixel a degree at zoom 0, latitude falling downwards. */
  VelmorCRS: L.CRS.Simple,
  clusterGroup,
  editMarker,
  elementControl,
  geometryLayer,
});

export type Raster = typeof raster;
