import type { Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import type { MatterRecord } from '@app/api/v2/checks/batch.model';
import { bareId } from '../../modules/joined-check';
import type { SharedChecks } from '../../modules/shared-checks';
import type { Task } from '../../task-queue';
import type { UploadOutcome } from '../../transfer/upload-outcome';
import { uploadRows, type Sending } from '../../transfer/upload-rows';
import { UPLOAD_TIMEOUT } from '../../transfer/upload-timeout';
import { SharedTable } from './shared-table';

/** The checks that were recorded on the phone, each with its libraries, targets and points. */
export class LocalMatters extends SharedTable<MatterRecord> {
  /** Yields what to send, where not all rows go as they are. */
  observe?: Observable<MatterRecord[]>;
  /** What the pages hang onto the checks for their own use: the server doesn't get it. */
  workingFields: string[] = [];
  /** Of a business whose checks have the ids of their places. */
  shared?: SharedChecks;

  constructor(
    readonly api: Api,
    readonly enterpriseId: string,
    scope = '',
  ) {
    super(`matters_${scope}`);
  }

  /** Its points. */
  partsOf({ libraries }: MatterRecord): string[] {
    return (libraries ?? []).flatMap(({ targets }) => targets.flatMap(({ values }) => values.map(bareId)));
  }

  /** A check waits for what `reasons` tells. */
  upload(outcome: UploadOutcome, reasons?: Sending<MatterRecord>['reasons']): Task<MatterRecord[]> {
    const send = (rows: MatterRecord[]) =>
      this.api.batchs.batchMatterBatchs(
        this.enterpriseId,
        rows.map((row) => this.withoutWorkingFields(this.shared?.joined(row) ?? row)),
        { timeout: UPLOAD_TIMEOUT },
      );
    return uploadRows(this, send, outcome, { prepared: this.observe, reasons });
  }

  private withoutWorkingFields(matter: MatterRecord): MatterRecord {
    const kept = Object.entries(matter).filter(([field]) => !this.workingFields.includes(field));
    return Object.fromEntries(kept) as unknown as MatterRecord;
  }
}
