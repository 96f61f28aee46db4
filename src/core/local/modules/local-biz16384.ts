import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import { buildingOf } from '@app/api/region-ids';
import { BatchType, type BatchRecord, type CoreBatchRecord } from '@app/api/v2/batch.model';
import { LibraryFlag, type LibraryRecord } from '@app/api/v2/library.model';
import { RegionType, type Region } from '@app/api/v2/region.model';
import type { Task } from '../task-queue';
import { LocalBiz } from './local-biz';

interface Choice {
  region: Pick<Region, 'regionType'>;
  library: Pick<LibraryRecord, 'flags'>;
}

const hasForms = ({ flags = 0 }: Choice['library']) => !!(flags & LibraryFlag.Forms);

/** The procedure acceptance (工序验收): batches of a place and procedure, which each party checks in turn. */
export class LocalBiz16384 extends LocalBiz {
  constructor(api: Api, enterpriseId: string, regionId: string) {
    const type = BatchType.ProcedureAcceptance;
    super(api, enterpriseId, regionId, type, 'biz16384', type, RegionType.Project);
    this.config.constructionUser = true;
    this.loadRemoteLibraryExtend = true;
    this.loadRemoveValues = true;
  }

  /** Public works begin on their drawing or list of piles; everywhere else the check panel opens at once. */
  override whenSelected({ region, library }: Choice): void {
    const map = !!(region.regionType & this.config.publicRegionType);
    Object.assign(this.config, { map, checks: !map, forms: hasForms(library) && !map });
  }

  /** A point that is chosen there is then checked. */
  override mapSelected({ event }: { event: Choice }): void {
    Object.assign(this.config, { checks: true, forms: hasForms(event.library) });
  }

  override getDownloadTasks(): Task[] {
    const tables = [this.coreBatch, this.construction, this.geo];
    return [...super.getDownloadTasks(), ...tables.map((table) => table.download())];
  }

  override async clearBatchs(only?: 'sent'): Promise<void> {
    const batches = only ? [] : await firstValueFrom(this.batchs.findAll());
    await super.clearBatchs(only);
    await this.editPackage(batches, discarded);
  }

  /** Comes first: a mark that outlives its batch would let the next check overwrite this one on the server. */
  protected override settle(batches: BatchRecord[]): Promise<void> {
    return this.editPackage(batches, sent);
  }

  /** The package's own batches follow what becomes of the recorded ones. */
  private async editPackage(
    batches: BatchRecord[],
    change: (batch: CoreBatchRecord) => CoreBatchRecord | never[],
  ): Promise<void> {
    const ids = new Set(batches.map(({ id }) => id));
    for (const building of new Set(batches.map(({ regionId }) => buildingOf(regionId))))
      await firstValueFrom(
        this.coreBatch.local.edit(
          (stored) => stored.flatMap((batch) => (ids.has(batch.id) ? change(batch) : batch)),
          building,
        ),
      );
  }
}

/** The next check of a batch without marks counts as a new one. */
const sent = ({ s, bak, ...batch }: CoreBatchRecord): CoreBatchRecord => batch;

/** What remains of a package's batch without the phone's changes: nothing when it was made on the phone. */
export const discarded = (batch: CoreBatchRecord): CoreBatchRecord | never[] => batch.bak ?? (batch.s ? [] : batch);
