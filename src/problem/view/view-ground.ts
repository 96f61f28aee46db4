import { concatMap, forkJoin, map, of, type Observable } from 'rxjs';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { DrawingTable } from '@app/core/local/models/drawings/drawing-table';
import type { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import type { OutlineFeature } from '@app/map/markers/map-markers.directive';
import { placeOf } from '@app/map/raster/drawing-plane';
import { areaOutlines } from './view-outlines';

/** What lies under the markers of a region. */
export interface Ground {
  /** The local address of the drawing. */
  pic?: string;
  /** Set when the markers lie on the earth instead. */
  areas?: OutlineFeature[];
}

/**
 * The drawing on which the latest problem was marked, or else the region's. In a stage with outlines on the earth it is
 * the map, unless the problem was marked on a drawing, whose latitudes fall from 0 and would mean nothing there.
 */
export function readGround(
  { drawings, reigonArealLocal, mapAreaLocal }: LocalProblemOffline,
  path: { id: string }[],
  problems: ProblemResult[],
  isMap?: boolean,
): Observable<Ground> {
  const latest = problems.toSorted((one, other) => String(other.creationTime).localeCompare(String(one.creationTime)));
  const last = latest.find((problem) => placeOf(problem)) ?? latest[0];
  const { files } = drawings;
  const addressOf = (drawingId?: string) => (drawingId && files.toLocal(drawingId)) || undefined;
  const region = path.at(-1);
  const ofRegion = region
    ? drawings.upFrom(region.id).pipe(map((all) => addressOf(DrawingTable.query(all, region)?.drawingId)))
    : of(undefined);
  const picture = files.findAll().pipe(
    map(() => addressOf(last?.drawingId)),
    concatMap((pic) => (pic ? of(pic) : ofRegion)),
  );
  return forkJoin([picture, reigonArealLocal.findAll(), mapAreaLocal.findAll()]).pipe(
    map(([pic, regions, site]) => {
      const isOnEarth = isMap && Number(last?.lat) > 0;
      const ids = path.map(({ id }) => id);
      return { pic, areas: isOnEarth ? areaOutlines(ids, regions, site) : undefined };
    }),
  );
}
