import { concatMap, firstValueFrom, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { LocalFiles } from '@app/core/local/local-files';
import type { Task, TaskQueue } from '@app/core/local/task-queue';
import { asking } from '@app/core/local/transfer/download-table';

type RegionPhoto = FileRecord & { regionId?: string };

/** The first photo of each record of a region, in a table that all regions share. */
export class FirstPhotos {
  readonly files: LocalFiles;

  constructor(
    readonly api: Api,
    enterpriseId: string,
    private readonly regionId: string,
    table: string,
  ) {
    this.files = new LocalFiles(api, enterpriseId, table);
  }

  /** A failed listing fails the task; a photo that cannot be fetched is passed over. */
  task(recordId: string, group: string, orderBy?: true): Task {
    return {
      id: recordId,
      ...asking(() => this.api.files.query(group, undefined, orderBy)),
      callback: ([first]: FileRecord[], queue: TaskQueue) => {
        if (first?.uniqueId) queue.append({ observe: this.fetch({ ...first, group }), onErrorResumeNext: true });
      },
    };
  }

  clear(): Promise<unknown> {
    return firstValueFrom(this.files.removeAll(({ regionId }: RegionPhoto) => regionId === this.regionId));
  }

  private fetch(photo: FileRecord): Observable<unknown> {
    return this.files.downUniqueFile(photo.uniqueId).pipe(
      concatMap(() => this.files.addOrUpdate<RegionPhoto>({ ...photo, regionId: this.regionId })),
      concatMap(() => this.files.removeAll(({ id, group }) => group === photo.group && id !== photo.id)),
    );
  }
}
