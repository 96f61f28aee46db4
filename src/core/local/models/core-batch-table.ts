import { concatMap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { BatchRecord, CoreBatchRecord } from '@app/api/v2/batch.model';
import { STAGE_WORKS } from '@app/api/v2/region.model';
import type { LocalTable } from '../local-table';
import type { Task } from '../task-queue';
import { DownloadTable } from './download-table';

const PART_TYPES = STAGE_WORKS | 1024 | 65536;

/** The batches that the server has, building by building: every read and write names the building as key suffix. */
export class CoreBatchTable extends DownloadTable<CoreBatchRecord> {
  /** Batches that wait on the phone. What the phone has changed about them outlives a download. */
  unsent?: LocalTable<BatchRecord>;

  constructor(
    api: Api,
    enterpriseId: string,
    readonly batchType: number,
    regionId: string,
  ) {
    super(
      api,
      enterpriseId,
      regionId,
      {
        table: `corebatch-${batchType}-${regionId}`,
        partType: PART_TYPES,
        request: (options, { regionId, bId }) =>
          api.batchs.batchsQuery(enterpriseId, regionId, null, bId, batchType, 'tagets,regions', options),
      },
      [batchType, regionId],
    );
    this.split = true;
  }

  /** The rows go to `onRows` when it is given; otherwise they replace those of the part or are added to them. */
  override download(
    partId?: string,
    isAdded?: boolean,
    onRows?: (rows: CoreBatchRecord[]) => Observable<unknown>,
    bId?: string,
  ): Task {
    if (!partId) return this.downloadParts((id) => this.download(id, isAdded, onRows));
    const keep = onRows ?? ((rows) => (isAdded ? this.append(rows, partId) : this.store(rows, partId)));
    return { id: `${this.taskId}-${partId}`, observe: this.ask(partId, bId).pipe(concatMap(keep)) };
  }

  protected override store(rows: CoreBatchRecord[], part?: string): Observable<unknown> {
    if (!this.unsent) return this.set(rows, part);
    return this.unsent.findAll().pipe(
      concatMap((batches) => {
        const unsent = new Set(batches.map(({ id }) => id));
        return this.local.edit((stored) => {
          const changed = new Map(stored.filter(({ id }) => unsent.has(id)).map((batch) => [batch.id, batch]));
          const merged = rows.map((row) => (changed.has(row.id) ? { ...changed.get(row.id)!, bak: row } : row));
          for (const { id } of rows) changed.delete(id);
          return [...merged, ...changed.values()];
        }, part);
      }),
    );
  }
}
