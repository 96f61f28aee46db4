import {
  catchError,
  concatMap,
  defer,
  EMPTY,
  firstValueFrom,
  from,
  map,
  mergeMap,
  toArray,
  type Observable,
} from 'rxjs';
import type { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { LocalFiles } from '@app/core/local/local-files';
import type { Task } from '@app/core/local/task-queue';
import { asking } from '@app/core/local/transfer/download-table';

/** The records whose photos are kept in one write of the table, and the photos under way at once. */
const RECORDS = 250;
const REQUESTS = 6;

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
    const parts = Array.from({ length: Math.ceil(records.length / RECORDS) }, (_, index) =>
      records.slice(index * RECORDS, (index + 1) * RECORDS),
    );
    return parts.flatMap((part) => {
      const found: FileRecord[] = [];
      const listings = part.map(([id, group]): Task<FileRecord[]> => ({
        id,
        ...asking(() => this.api.files.query(group, undefined, orderBy)),
        callback: ([first]) => void (first?.uniqueId && found.push({ ...first, group })),
      }));
      return [...listings, { observe: defer(() => this.fetch(found)), onErrorResumeNext: true }];
    });
  }

  clear(): Promise<unknown> {
    return firstValueFrom(this.files.removeAll(({ regionId }: RegionPhoto) => regionId === this.regionId));
  }

  private fetch(photos: FileRecord[]): Observable<unknown> {
    const contents = new Set(photos.map(({ uniqueId }) => uniqueId));
    const fetched = (uniqueId: string) =>
      this.files.downUniqueFile(uniqueId).pipe(
        map(() => uniqueId),
        catchError(() => EMPTY),
      );
    return from(contents).pipe(
      mergeMap(fetched, REQUESTS),
      toArray(),
      map((ids) => photos.filter(({ uniqueId }) => ids.includes(uniqueId))),
      map((kept) => kept.map((photo): RegionPhoto => ({ ...photo, regionId: this.regionId }))),
      concatMap((kept) => this.files.append(kept)),
      concatMap((kept) => {
        const firstOf = new Map(kept.map(({ group, id }) => [group, id]));
        return this.files.removeAll(({ group, id }) => firstOf.has(group) && firstOf.get(group) !== id);
      }),
    );
  }
}
