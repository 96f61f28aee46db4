import { concatMap, defer, from, map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { isOnServer, isVideo } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { isSent, type LocalFiles } from '../local/local-files';
import type { Task } from '../local/task-queue';
import { listOf } from '../local/transfer/download-table';

/**
 * Brings the server's photos of some groups to the phone, where the photo widgets look for them. What cannot be fetched
 * is passed over; a photo whose record has come then shows while there is a connection, as videos do.
 */
export function fetchPhotos(api: Api, files: LocalFiles, groups: string[]): Task[] {
  return [...new Set(groups)].map((group) => ({
    observe: listOf(defer(() => api.files.query(group))).pipe(
      concatMap((answer) => keep(files, group, answer)),
      concatMap((kept) => from(kept.filter((file) => !isVideo(file)))),
      concatMap(({ uniqueId }) => files.downUniqueFile(uniqueId)),
    ),
    onErrorResumeNext: true,
  }));
}

/** The server's record takes the place of the phone's own once that is sent, never before. */
function keep(files: LocalFiles, group: string, answer: FileRecord[]): Observable<FileRecord[]> {
  const [ids, contents] = [new Set(answer.map(({ id }) => id)), new Set(answer.map(({ uniqueId }) => uniqueId))];
  const isOutdated = (file: FileRecord) =>
    file.group === group && (isOnServer(file) ? !contents.has(file.uniqueId) : isSent(file) && ids.has(file.id));
  return files.removeAll(isOutdated).pipe(
    concatMap(() => files.findAll((file) => !isOnServer(file))),
    map((own) => answer.filter(({ id }) => !own.some((file) => file.id === id))),
    concatMap((records) => files.append(records.map(onServer))),
  );
}

/** Without the server's address a record would count as one that waits for its upload. */
const onServer = (file: FileRecord) =>
  isOnServer(file) ? file : { ...file, url: `/api/v2/files/${file.uniqueId}/content` };
