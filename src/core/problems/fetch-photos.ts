import { concatMap, defer, map, of, tap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { isOnServer, isVideo } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { isSent, type LocalFiles } from '../local/local-files';
import type { Task } from '../local/task-queue';
import { listOf } from '../local/transfer/download-table';
import { overGaps } from '../local/transfer/over-gaps';
import { photoTask, photoTasks } from '../local/transfer/photo-tasks';
import { inParts } from '../values/in-parts';

/** So many groups at least share a write of the table, which is written ten times at most. */
const GROUPS = 100;
const WRITES = 10;
/** The time limit of a request in milliseconds: so short an answer comes soon or never. */
const SILENCE = 60_000;

/**
 * Brings the server's photos of some groups to the phone, where the photo widgets look for them: the records first, since
 * a photo that has one shows while there is a connection, as videos do. What cannot be fetched is passed over, and fails
 * its task in the end.
 */
export function fetchPhotos(api: Api, files: LocalFiles, groups: string[]): Task[] {
  const all = [...new Set(groups)];
  const patiently = overGaps();
  const lacking = new Set<string>();
  const noteLacking = (records: FileRecord[]) => {
    for (const file of records) if (!isVideo(file) && !files.toLocal(file)) lacking.add(file.uniqueId);
  };
  const records = inParts(all, Math.max(GROUPS, Math.ceil(all.length / WRITES))).flatMap((part) => {
    const answers = new Map<string, FileRecord[]>();
    const ask = (group: string) =>
      listOf(api.files.query(group, undefined, undefined, undefined, { timeout: SILENCE })).pipe(
        tap((answer) => answers.set(group, answer)),
      );
    return [
      ...photoTasks(part, ask, patiently, all.length),
      photoTask(defer(() => keep(files, answers)).pipe(tap(noteLacking))),
    ];
  });
  const contents: Task = {
    observe: of(null),
    callback: (_, queue) =>
      queue.append(photoTasks([...lacking], (uniqueId) => files.downUniqueFile(uniqueId), queue.patiently)),
    share: records.length,
  };
  return [...records, contents];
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
