/*
 * Keeps what a patrol of hazard sources needs offline for one region. Downloaded tables supply
 * devices, hazard types, targets, partners and histories; recorded tables hold new chip bindings,
 * batches and matters until they are posted. A further table serves the lists on the phone and has
 * to be kept in step with the matters. The region's problems live in a nested store, so most
 * overrides do their own part and then pass the call on to it. Deleting is the exception: problems
 * that the user downloaded separately are spared.
 */
import { concatMap, firstValueFrom, forkJoin, map, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { enterpriseOf } from '@app/api/region-ids';
import { BatchType, type BatchRecord } from '@app/api/v2/checks/batch.model';
import { IN_USE, type LibraryCategory, type LibraryRecord } from '@app/api/v2/checks/library.model';
import { PartnerType, type PartnerMember, type PartnerUnit } from '@app/api/v2/organisation/partner.model';
import { PatrolKind, type SafetyDevice, type SafetyDeviceHistory } from '@app/api/v2/safety/safety-patrol.model';
import { LocalTable } from '@app/core/local/local-table';
import type { AwaitsFile } from '@app/core/local/modules/local-biz-module';
import type { Task } from '@app/core/local/task-queue';
import { listOf } from '@app/core/local/transfer/download-table';
import { confirmedRows } from '@app/core/local/transfer/upload-rows';
import { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { LocalProblemPackages } from '@app/core/problems/local-problem-packages';
import { HAZARD_CATEGORY, type HazardMatter, type HazardRecord } from './hazard.model';
import { LocalDangerUnitModule } from './local-danger-unit-module';

const TYPE = BatchType.HazardSource;
const { categoryId } = HAZARD_CATEGORY;

/** The server knows only fixed and dynamic patrols. */
const SENT_AS: Record<string, number | undefined> = {
  [PatrolKind.ScanCode]: PatrolKind.Fixed,
  [PatrolKind.NoCode]: PatrolKind.Dynamic,
};

/** A device of the server, or a binding that waits for its upload. */
export type FoundDevice = SafetyDevice | { r: SafetyDevice; new: true } | null;

/** The hazard sources of one region, the chips that were bound to them and the patrols' checks, with the region's problems. */
export class LocalDanger extends LocalDangerUnitModule {
  /** What the package brings. */
  readonly localDangerSource = this.table<LibraryCategory>({
    table: `librariesCategories_danger_${this.regionId}${TYPE}`,
    // Keeps just the one category whose id is `categoryId` out of those the server returns for
    // this batch type.
    request: () =>
      only(
        this.api.libraries.categories(this.enterpriseId, TYPE, null, 'libraries', IN_USE),
        ({ id }) => id === categoryId,
      ),
  });
  readonly localSupplier = this.table<PartnerUnit>({
    table: `local-danger-supplier-${this.regionId}`,
    request: () =>
      this.api.regions.partners(
        this.enterpriseId,
        this.regionId,
        null,
        PartnerType.Supervision | PartnerType.Construction,
      ),
  });
  readonly LocalSafeDevices = this.table<SafetyDevice>({
    table: `local-danger-devices-${this.regionId}`,
    // Devices without a chip are dropped here, as the test is the truthiness of `chipId`. So
    // `findDevice` can't meet them in this table.
    request: () =>
      only(this.api.safe.getDevices(this.enterpriseId, this.regionId, 'checkStatus'), ({ chipId }) => chipId),
  });
  readonly localDangerTarget = this.table<LibraryRecord>({
    table: `danger-target${this.regionId}${TYPE}`,
    request: () =>
      only(this.api.libraries.query(this.enterpriseId, null, TYPE, 'targets', IN_USE), ({ id }) =>
        id.startsWith(categoryId),
      ),
  });
  readonly localSecurityHistory = this.table<SafetyDeviceHistory>({
    table: `local-danger-history-${this.regionId}`,
    request: () => this.api.safe.getDeviceHistories(this.enterpriseId, this.regionId),
  });
  readonly localProjectPartner = this.table<PartnerMember>({
    table: `local-danger-projectpartner-${this.regionId}`,
    request: () =>
      this.api.regions.partnerDividesMembers(this.enterpriseId, this.regionId, enterpriseOf(this.regionId)),
  });

  /** What is recorded on the phone. The photos belong to the matters. */
  readonly localSafeDevice = this.recorded<SafetyDevice>(
    `local-danger-device-${this.regionId}`,
    (rows) => this.api.safe.post(this.enterpriseId, rows),
    { groups: () => [] },
  );
  readonly localSecurityBatchs = this.recorded<BatchRecord>(
    `local-danger-batchs-${this.regionId}`,
    (rows) => this.api.batchs.batchBatchs(this.enterpriseId, rows),
    { groups: () => [] },
  );
  /**
   * The stored rows keep the phone's own patrol kind in `tags`; `asSent` converts them only as
   * they are posted.
   */
  readonly localSecurityMatters = this.recorded<HazardMatter>(
    `local-danger-matters-${this.regionId}`,
    (rows) => this.api.batchs.batchMatterBatchs(this.enterpriseId, rows.map(asSent)),
    { partOf: ({ batchId }) => batchId },
  );
  /**
   * Has neither a download nor an upload. Whatever removes matters must therefore remove these
   * rows too, as `deleteCheck`, `removeSent` and `removeRecords` do.
   */
  readonly localSecurityRecord = this.guarded(new LocalTable<HazardRecord>(`local-danger-record-${this.regionId}`));

  /** The region's problems, which come with this package. */
  readonly localquestionoff = new LocalProblemOffline(this.api, this.enterpriseId, this.regionId);

  /**
   * Both the download tasks and `clear` walk this list, so a new downloaded table belongs here. It
   * stands below the tables because field initialisers run in written order.
   */
  private readonly downloaded = [
    this.localDangerSource,
    this.localSupplier,
    this.LocalSafeDevices,
    this.localDangerTarget,
    this.localSecurityHistory,
    this.localProjectPartner,
  ];

  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, 'danger');
    // The upload tasks of the problems run among those of this package, so both share one outcome.
    this.localquestionoff.outcome = this.outcome;
  }

  /**
   * The server's device comes first, and a binding on the phone is looked up only if there is
   * none. With chip 1 in both tables the server's row is returned as it is; a chip found only
   * among the bindings gives `{ r, new: true }`, and an unknown one gives null.
   */
  findDevice(chipId: string): Observable<FoundDevice> {
    const hasChip = (device: SafetyDevice) => device.chipId === chipId;
    const bound = this.localSafeDevice.find(hasChip).pipe(map((r): FoundDevice => (r ? { r, new: true } : null)));
    return this.LocalSafeDevices.find(hasChip).pipe(concatMap((device) => (device ? of(device) : bound)));
  }

  /** Servers list them as the category's children or as its libraries. */
  hazardTypes(): Observable<{ id: string; name: string }[]> {
    // An empty `children` counts as missing and gives way to `libraries`. Without a downloaded
    // category the list is empty.
    return this.localDangerSource
      .find()
      .pipe(map((category) => (category?.children?.length ? category.children : (category?.libraries ?? []))));
  }

  /** Deletes a check with its photos, and its batch unless another check has it. */
  async deleteCheck({ id, batchId }: Pick<HazardRecord, 'id' | 'batchId'>): Promise<void> {
    // Awaited before anything is removed, so a rejection here leaves the check whole.
    await this.checkDeletion([id]);
    await firstValueFrom(forkJoin([this.localSecurityMatters.delete(id), this.localSecurityRecord.delete(id)]));
    await this.retractFiles((file) => this.belongsTo(file, [id]));
    // The check's own matter is already deleted by now, so a hit can only be another check of the
    // same batch. Searching earlier would find the matter itself and keep the batch for good.
    const other = await firstValueFrom(this.localSecurityMatters.find((matter) => matter.batchId === batchId));
    if (!other) await firstValueFrom(this.localSecurityBatchs.delete(batchId));
  }

  override getDownloadTasks(): Task[] {
    return [
      ...super.getDownloadTasks(),
      ...this.downloaded.map((table) => table.download()),
      ...this.localquestionoff.getDownloadTasks(),
    ];
  }

  override async askForCutOff(): Promise<void> {
    await super.askForCutOff();
    await this.localquestionoff.askForCutOff();
  }

  protected override beforeUpload(): Promise<void> {
    return this.localquestionoff.beforeUpload();
  }

  override async takeBackFiles(): Promise<void> {
    await super.takeBackFiles();
    await this.localquestionoff.takeBackFiles();
  }

  /** The chips that were just bound come back as the server's. */
  override getUploadTasks(): Task[] {
    // The two downloads are listed behind the inherited uploads, so that the new device list can
    // include the bindings just posted.
    return [
      ...super.getUploadTasks(),
      this.LocalSafeDevices.download(),
      this.localSecurityHistory.download(),
      ...this.localquestionoff.getUploadTasks(),
    ];
  }

  /**
   * Only the problems are asked; the inherited answer is not merged in.
   */
  override whyHeld(): Promise<string | undefined> {
    return this.localquestionoff.whyHeld();
  }

  override hasOffline(): Observable<boolean> {
    return either(super.hasOffline(), this.localquestionoff.hasOffline());
  }

  override hasOfflineAndStash(): Observable<boolean> {
    return either(super.hasOfflineAndStash(), this.localquestionoff.hasOfflineAndStash());
  }

  override hasRecords(): Observable<boolean> {
    return either(super.hasRecords(), this.localquestionoff.hasRecords());
  }

  override get recordKeys(): string[] {
    return [...super.recordKeys, ...this.localquestionoff.recordKeys];
  }

  override async clearBatchs(only?: 'sent'): Promise<void> {
    await super.clearBatchs(only);
    // With 'sent' the problems are included whoever owns them, since they went up with this
    // package's tasks. Without it, they are cleared only if no separate package lists the stage.
    if (only || (await this.ownsProblems())) await this.localquestionoff.clearBatchs(only);
  }

  override async clear(): Promise<void> {
    await super.clear();
    for (const table of this.downloaded) table.clear();
    if (await this.ownsProblems()) await this.localquestionoff.clear();
  }

  /** A check that was saved during the upload may have gone up before its batch: it stays for the next. */
  protected override async removeSent(awaitsFile: AwaitsFile): Promise<void> {
    const { localSecurityBatchs: batches, localSecurityMatters: matters } = this;
    // Everything up to `early` must be worked out before the inherited removal, while the sent
    // rows are still there to compare.
    const isConfirmed = await firstValueFrom(confirmedRows(batches));
    const unsent = await firstValueFrom(batches.findAll((batch) => !isConfirmed(batch)));
    const early = await firstValueFrom(matters.findAll(({ batchId }) => unsent.some(({ id }) => id === batchId)));
    // Widens the test for rows that have to wait. If batch B1 is confirmed and B2 is not, a matter
    // of B2 is held back as though it still awaited a file, and the matters of B1 are treated as
    // usual.
    await super.removeSent((keys) => awaitsFile(keys) || early.some(({ id }) => keys.includes(id)));

    // The records are read before the matters, and `gone` takes ids from that first reading only.
    // A record stored later is thus left alone, even if its matter is not in `left`.
    const records = await firstValueFrom(this.localSecurityRecord.findAll());
    const left = new Set((await firstValueFrom(matters.findAll())).map(({ id }) => id));
    const gone = new Set(records.map(({ id }) => id).filter((id) => !left.has(id)));
    await firstValueFrom(this.localSecurityRecord.removeAll(({ id }) => gone.has(id)));
  }

  protected override async removeRecords(): Promise<void> {
    await super.removeRecords();
    await firstValueFrom(this.localSecurityRecord.removeAll());
  }

  /** Where the user has downloaded the stage's problems for their own sake, they are not this package's to delete. */
  private async ownsProblems(): Promise<boolean> {
    const stages = new LocalProblemPackages(this.api, this.enterpriseId);
    // Compares the ids of the stages below each listed project. If one equals this region, the
    // answer is false and `clear` leaves the problems in place; with no such package it is true
    // and they go too.
    return !(await firstValueFrom(stages.find(({ children }) => children.some(({ id }) => id === this.regionId))));
  }
}

export function asSent(matter: HazardMatter): HazardMatter {
  // `String` lets a number and a text match alike: 2 becomes '8' and '1' becomes '4'. A kind that
  // is not in `SENT_AS`, such as '4', passes unchanged and gets no `libraryId` filled in. The
  // spread makes a copy, so the stored matter isn't altered.
  const kind = SENT_AS[String(matter.tags)];
  return kind ? { ...matter, tags: String(kind), libraryId: matter.libraryId || 'qz' } : matter;
}

/**
 * `test` may return any value, as `filter` goes by its truthiness.
 */
const only = <Row>(server: Observable<Row[]>, test: (row: Row) => unknown) =>
  listOf(server).pipe(map((rows) => rows.filter(test)));

/**
 * `forkJoin` waits until every answer has completed, so each must emit and complete before a
 * result comes.
 */
const either = (...answers: Observable<boolean>[]) => forkJoin(answers).pipe(map((all) => all.some(Boolean)));
