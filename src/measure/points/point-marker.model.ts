import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { ShapeTag } from '@app/map/markers/drawn-shapes';
import type { IMapMarker } from '@app/map/markers/map-marker.model';

/** What a marker stands for: its `dataType`. */
export const MarkerKind = { Point: 1, Camera: 2, Drawn: 3, Shape: 4 } as const;

export interface PointTag extends ShapeTag {
  type: 'task' | 'camera';
  /** Its place, as it is stored. */
  geo: DrawingGeometry;
  text?: string;
  /** The number of its group, as text. */
  title?: string;
  groupIndex?: number;
  /** The name of its group of targets, or its design values joined by ",". */
  extend?: string;
  /** It was not placed on this phone: it can't be moved, and stays when its values are deleted. */
  point?: boolean;
  /** A preset point of the measurement. */
  measure?: boolean;
  /** The target that a preset point was placed for. */
  targetId?: string;
  region?: Region;
  orderNo?: number;
  /** Percent. */
  finishedRate?: number;
  isNew?: boolean;
  removed?: boolean;
  /** The classes of its shape and colour, and the results that they were made for, a bit set. */
  r?: Record<string, boolean>;
  results?: number;
  /** The colour layer that it lies in. */
  l1?: string;
  /** How many of its targets are done: "3/4", and as a share. */
  p1?: string;
  share?: number;
  /** In the choose list: it has values on this phone; "已完成" when the server has it complete. */
  checked?: boolean;
  tit?: string;
}

/** A measuring point, camera point, line or area; in the choose list a pile. */
export interface PointMarker extends IMapMarker<PointTag> {
  drawingId?: string;
  dataType: number;
  status: { selected: boolean; editing: boolean; current: boolean };
}
