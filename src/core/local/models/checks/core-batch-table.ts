import { concatMap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { CoreBatchRecord } from '@app/api/v2/checks/batch.model';
import { STAGE_WORKS } from '@app/api/v2/organisation/region.model';
import type { Task } from '../../task-queue';
import { DownloadTable } from '../../transfer/download-table';

const PART_TYPES = STAGE_WORKS | 1024 | 65536;

/** The batches that the server has, building by building: every read and write names the building as key suffix. */
export class CoreBatchTable extends DownloadTable<CoreBatchRecord> {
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
    const { turn, observe } = this.ask(partId, bId);
    return { id: `${this.taskId}-${partId}`, turn, observe: observe.pipe(concatMap(keep)), isDownload: true };
  }

  /** What the phone has changed and not sent yet outlives a download; only the copy of the server's batch is renewed. */
  protected override store(rows: CoreBatchRecord[], part?: string): Observable<unknown> {
    return this.local.edit((stored) => {
      const changed = new Map(stored.filter(({ s, bak }) => s || bak).map((batch) => [batch.id, batch]));
      const merged = rows.map((row) => (changed.has(row.id) ? { ...changed.get(row.id)!, bak: row } : row));
      for (const { id } of rows) changed.delete(id);
      return [...merged, ...changed.values()];
    }, part);
  }
}

/** What remains of a package's batch without the phone's changes: nothing when it was made on the phone. */
export const discarded = (batch: CoreBatchRecord): CoreBatchRecord | never[] => batch.bak ?? (batch.s ? [] : batch);
