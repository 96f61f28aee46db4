import { concatMap, forkJoin, from, map, mergeAll, mergeMap, toArray, type Observable } from 'rxjs';
import type { DocumentServer } from '@app/api/station/document-server';
import { DocumentStatus, type EnforcementDocument } from '@app/api/v2/safety/enforcement.model';
import { dayOf, type DateRange } from '@app/widgets/dates/date-range';
import { DocumentClosureApi } from '../station/document-closure-api';

export type ReportLine = EnforcementDocument & { webIndex: number };

const EVERY_STATUS = Object.values(DocumentStatus).reduce<number>((all, status) => all | status, 0);

const compare = (one?: string, other?: string) => (one ?? '').localeCompare(other ?? '');

/** The documents of a type in the user's projects, the newest first. The stations know no periods, so all are fetched. */
export function issuedDocuments(stations: DocumentServer[], type: number, period: DateRange): Observable<ReportLine[]> {
  const { startDate, endDate } = period;
  const isInPeriod = ({ issueTime }: ReportLine) => {
    const day = dayOf(issueTime);
    return (!startDate || day >= startDate) && (!endDate || (!!day && day <= endDate));
  };
  return from(stations.filter(({ index }) => index >= 0)).pipe(
    mergeMap((server) => {
      const station = new DocumentClosureApi(server);
      return station.projects().pipe(
        mergeAll(),
        concatMap(({ sourceId }) => ofProject(station, sourceId, type)),
      );
    }),
    mergeAll(),
    toArray(),
    map((lines) =>
      lines
        .filter(isInPeriod)
        .sort((one, other) => compare(other.issueTime, one.issueTime) || compare(one.code, other.code)),
    ),
  );
}

/** Asked for by type, status 4 awaits its signed reply. Returned documents have the same code, and are to be rectified. */
function ofProject(station: DocumentClosureApi, EngSourceId: string, type: number): Observable<ReportLine[]> {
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
