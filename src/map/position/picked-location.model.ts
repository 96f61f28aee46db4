/** A place that the user picked, or that the search proposes. */
export interface PickedLocation {
  /** In degrees, the longitude first: "114.05,22.54". */
  location: string;
  /** The address, or of a proposed place its district. */
  district?: string;
  name?: string;
}
