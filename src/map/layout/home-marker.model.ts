/** A project or company on a map. */
export interface HomeMarker<Tag = unknown> {
  /** The region's id, under which the page registers the marker's element with `mapRef`. */
  id: string;
  name: string;
  fullName?: string;
  latlng: [latitude: number, longitude: number];
  /** Hidden markers can still be searched. */
  show: boolean;
  status?: number | null;
  extends?: number | null;
  /** Markup of the app's own making for a vector map, in place of the name. */
  innerHTML?: string;
  tag?: Tag;
}
