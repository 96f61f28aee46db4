import type L from 'leaflet';
import type { StyledFeature } from '../raster/geometry-layer';

/** A record that a map shows as a shape. */
export interface MapRecord {
  id: string;
  name?: string;
  /** Its shape. A record without one isn't drawn. */
  geoData?: StyledFeature;
  /** The record has files; its icon is orange. */
  file?: boolean;
  /** Set when the record is selected: its layer on the map. */
  tag?: L.Layer;
}
