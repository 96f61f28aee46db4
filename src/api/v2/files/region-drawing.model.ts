/** The drawing type of a house layout (户型). */
export const LAYOUT_DRAWING = 'layout';

/** A region on a drawing. */
export interface RegionDrawing {
  name: string;
  /** The file of the drawing. */
  drawingId: string;
  drawingTypeId: string;
  regionId: string;
  /** The region's outline as GeoJSON text: a feature or a list of features. */
  polygon: string | null;
}

/** A room on the drawing of its house layout. */
export interface LayoutDrawing {
  drawingId: string;
  drawingTypeId: string;
  houseId: string;
  regionId: string;
  polygon: string | null;
}

/** Which house layout a region has. */
export interface RegionLayout {
  houseId: string;
  regionId: string;
}
