import { groupedBy } from '@app/core/values/grouped-by';

/** A point as a report shows it on a drawing. */
export interface DrawnPoint {
  id: string;
  /** Missing where none was marked. */
  latlng?: [latitude: number, longitude: number];
  /** Its colour, and its shape or icon. */
  classes: Record<string, boolean>;
  isCamera: boolean;
  /** Stands below the marker. */
  label?: string;
  /** Names it where it can't be drawn. */
  name: string;
  /** "green", "yellow" or "red": markers of one layer may be joined into clusters. */
  layer?: string;
}

/** The results of each point, the points in the order of their first results. */
export function byPoint<Result extends { geomeryPointId?: string }>(results: readonly Result[]): [string, Result[]][] {
  const placed = results.filter(({ geomeryPointId }) => geomeryPointId);
  return groupedBy(placed, (one) => one.geomeryPointId!).map((group) => [group[0].geomeryPointId!, group]);
}
