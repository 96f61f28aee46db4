/*
 * Narrows the stations' projects to those that the held packages contain, by matching source ids.
 * One failing station fails the whole result.
 */
import { forkJoin, map, type Observable } from 'rxjs';
import type { DocumentServer } from '@app/api/station/document-server';
import type { SignProject } from '@app/api/v2/safety/enforcement.model';
import type { PackageProject } from '@app/core/local/packages/package.model';
import { DocumentClosureApi } from './document-closure-api';

/** Those of the packages for which a station keeps documents. A station lists all that it supervises. */
export function engineeringsWithDocuments(
  stations: DocumentServer[],
  packages: Observable<PackageProject[]>,
): Observable<SignProject[]> {
  // A negative index marks a server that matches no configured station, so there is nothing to
  // ask.
  const asked = stations.filter(({ index }) => index >= 0);
  const projects = forkJoin(asked.map((server) => new DocumentClosureApi(server).projects()));
  return forkJoin([projects, packages]).pipe(
    map(([lists, held]) => {
      // Stations write the ids with a prefix: a package's child 12 matches their 'GC12'.
      const sourceIds = new Set(held.flatMap(({ children }) => children.map(({ sourceId }) => `GC${sourceId}`)));
      return lists.flat().filter(({ sourceId }) => sourceIds.has(sourceId));
    }),
  );
}
