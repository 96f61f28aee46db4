/** A place on a drawing, such as a pile, with what has been accepted of it. */
export interface Pile {
  geomeryPointId?: string;
  regionId?: string;
  libraryId?: string;
  name?: string;
  /** The items that have been accepted, and those that there are. */
  targetTotal?: number | null;
  targetNumber1?: number | null;
  /** The ids of those that have been accepted. */
  targetIds?: string[];
  drawingId: string;
  lat?: number | string;
  lng?: number | string;
  /** Its shape as GeoJSON text, when it is more than a point. */
  geoData?: string | null;
}
