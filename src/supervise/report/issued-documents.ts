/*
 * Gathers the documents of one type from many projects into a single sorted list, and offers a
 * test for the period that callers apply afterwards. Each project is asked at the station its
 * `webIndex` points to, with a limit on how many run at once. The list comes out once, when the
 * last project has answered, and one failed request fails the whole.
 */
import { forkJoin, map, mergeAll, mergeMap, toArray, type Observable } from 'rxjs';
import type { DocumentServer } from '@app/api/station/document-server';
import { DocumentStatus, type EnforcementDocument, type SignProject } from '@app/api/v2/safety/enforcement.model';
import { dayOf, type DateRange } from '@app/widgets/dates/date-range';
import { DocumentClosureApi } from '../station/document-closure-api';

export type ReportLine = EnforcementDocument & { webIndex: number };

/**
 * Statuses are bits, so joining them with OR asks for them all in one request; bits 1 and 4, for
 * example, would give 5.
 */
const EVERY_STATUS = Object.values(DocumentStatus).reduce<number>((all, status) => all | status, 0);

/** Projects, each with two requests. */
const AT_ONCE = 4;

/**
 * A missing value counts as an empty string. As issue times are compared in reverse, undated
 * documents end up last.
 */
const compare = (one?: string, other?: string) => (one ?? '').localeCompare(other ?? '');

/** The documents of a type in the projects, the newest first. The stations know neither periods nor parts. */
export function issuedDocuments(
  stations: DocumentServer[],
  projects: Observable<SignProject[]>,
  type: number,
): Observable<ReportLine[]> {
  // Projects find their station through this map, so their `webIndex` must belong to one of the
  // stations passed in.
  const apis = new Map(stations.map((server) => [server.index, new DocumentClosureApi(server)]));
  return projects.pipe(
    mergeAll(),
    mergeMap(({ sourceId, webIndex }) => ofProject(apis.get(webIndex)!, sourceId, type), AT_ONCE),
    mergeAll(),
    toArray(),
    map((lines) =>
      lines.sort((one, other) => compare(other.issueTime, one.issueTime) || compare(one.code, other.code)),
    ),
  );
}

export function isIssuedIn({ startDate, endDate }: DateRange, { issueTime }: ReportLine): boolean {
  const day = dayOf(issueTime);
  // Both ends are inclusive and a missing end is open. The check on `day` keeps undated lines out
  // when there is just an end date, because an empty string compares as earlier than any date.
  return (!startDate || day >= startDate) && (!endDate || (!!day && day <= endDate));
}

/** Asked for by type, status 4 awaits its signed reply. Returned documents have the same code, and are to be rectified. */
function ofProject(station: DocumentClosureApi, EngSourceId: string, type: number): Observable<ReportLine[]> {
  // The second request names no type, so its answer is filtered by type here. A document found in
  // both answers is taken from the first, which avoids a double line.
  return forkJoin([
    station.documents({ EngSourceId, DocType: type, Status: EVERY_STATUS }),
    station.documents({ EngSourceId, Status: DocumentStatus.Returned }),
  ]).pipe(
    map(([typed, returned]) => [
      ...typed,
      ...returned
        .filter((document) => document.type === type && !typed.some(({ id }) => id === document.id))
        .map((document) => ({ ...document, status: DocumentStatus.ToRectify })),
    ]),
    map((documents) => documents.map((document) => ({ ...document, webIndex: station.server.index }))),
  );
}
