/*
 * Looks up the two file groups that a message's task names and yields both lists together; a group
 * without a name gives an empty list without a request.
 */
import { forkJoin, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { MessageExtends } from '@app/api/v2/messages/push.model';

export interface TaskFiles {
  bodyFiles: FileRecord[];
  files: FileRecord[];
}

export function filesOf(api: Api, { bodyFileGroup, filesGroup }: MessageExtends): Observable<TaskFiles> {
  const query = (group?: string) => (group ? api.files.query(group) : of([]));
  return forkJoin({ bodyFiles: query(bodyFileGroup), files: query(filesGroup) });
}
