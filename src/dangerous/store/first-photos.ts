import { concatMap, defer, firstValueFrom, of, tap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { LocalFiles } from '@app/core/local/local-files';
import type { Task, TaskQueue } from '@app/core/local/task-queue';
import { asking } from '@app/core/local/transfer/download-table';
import { photoTask, photoTasks } from '@app/core/local/transfer/photo-tasks';
import { inParts } from '@app/core/values/in-parts';

/** The records whose photos are kept in one write of the table. */
const RECORDS = 250;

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

  /**
   * Takes the id of each record with the group of its photos. A failed listing fails its task; a photo that cannot be
   * fetched is passed over.
   */
  tasks(records: [id: string, group: string][], orderBy?: true): Task[] {
    return inParts(records, RECORDS).flatMap((part) => {
      const found: FileRecord[] = [];
      const listings = part.map(([id, group]): Task<FileRecord[]> => ({
        id,
        ...asking(() => this.api.files.query(group, undefined, orderBy)),
        callback: ([first]) => void (first?.uniqueId && found.push({ ...first, group })),
      }));
      const contents: Task = {
        observe: of(null),
        callback: (_, queue) => queue.append(this.fetch(found, queue)),
        share: listings.length,
      };
      return [...listings, contents];
    });
  }

  clear(): Promise<unknown> {
    return firstValueFrom(this.files.removeAll(({ regionId }: RegionPhoto) => regionId === this.regionId));
  }

  private fetch(photos: FileRecord[], { patiently }: TaskQueue): Task[] {
    const come = new Set<string>();
    const fetch = (uniqueId: string) => this.files.downUniqueFile(uniqueId).pipe(tap(() => come.add(uniqueId)));
    const contents = photoTasks([...new Set(photos.map(({ uniqueId }) => uniqueId))], fetch, patiently);
    return [...contents, photoTask(defer(() => this.keep(photos.filter(({ uniqueId }) => come.has(uniqueId)))))];
  }

  private keep(photos: FileRecord[]): Observable<unknown> {
    const firstOf = new Map(photos.map(({ group, id }) => [group, id]));
    return this.files
      .append(photos.map((photo): RegionPhoto => ({ ...photo, regionId: this.regionId })))
      .pipe(concatMap(() => this.files.removeAll(({ group, id }) => firstOf.has(group) && firstOf.get(group) !== id)));
  }
}
