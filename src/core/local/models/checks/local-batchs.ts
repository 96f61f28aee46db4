import { concat, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { projectOf } from '@app/api/region-ids';
import type { BatchRecord } from '@app/api/v2/checks/batch.model';
import { settings } from '@app/settings';
import type { Task } from '../../task-queue';
import type { UploadOutcome } from '../../transfer/upload-outcome';
import { uploadRows, type Sending } from '../../transfer/upload-rows';
import { UPLOAD_TIMEOUT } from '../../transfer/upload-timeout';
import { SharedTable } from './shared-table';

/** The batches that were recorded on the phone. */
export class LocalBatchs extends SharedTable<BatchRecord> {
  /** Yields what to send, where not all rows go as they are. */
  observe?: Observable<BatchRecord[]>;
  callback?: Task<BatchRecord[]>['callback'];

  constructor(
    readonly api: Api,
    readonly enterpriseId: string,
    scope = '',
    isStash = false,
  ) {
    super(`${isStash ? 'stash-' : ''}batchs_${scope}`);
  }

  /** A batch waits for what `reasons` tells. */
  upload(outcome: UploadOutcome, reasons?: Sending<BatchRecord>['reasons']): Task<BatchRecord[]> {
    const how = { prepared: this.observe, reasons };
    return { ...uploadRows(this, (rows) => this.send(rows), outcome, how), callback: this.callback };
  }

  /** The server takes the owner type for all batches of a request. */
  private send(rows: BatchRecord[]): Observable<unknown> {
    const types = rows.length ? [...new Set(rows.map(ownerType))] : [0];
    return concat(
      ...types.map((type) =>
        this.api.batchs.batchBatchs(
          this.enterpriseId,
          rows.filter((row) => ownerType(row) === type),
          type,
          { timeout: UPLOAD_TIMEOUT },
        ),
      ),
    );
  }
}

/** 1 keeps a batch from the supervision station; only one project may ask for that. */
function ownerType({ isownerType, regionId }: BatchRecord): 0 | 1 {
  return isownerType === 1 && projectOf(regionId) === settings.ownerTypeProject ? 1 : 0;
}
