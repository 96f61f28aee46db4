import { concatMap, firstValueFrom, forkJoin, map, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { FileRecord } from '@app/api/v2/file.model';
import { isSent, LocalFiles } from '../local-files';
import { LocalTable } from '../local-table';
import { DownloadTable, type Source } from '../models/download-table';
import { HouseDrawingTable } from '../models/house-drawing-table';
import { LocalRegionDrawings } from '../models/local-region-drawings';
import { RegionLayoutTable } from '../models/region-layout-table';
import { RegionTable } from '../models/region-table';
import { SectionTable } from '../models/section-table';
import { removeSent, uploadRows } from '../models/upload-rows';
import type { RecordId } from '../record-id';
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

  private readonly records: { table: LocalTable; upload: () => Task }[] = [];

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

  /** The tasks that send what was recorded: the files first, since the records refer to them. */
  getUploadTasks(): Task[] {
    const upload = (file: FileRecord) => ({ observe: this.files.uploadFile(file) });
    const unsent = this.idsAside().pipe(
      concatMap((aside) => this.files.findAll((file) => !isSent(file) && !belongsTo(file, aside))),
    );
    return [
      { observe: unsent, callback: (files, queue) => queue.insertInOrder(files.map(upload)) },
      ...this.records.map(({ upload }) => upload()),
    ];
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

  /** Removes the package; begins at once. A business adds what it has downloaded for itself alone. */
  clear(): Promise<void> {
    return this.clearBatchs();
  }

  /**
   * Removes what was recorded; begins at once. After an upload `sent` spares what has not reached the server, such as
   * a record that was saved meanwhile. Without it everything goes.
   */
  async clearBatchs(only?: 'sent'): Promise<void> {
    await Promise.all(
      this.records.map(({ table }) => firstValueFrom<unknown>(only ? removeSent(table) : table.removeAll())),
    );
    // The photos of a record stay as long as the record does.
    const left = await firstValueFrom(this.idsLeft());
    const isCleared = (file: FileRecord) =>
      (!only || isSent(file)) && !belongsTo(file, left) && this.filesClearFilter?.(file) !== false;
    await firstValueFrom(this.files.removeAll(isCleared));
  }

  /** Whether recorded data waits for its upload. */
  hasOffline(): Observable<boolean> {
    const rows = this.records.map(({ table }) => table.find());
    return rows.length ? forkJoin(rows).pipe(map((found) => found.some(Boolean))) : of(false);
  }

  /** Whether there is recorded data, waiting or put aside. */
  hasOfflineAndStash(): Observable<boolean> {
    return this.hasOffline();
  }

  /** A table that the package brings; the module adds its download to the tasks. */
  protected table<Row>(source: Source<Row>): DownloadTable<Row> {
    return new DownloadTable(this.api, this.enterpriseId, this.regionId, source);
  }

  /**
   * A table of what is recorded here. It is sent by each upload, in the order in which the tables are declared, and
   * cleared afterwards. `prepared` yields the rows to send where not all go as they are.
   */
  protected recorded<Row extends { id: RecordId }>(
    name: string,
    send: (rows: Row[]) => Observable<unknown>,
    prepared?: Observable<Row[]>,
  ): LocalTable<Row> {
    const table = new LocalTable<Row>(name);
    this.records.push({ table, upload: () => uploadRows(table, send, prepared) });
    return table;
  }

  /** The ids of records that are put aside: neither an upload nor a clearing touches them and their files. */
  protected idsAside(): Observable<string[]> {
    return of([]);
  }

  /** The ids of all records that are on the phone. The group of a file is named after its record. */
  protected idsLeft(): Observable<string[]> {
    const recorded = this.records.map(({ table }) => table.findAll().pipe(map((rows) => rows.map(({ id }) => id))));
    return forkJoin([this.idsAside(), ...recorded]).pipe(map((ids) => ids.flat()));
  }
}

function belongsTo({ group }: FileRecord, ids: string[]): boolean {
  return ids.some((id) => group?.includes(id));
}
