/*
 * Keeps the file records of the targets of one type in a local table and the files themselves in a
 * separate store. A download first replaces the records, then queues the files they name.
 */
import { concatMap, defer, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { LocalFiles } from '@app/core/local/local-files';
import { LocalTable } from '@app/core/local/local-table';
import type { Task } from '@app/core/local/task-queue';
import { listOf } from '@app/core/local/transfer/download-table';
import { fileTask } from '@app/core/local/transfer/file-task';

/** The attachments of the targets of a type, such as pictures of how to measure. */
export class LocalTargetFileContainers extends LocalTable<FileRecord> {
  readonly files: LocalFiles;
  private readonly group: string;

  constructor(
    private readonly api: Api,
    enterpriseId: string,
    type: number,
  ) {
    super(`local_target_fileContailers_${type}`);
    this.files = new LocalFiles(api, enterpriseId);
    // A prefix for the groups of the type: the download queries with it, and ofTarget appends the
    // target id, so type 2 and target T give targets-2-attach-T.
    this.group = `targets-${type}-attach-`;
  }

  ofTarget(targetId: string): Observable<FileRecord[]> {
    return this.findAll(({ group }) => group === this.group + targetId);
  }

  download(): Task<FileRecord[]> {
    return {
      observe: listOf(defer(() => this.api.files.query(this.group, true))).pipe(concatMap((files) => this.set(files))),
      callback: (files, queue) => {
        // Records can share a uniqueId, so the set queues each file once.
        for (const uniqueId of new Set(files.map((file) => file.uniqueId)))
          if (uniqueId) queue.append(fileTask(queue, this.files.downUniqueFile(uniqueId)));
      },
    };
  }
}
