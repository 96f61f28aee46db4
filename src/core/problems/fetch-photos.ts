import {
  catchError,
  concat,
  concatMap,
  defer,
  EMPTY,
  from,
  map,
  mergeMap,
  throwError,
  toArray,
  type Observable,
} from 'rxjs';
import type { Api } from '@app/api/api';
import { isOnServer, isVideo } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { isSent, type LocalFiles } from '../local/local-files';
import { PHOTOS } from '../local/models/drawings/fetch-drawings';
import type { Task } from '../local/task-queue';
import { listOf } from '../local/transfer/download-table';
import { isOtherUser } from '../user/same-user';
import { Velmor } from '../velmor';

/** So many groups at least share a write of the table, which is written ten times at most. */
const GROUPS = 100;
const WRITES = 10;
/** Under way at once. */
const REQUESTS = 6;

/**
 * Brings the server's photos of some groups to the phone, where the photo widgets look for them. What cannot be fetched
 * is passed over, and fails its task in the end; a photo whose record has come then shows while there is a connection,
 * as videos do.
 */
export function fetchPhotos(api: Api, files: LocalFiles, groups: string[]): Task[] {
  const all = [...new Set(groups)];
  const size = Math.max(GROUPS, Math.ceil(all.length / WRITES));
  const parts = Array.from({ length: Math.ceil(all.length / size) }, (_, index) =>
    all.slice(index * size, (index + 1) * size),
  );
  const answerOf = (group: string) =>
    listOf(defer(() => api.files.query(group))).pipe(map((answer) => [group, answer] as const));
  return parts.map((part) => {
    const failures: unknown[] = [];
    const passOver = <T>(work: Observable<T>): Observable<T> =>
      work.pipe(
        catchError((failure) => {
          if (isOtherUser(failure)) throw failure;
          failures.push(failure);
          return EMPTY;
        }),
      );
    const work = from(part).pipe(
      mergeMap((group) => answerOf(group).pipe(passOver), REQUESTS),
      toArray(),
      concatMap((answers) => keep(files, new Map(answers))),
      concatMap((kept) => kept.filter((file) => !isVideo(file))),
      mergeMap(({ uniqueId }) => files.downUniqueFile(uniqueId).pipe(passOver), REQUESTS),
    );
    const end = defer(() => (failures.length ? throwError(() => failures[0]) : EMPTY));
    return { id: PHOTOS + Velmor.uuid(), observe: concat(work, end), onErrorResumeNext: true };
  });
}

/** The server's record takes the place of the phone's own once that is sent, never before. */
function keep(files: LocalFiles, answers: Map<string, FileRecord[]>): Observable<FileRecord[]> {
  const isOutdated = (file: FileRecord) => {
    const answer = answers.get(file.group);
    if (!answer) return false;
    return isOnServer(file)
      ? !answer.some(({ uniqueId }) => uniqueId === file.uniqueId)
      : isSent(file) && answer.some(({ id }) => id === file.id);
  };
  return files.removeAll(isOutdated).pipe(
    concatMap(() => files.local.findAll((file) => !isOnServer(file))),
    map((own) => new Set(own.map(({ id }) => id))),
    map((own) => [...answers.values()].flat().filter(({ id }) => !own.has(id))),
    concatMap((records) => files.append(records.map(onServer))),
  );
}

/** Without the server's address a record would count as one that waits for its upload. */
const onServer = (file: FileRecord) =>
  isOnServer(file) ? file : { ...file, url: `/api/v2/files/${file.uniqueId}/content` };
