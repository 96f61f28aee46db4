import { concatMap, firstValueFrom, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/file.model';
import { isSent, LocalFiles } from '../local-files';
import { HouseDrawingTable } from '../models/house-drawing-table';
import { LocalRegionDrawings } from '../models/local-region-drawings';
import { RegionLayoutTable } from '../models/region-layout-table';
import { RegionTable } from '../models/region-table';
import { SectionTable } from '../models/section-table';
import { TaskQueue, type Task, type TaskProgress } from '../task-queue';

const REGION_TYPES = 31309821;

/**
 * What one business keeps on the phone for one region package: the tables that a download fills, and what is recorded
 * until an upload. Pages make one when they need it; the tables outlive it.
 */
export abstract class LocalBizModule {
  readonly regions: RegionTable;
  readonly drawings: LocalRegionDrawings;
  readonly sections: SectionTable;
  readonly houseModel: RegionLayoutTable;
  readonly houseDrawing: HouseDrawingTable;
  /** Photos, videos, signatures and documents that were recorded and wait for their upload. */
  readonly files: LocalFiles;
  /** Keeps the files for which it answers false when the recorded data is cleared. */
  filesClearFilter?: (file: FileRecord) => unknown;

  constructor(
    readonly api: Api,
    readonly enterpriseId: string,
    readonly regionId: string,
    readonly model: string,
    regionType = REGION_TYPES,
  ) {
    this.regions = new RegionTable(api, enterpriseId, regionId, regionType);
    this.drawings = new LocalRegionDrawings(api, enterpriseId, regionId);
    this.sections = new SectionTable(api, enterpriseId, regionId);
    this.houseModel = new RegionLayoutTable(api, enterpriseId, regionId);
    this.houseDrawing = new HouseDrawingTable(api, enterpriseId, regionId);
    this.files = new LocalFiles(api, enterpriseId, `${model}_${regionId}_up`);
    this.init();
  }

  /** Called before a subclass sets its own fields. */
  init(): void {}

  /** The tasks that fetch the package. */
  getDownloadTasks(): Task[] {
    return [this.sections, this.regions, this.drawings, this.houseModel, this.houseDrawing].map((table) =>
      table.download(),
    );
  }

  /** The tasks that send what was recorded: here the files, which come before all records that refer to them. */
  getUploadTasks(): Task[] {
    const upload = (file: FileRecord) => ({ observe: this.files.uploadFile(file) });
    const unsent = this.idsAside().pipe(
      concatMap((aside) => this.files.findAll((file) => !isSent(file) && !belongsTo(file, aside))),
    );
    return [{ observe: unsent, callback: (files, queue) => queue.insertInOrder(files.map(upload)) }];
  }

  /** Begins at once. Whoever is told of its success removes what was sent: `clearBatchs('sent')`. */
  upload(
    progress: (progress: TaskProgress) => void,
    done: (module: this) => void,
    fail: (error?: unknown) => void,
  ): void {
    const queue = new TaskQueue();
    queue.append(this.getUploadTasks());
    queue.create().subscribe({ next: progress, error: fail, complete: () => done(this) });
  }

  /** Removes the downloaded package; begins at once. */
  async clear(): Promise<void> {}

  /**
   * Removes what was recorded; begins at once. After an upload `sent` spares what has not reached the server, such as
   * a record that was saved meanwhile. Without it everything goes.
   */
  async clearBatchs(only?: 'sent'): Promise<void> {
    const aside = await firstValueFrom(this.idsAside());
    const isCleared = (file: FileRecord) =>
      (!only || isSent(file)) && !belongsTo(file, aside) && this.filesClearFilter?.(file) !== false;
    await firstValueFrom(this.files.removeAll(isCleared));
  }

  /** The ids of records that are put aside: neither an upload nor a clearing touches them and their files. */
  protected idsAside(): Observable<string[]> {
    return of([]);
  }

  /** Whether recorded data waits for its upload. */
  abstract hasOffline(): Observable<boolean>;

  /** Whether there is recorded data, waiting or put aside. */
  hasOfflineAndStash(): Observable<boolean> {
    return this.hasOffline();
  }
}

/** The group of a file is named after its record. */
function belongsTo({ group }: FileRecord, ids: string[]): boolean {
  return ids.some((id) => group?.includes(id));
}
