/*
 * Finds a picture for each problem of a document from two sources: photos filed under the
 * document's groups, and captures taken by electronic enforcement. The caller chooses how widely
 * to look for captures, in one engineering or the whole project, and passes that request to
 * `picturedProblems`, which joins everything. Pictures are optional: a failed listing of files or
 * captures made here counts as empty, while an error in reading the problems goes through to the
 * caller.
 */
import { catchError, concatMap, forkJoin, map, of, type Observable } from 'rxjs';
import { projectOf } from '@app/api/region-ids';
import type { DocumentServer } from '@app/api/station/document-server';
import { RegionType } from '@app/api/v2/organisation/region.model';
import type { Capture, DocumentProblem, EnforcementDocument } from '@app/api/v2/safety/enforcement.model';
import { DocumentClosureApi } from '../station/document-closure-api';
import { problemGroupStem } from '../station/file-groups';

export type IssuedDocument = Pick<EnforcementDocument, 'id' | 'planId' | 'engineeringId'>;

/** A problem may do without its picture. */
const orNone = <Row>(request: Observable<Row[] | null>) =>
  request.pipe(
    map((rows) => rows ?? []),
    catchError(() => of<Row[]>([])),
  );

/** What electronic enforcement took for a document's plan in one engineering. */
export const capturesIn = (server: DocumentServer, { planId }: IssuedDocument, engineeringId: string) =>
  orNone(server.get<Capture[]>('DailySuperviseElectron', { Bid: planId, ProjectId: engineeringId }));

/** The same in all engineerings of its project. */
export function capturesOfProject(server: DocumentServer, document: IssuedDocument): Observable<Capture[]> {
  const { engineeringId } = document;
  const query = {
    parentId: projectOf(engineeringId),
    regionType: RegionType.Stage,
    status: 62,
    fields: 'members,extends',
  };
  // The document's own engineering is put in front, and the set drops its second mention: own A
  // with regions A and B gives two requests, not three. It also means the list is never empty, so
  // `forkJoin` always has something to wait for, even if the regions could not be read.
  return orNone(server.get<{ id: string }[]>('regions', query)).pipe(
    map((regions) => [...new Set([engineeringId, ...regions.map(({ id }) => id)])]),
    concatMap((ids) => forkJoin(ids.map((id) => capturesIn(server, document, id)))),
    map((lists) => lists.flat()),
  );
}

/** The problems of a document, each with its photo or its capture as `url`. */
export function picturedProblems(
  server: DocumentServer,
  document: IssuedDocument,
  captures: Observable<Capture[]>,
  preferred: 'photo' | 'capture',
): Observable<DocumentProblem[]> {
  // Waits until all three have completed, so `captures` must emit and complete, or no problems
  // appear.
  return forkJoin([
    new DocumentClosureApi(server).problems(document.id),
    orNone(server.files(problemGroupStem(document, server.index), true)),
    captures,
  ]).pipe(
    map(([problems, files, taken]) =>
      problems.map((problem) => {
        // The dash keeps ids apart that end alike: a group ending in `-12` belongs to problem 12
        // and not to 2. Since the id must come last, `-1-zg` does not match problem 1 either. The
        // first match wins.
        const file = files.find(({ group }) => group.endsWith(`-${problem.sourceId}`));
        const fileId = taken.find(({ id }) => id === problem.electronId)?.fileId;
        const photo = file && server.address + file.url;
        const capture = fileId && server.contentAddress(fileId);
        // The other source steps in when the preferred one has nothing, and `url` stays undefined
        // when both are missing. It replaces any `url` the problem came with.
        return { ...problem, url: preferred === 'photo' ? photo || capture : capture || photo };
      }),
    ),
  );
}
