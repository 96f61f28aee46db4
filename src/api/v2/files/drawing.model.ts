/** What stands in the place of a drawing's id where there is no drawing file. */
export const Drawing = {
  /** In queries: every drawing. */
  All: 'all',
  /** The map of all projects and buildings. */
  World: 'world',
  /** The site maps of the projects. */
  Sites: 'epc-project-map',
} as const;

/** A point or an area on a drawing. */
export interface DrawingGeometry {
  /** A shape on the world map has the id of the region that it outlines. Null asks to empty the group. */
  id: string | null;
  uniqueId: string;
  group: string;
  /** GeoJSON text, or a marker's latitude and longitude joined by ",". */
  geometry: string | null;
  aliasName?: string;
  /** The value given to a preset point. */
  extend?: string;
  /** 1 a measuring point, 2 a camera point, 3 a line or an area. */
  dataType?: number;
  orderNo?: number;
}
