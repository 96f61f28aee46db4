import type { IMapMarker } from '@app/map/markers/map-marker.model';

export type PresetMarker = IMapMarker<{
  type: 'task';
  /** The part of the house. */
  text?: string;
  /** The server has the point: only some roles may change it. */
  old?: boolean;
  isNew?: boolean;
}>;
