import { concatMap, defer, firstValueFrom, forkJoin, map } from 'rxjs';
import type { Api } from '@app/api/api';
import { buildingOf } from '@app/api/region-ids';
import { BatchType, type BatchRecord, type CoreBatchRecord, type MatterRecord } from '@app/api/v2/checks/batch.model';
import { LibraryFlag, type LibraryRecord } from '@app/api/v2/checks/library.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { PILES_AND_PITS, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { discarded } from '@app/core/local/models/checks/core-batch-table';
import { holdsAnything, withoutEmptyForms } from '@app/core/local/modules/measured-matter';
import { SharedChecks } from '@app/core/local/modules/shared-checks';
import type { Task } from '@app/core/local/task-queue';
import { Velmor } from '@app/core/velmor';
import { returnToRegions } from './batches-of-marks';
import { LocalBiz } from './local-biz';
import { dropCopies, resumeWorks } from './pile-works-aside';
import { SharedBatches } from './shared-batches';

interface Choice {
  region: Pick<Region, 'regionType'>;
  library: Pick<LibraryRecord, 'flags'>;
  drawing?: RegionDrawing;
}

const hasForms = ({ flags = 0 }: Choice['library']) => !!(flags & LibraryFlag.Forms);

/** The procedure acceptance (工序验收): batches of a place and procedure, which each party checks in turn. */
export class LocalBiz16384 extends LocalBiz {
  private readonly sharedBatches = new SharedBatches(this);

  constructor(api: Api, enterpriseId: string, regionId: string) {
    const type = BatchType.ProcedureAcceptance;
    super(api, enterpriseId, regionId, type, 'biz16384', type, RegionType.Project);
    Object.assign(this.config, { constructionUser: true, position: true }, Velmor.config.get('biz16384:config'));
    // All targets of a library are checked together.
    this.libraries.name = '';
    this.loadRemoteLibraryExtend = true;
    this.loadRemoveValues = true;
    // The marks at which other parties have begun batches.
    this.loadRemoteGeo = true;
    this.matters.shared = new SharedChecks(this);
    this.matters.observe = this.matters
      .findAll((matter) => !this.isOnlyChosen(matter))
      .pipe(map((matters) => matters.map(withoutEmptyForms)));
    this.batchs.observe = forkJoin([this.batchs.findAll(), this.matters.findAll()]).pipe(
      map(([batches, matters]) =>
        batches.filter(({ id }) => {
          const own = matters.filter(({ batchId }) => batchId === id);
          return !own.length || own.some((matter) => !this.isOnlyChosen(matter));
        }),
      ),
      concatMap((batches) => Promise.all(batches.map((batch) => this.sharedBatches.joined(batch)))),
    );
  }

  /** Public works begin on their drawing or list of piles, where they have one; else the check panel opens at once. */
  override whenSelected({ region, library, drawing }: Choice): void {
    // This edition has no such list.
    const listed = this.identity.includes('plumo') ? 0 : PILES_AND_PITS;
    const begins = drawing ? this.config.publicRegionType : listed;
    const map = !!(region.regionType & begins);
    const forms = hasForms(library);
    // A check panel keeps its own batches: one that the work area stored would be taken for the first of them.
    Object.assign(this.config, { map, checks: !map && !forms, forms: forms && !map, saveBatchsAndMatter: forms });
  }

  /** A point that is chosen there is then checked, or has its form filled in. */
  override mapSelected({ event }: { event: Choice }): void {
    const forms = hasForms(event.library);
    Object.assign(this.config, { checks: !forms, forms });
  }

  /** A batch that was begun before a move is finished would get the number to which another one moves. */
  override async takeOver(batchId: string, _id: string, isHeld?: () => boolean): Promise<boolean> {
    await this.sharedBatches.finishMoves();
    return resumeWorks(this, batchId, isHeld);
  }

  override getDownloadTasks(): Task[] {
    const tables = [this.construction, this.geo];
    return [...super.getDownloadTasks(), ...tables.map((table) => table.download())];
  }

  override getRefersTask(): Task[] {
    return [...super.getRefersTask(), this.coreBatch.download()];
  }

  override getUploadTasks(): Task[] {
    const removal = defer(() => this.sharedBatches.removeOldPhotos());
    return [...super.getUploadTasks(), { observe: removal, onErrorResumeNext: true }];
  }

  protected override async beforeUpload(): Promise<void> {
    await dropCopies(this);
    await returnToRegions(this);
    await this.sharedBatches.meet();
    await super.beforeUpload();
  }

  override async clearBatchs(only?: 'sent'): Promise<void> {
    const batches = only ? [] : await firstValueFrom(this.batchs.findAll());
    await super.clearBatchs(only);
    await this.editPackage(batches, discarded);
  }

  protected override isOnlyChosen(matter: MatterRecord): boolean {
    return !matter.libraries.some((library) =>
      holdsAnything({ ...library, targets: library.targets.filter(({ values }) => values.length) }),
    );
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

const checksOf = (batch: CoreBatchRecord) =>
  Object.entries(batch).reduce((sum, [field, times]) => sum + (field.endsWith('Times') ? Number(times ?? 0) : 0), 0);

/**
 * The next check of a batch without marks counts as a new one. What was fetched after the upload lies in `bak`; an older
 * copy lacks the check that was sent, and the next one would take its number.
 */
const sent = ({ s, bak, begun, ...batch }: CoreBatchRecord): CoreBatchRecord =>
  bak && checksOf(bak) >= checksOf(batch) ? bak : batch;
