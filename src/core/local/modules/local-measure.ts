import { concatMap, firstValueFrom, forkJoin, map, of, type Observable } from 'rxjs';
import { projectOf, stageOf } from '@app/api/region-ids';
import {
  BatchType,
  type BatchRecord,
  type MatterRecord,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import type { EnterpriseMember } from '@app/api/v2/organisation/enterprise.model';
import { PartnerType, type ProfessionDivision, type RegionDivision } from '@app/api/v2/organisation/partner.model';
import { PUBLIC_WORKS, RegionType, STAGE_WORKS } from '@app/api/v2/organisation/region.model';
import { Velmor } from '../../velmor';
import { isOfOthers, keptForms, keptIn } from '../kept-forms';
import { LocalTable } from '../local-table';
import { LocalBatchs } from '../models/checks/local-batchs';
import { LocalCheckedTarget } from '../models/checks/local-checked-target';
import { LocalCoreBatch } from '../models/checks/local-core-batch';
import { LocalLibraries } from '../models/checks/local-libraries';
import { LocalLibraryExtend } from '../models/checks/local-library-extend';
import { LocalMatters } from '../models/checks/local-matters';
import { LocalValues } from '../models/checks/local-values';
import { LocalGeo } from '../models/drawings/local-geo';
import { LocalConstruction } from '../models/regions/local-construction';
import { LocalPartnerUsers } from '../models/regions/local-partner-users';
import { LocalRegionPartner } from '../models/regions/local-region-partner';
import { CheckedTargets } from '../select/checked-targets';
import { LibraryCategoryCtrl } from '../select/library-category-ctrl';
import { LibraryTargetCtrl } from '../select/library-target-ctrl';
import { RegionSelectCtrl } from '../select/region-select-ctrl';
import type { Task } from '../task-queue';
import { readiness } from '../transfer/recorded-rows';
import { confirmedRows, removeSent } from '../transfer/upload-rows';
import { together, type AwaitsFile, type Holdings } from './local-biz-module';
import type { MeasureConfig } from './measure-config.model';
import { isValue } from './measured-matter';
import { MeasureRecords, type Place, type Subject, type Targets } from './measure-records';
import { pointIcon } from './point-icon';

/** The persons of an enterprise who can be named in a record. */
const MEMBER_TYPE = 6;

/** The types of regions that the region picker leaves out. */
const HIDDEN_REGIONS = 1063936;
/** The types that count as a building when libraries are offered. */
const BUILDINGS = STAGE_WORKS | 65536 | RegionType.Anchor;

type DrawingRef = Pick<RegionDrawing, 'drawingId'>;

/** A business whose records are batches with their checks, on the downloaded package of one region. */
export class LocalMeasure extends MeasureRecords {
  readonly identity = Velmor.identity.toLowerCase();
  readonly config: MeasureConfig = {
    cameraFlags: 3,
    mark: true,
    loadChildRegion: true,
    publicRegionType: PUBLIC_WORKS,
    saveBatchsAndMatter: true,
    changeCategries: true,
    deferIndex: null,
  };
  /** An entry must be complete before the user goes on to another; empty points are dropped when it is saved. */
  checkfull = false;
  /** The fields of the forms that belong to this business, a bit set. */
  formType = 1;
  /** The types of regions on which a selection may end. */
  canRegionType = Velmor.config.get('measure:select:region')!;

  /** Optional parts of the package. */
  loadRemoteGeo = false;
  loadRemoteLibraryExtend = false;
  loadRemoveValues = false;
  loadLibraryRemarker?: boolean;

  /** Set by the work area: the selection to restore, and the check that is being recorded. */
  data?: { regionId?: string; libraryId?: string; targetId?: string };
  currentMatter?: MatterRecord;
  /** 2: every tap on the drawing adds a point, and passing points need no entry. */
  bsModel?: number;
  /** Photo points are left alone. */
  aqStatus?: unknown;

  /** What the package brings. */
  readonly libraries = new LocalLibraries(this.api, this.enterpriseId, this.libType);
  readonly checkedTarget = new LocalCheckedTarget(this.api, this.enterpriseId, this.batchType, this.regionId);
  readonly geo = this.geometry(`remote-s-${this.geoGroup}`);
  readonly remoteGeo = this.geometry(this.geoGroup, `remote-${this.geoGroup}`);
  readonly measureGeo = this.geometry(`measure-geo-${this.getShareRegionId()}`);
  readonly remoteValues = new LocalValues(this.api, this.enterpriseId, this.regionId, this.model, this.batchType);
  readonly remoteLibraryExtend = new LocalLibraryExtend(
    this.api,
    this.enterpriseId,
    this.regionId,
    this.model,
    this.batchType,
  );
  readonly construction = new LocalConstruction(this.api, this.enterpriseId, this.regionId);
  readonly regionPartner = new LocalRegionPartner(this.api, this.enterpriseId, this.regionId);
  readonly coreBatch = new LocalCoreBatch(this.api, this.enterpriseId, this.batchType, this.regionId);
  readonly coreBatchStash = new LocalCoreBatch(this.api, this.enterpriseId, this.batchType, `stash-${this.regionId}`);
  readonly constructionUser = this.partnerUsers(stageOf(this.regionId), PartnerType.Construction);
  readonly superUser = this.partnerUsers(this.regionId, PartnerType.Supervision);
  readonly memberUer = this.table<EnterpriseMember>({
    table: `memberuser_${this.regionId}-`,
    request: (options) => this.api.enterprises.members(this.enterpriseId, MEMBER_TYPE, null, 1, true, null, options),
  });
  /** Which unit or team answers for each profession. */
  readonly PartnerDivision = this.table<ProfessionDivision>({
    table: `contractor_${this.regionId}`,
    request: (options) =>
      this.api.regions.queryRegionProfessionsDivide(this.enterpriseId, this.regionId, null, null, null, null, options),
  });
  readonly regionDivides = this.table<RegionDivision>({
    table: `regionDivides_${this.regionId}`,
    request: (options) => this.api.regions.partnerDivides(this.enterpriseId, this.regionId, 'all', options),
  });
  /** The libraries that the project has enabled. */
  readonly libraryRemarker = this.table<any>({
    table: `libraryremarker-${this.model}-${this.regionId}`,
    request: (options) =>
      this.api.regions.queryRegionLibrary(this.enterpriseId, projectOf(this.regionId), null, this.batchType, options),
  });
  /** The order of the procedures. */
  readonly localWorkChart = this.table({
    table: `workChat_${this.regionId}`,
    request: (options) =>
      this.api.batchs.queryLibraryWorkFlow(this.enterpriseId, BatchType.ProcedureAcceptance, null, null, options),
  });

  /** What is recorded on the phone, and what of it is put aside. */
  readonly batchs = this.guarded(new LocalBatchs(this.api, this.enterpriseId, `${this.model}_${this.regionId}`));
  readonly matters = this.guarded(new LocalMatters(this.api, this.enterpriseId, `${this.model}_${this.regionId}`));
  readonly stashBatchs = this.guarded(
    new LocalBatchs(this.api, this.enterpriseId, `${this.model}_stash_${this.regionId}`),
  );
  readonly stashMatters = this.guarded(
    new LocalMatters(this.api, this.enterpriseId, `${this.model}_stash_${this.regionId}`),
  );
  readonly localGeo = this.guarded(this.geometry(`local-${this.geoGroup}`));
  /** The last selections. */
  readonly localCache = new LocalTable(`${this.model}-cache-${this.regionId}`);

  protected readonly checked = new CheckedTargets(this.checkedTarget, this.config);
  readonly regionCtrl = new RegionSelectCtrl(this.checked, HIDDEN_REGIONS);
  readonly libraryCategoryCtrl = new LibraryCategoryCtrl(this.checked, BUILDINGS);
  readonly libraryTargetCtrl = new LibraryTargetCtrl(this.checked);

  /** Whether a point ("pie"), photo point ("camera") or line or area ("line") may be added. */
  whenAddPoint(
    _kind: string,
    _marker: unknown,
    _matter: MatterRecord,
    _targetValues: TargetValueRecord[],
    _targets: LibraryTarget[],
  ): Observable<boolean> {
    return of(true);
  }

  /** What the pickers and the work area tell the business; a business answers where it has something to say. */
  preSelected(_selection: any): void {}
  whenSelected(_selection: any): void {}
  mapSelected(_selection: any): void {}
  regionChanged(_regions: any, _categories: any): void {}
  /** True gives up the chosen library after a change of region, false keeps it. */
  whenChangeRegion(_regions: any, _categories: any): boolean | void {}
  confirmSelect(_selection: any): unknown {
    return null;
  }

  /** Whether a check of the chosen batch goes on; otherwise a new one begins. */
  goesOn(_matter: MatterRecord): boolean {
    return true;
  }

  /**
   * Comes before a batch is opened, with the id that a new check of it would have. False where the batch can't be opened
   * now: `isHeld` tells whether an upload runs, which would send what is fetched for it.
   */
  async takeOver(_batchId: string, _id: string, _isHeld?: () => boolean): Promise<boolean | void> {}

  getShareRegionId(): string {
    return this.houseDrawing.getShareRegionId();
  }

  /** The groups of the points on a drawing: those set in advance, the phone's own, and the server's. */
  getMeasureGeoGroup(
    _region: Place,
    _library: Subject,
    _target: unknown,
    drawing: DrawingRef,
    _index?: number,
  ): string {
    return `measure-geo-${this.regionId}-${drawing.drawingId}`;
  }

  getLocalGeoGroup(region: Place, library: Subject, _targets: Targets, drawing: DrawingRef, index: number): string {
    const place = `${stageOf(region.id)}-${library?.id}--${drawing.drawingId}-${index}`;
    return `${this.model}-geo-${this.libType}-${place}`;
  }

  getGeoGroup(region: Place, _library: Subject, targets: { id: string }[], drawing?: Partial<RegionDrawing>): string {
    return `${this.model}-${region.id}-${drawing?.name ?? ''}-${targets[0].id}`;
  }

  pointIcon(...args: Parameters<typeof pointIcon>): Record<string, boolean> {
    return pointIcon(...args);
  }

  /** Whether a check has a point with a value, or one for which the test answers true. */
  hasValidMatters(test?: (point: TargetValuePoint) => unknown): Observable<boolean> {
    const isValid = (point: TargetValuePoint) => test?.(point) === true || isValue(point.values?.[0]);
    return this.matters
      .findAll()
      .pipe(map((matters) => matters.some((matter) => this.flatMatterChildCollection(matter).values.some(isValid))));
  }

  /** Removes the checks in which nothing was recorded, and the batches that are left without one; yields what stays. */
  fixLocalBatchAndMatter(): Observable<[BatchRecord[], MatterRecord[]]> {
    const isRecorded = (matter: MatterRecord) => this.fixMatter(matter).libraries.length;
    return this.matters.local
      .edit((matters) => matters.filter(isRecorded))
      .pipe(
        concatMap((matters) => {
          const ids = new Set(matters.map(({ batchId }) => batchId));
          return this.batchs.local
            .edit((batches) => batches.filter(({ id }) => ids.has(id)))
            .pipe(map((batches): [BatchRecord[], MatterRecord[]] => [batches, matters]));
        }),
      );
  }

  override getDownloadTasks(): Task[] {
    const { libraries, measureGeo, regionPartner, PartnerDivision, regionDivides, localWorkChart } = this;
    const people = this.config.constructionUser ? [this.constructionUser, this.superUser, this.memberUer] : [];
    return [
      ...super.getDownloadTasks(),
      ...[
        libraries,
        libraries.categories,
        measureGeo,
        regionPartner,
        PartnerDivision,
        regionDivides,
        localWorkChart,
      ].map((table) => table.download()),
      ...this.getRefersTask(),
      ...people.map((table) => table.download()),
    ];
  }

  /** The tasks that fetch what an upload changes on the server. */
  getRefersTask(): Task[] {
    const { config } = this;
    const tables = [
      !config.customCategories && this.libraries.categories,
      this.loadRemoteGeo && this.remoteGeo,
      this.loadRemoteLibraryExtend && this.remoteLibraryExtend,
      this.loadLibraryRemarker && this.libraryRemarker,
      this.loadRemoveValues && this.remoteValues,
      (config.checkedTarget || config.checkedRegion) && this.checkedTarget,
    ];
    return tables.flatMap((table) => (table ? table.download() : []));
  }

  override getUploadTasks(): Task[] {
    const [files, ...others] = super.getUploadTasks();
    const { outcome } = this;
    // A batch stays with its checks when none of them can go, and each check with its batch.
    const ofBatches = this.matters.findAll().pipe(
      map((matters) => ({ id }: BatchRecord) => {
        const whys = matters.filter(({ batchId }) => batchId === id).map((matter) => this.whyHeldBack(matter));
        return this.whyFileRefused([id]) ?? (whys.every(Boolean) ? whys[0] : undefined);
      }),
    );
    // So do the marks on drawings that only these have.
    const marks = forkJoin([this.ownMarks(), this.matters.findAll()]).pipe(
      map(([marks, matters]) => {
        const taken = this.marksOf(matters.filter(({ id }) => !outcome.of(id)));
        const held = this.marksOf(matters.filter(({ id }) => outcome.of(id)));
        return marks.filter(({ id }) => taken.has(id ?? '') || !held.has(id ?? ''));
      }),
    );
    const ofChecks = of((matter: MatterRecord) => this.whyHeldBack(matter));
    return [
      files,
      this.batchs.upload(outcome, ofBatches),
      this.matters.upload(outcome, ofChecks),
      this.localGeo.upload(outcome, marks),
      ...others,
      ...this.getRefersTask(),
    ];
  }

  protected override async beforeUpload(): Promise<void> {
    await super.beforeUpload();
    const { matters } = this;
    if (!matters.shared) return;
    const open = new Set((await this.lacking(matters)).map(({ id }) => id));
    const ready = await firstValueFrom(matters.observe ?? matters.findAll());
    await matters.shared.meet(ready.filter(({ id }) => open.has(id)));
  }

  /** The tables that came with the package stay: other packages and businesses share some of them. */
  override async clear(): Promise<void> {
    await emptied([this.geo, this.stashMatters, this.coreBatchStash, this.stashBatchs]);
    await super.clear();
  }

  /**
   * Runs a deletion of records, and then takes away the photos and the marks on drawings that only they had. Where the user
   * deletes something of these checks, or these points, it fails if the server may have one of them.
   */
  async withTraces<Result>(deletion: () => Promise<Result>, records: string[] = []): Promise<Result> {
    await this.checkDeletion(records);
    const before = await this.traces();
    const result = await deletion();
    const after = await this.traces();
    const gone = (kind: keyof typeof before) => [...before[kind]].filter((key) => !after[kind].has(key));
    const [keys, left, marks] = [[...gone('batches'), ...gone('checks')], [...after.checks], new Set(gone('marks'))];
    await this.retractFiles((file) => this.belongsTo(file, keys) && !this.belongsTo(file, left));
    // Points that were set in advance belong to the drawing.
    await firstValueFrom(
      this.localGeo.removeAll(({ id, group }) => marks.has(id ?? '') && !group?.startsWith('measure-geo-')),
    );
    return result;
  }

  protected override async removeRecords(): Promise<void> {
    const { marks } = await firstValueFrom(this.others());
    await firstValueFrom(this.localGeo.removeAll(({ id }) => !marks.has(id ?? '')));
    await emptied([this.matters, this.batchs]);
    await super.removeRecords();
  }

  protected override async keysOfOthers(): Promise<string[]> {
    const { table, batchType } = this.files;
    const forms = keptForms().filter((form) => form.table === table && isOfOthers(form, batchType));
    const groups = forms.flatMap(({ group }) => group);
    return [...(await firstValueFrom(this.others())).keys, ...groups.map((group) => group.replace('*', ''))];
  }

  /** A batch stays while a check of it does, and a check while the server lacks its batch or a file of either. */
  protected override async removeSent(awaitsFile: AwaitsFile): Promise<void> {
    const { localGeo, matters, batchs } = this;
    const [hasBatch, hasCheck] = await firstValueFrom(forkJoin([confirmedRows(batchs), confirmedRows(matters)]));
    const isOpen = (batch: BatchRecord) => !hasBatch(batch) || awaitsFile([batch.id]);
    const open = new Set((await firstValueFrom(batchs.findAll(isOpen))).map(({ id }) => id));
    const stays = (matter: MatterRecord) =>
      !hasCheck(matter) || open.has(matter.batchId) || awaitsFile(this.idsOf(matter));
    const keepBatches = async () => {
      for (const { batchId } of await firstValueFrom(matters.findAll(stays))) kept.add(batchId);
    };
    const kept = new Set(open);
    await keepBatches();
    await this.settle(await firstValueFrom(batchs.findAll((batch) => hasBatch(batch) && !kept.has(batch.id))));
    await firstValueFrom(removeSent(matters, stays));
    const { marks } = await this.traces();
    await firstValueFrom(removeSent(localGeo, ({ id }) => marks.has(id ?? '')));
    await keepBatches();
    await firstValueFrom(removeSent(batchs, ({ id }) => kept.has(id)));
    await super.removeSent(awaitsFile);
  }

  /** A batch that stays keeps the photos that are grouped under it alone. */
  protected override async removeFiles(test: (file: FileRecord) => unknown, gone: string[] = []): Promise<void> {
    const left = (await firstValueFrom(this.batchs.findAll())).map(({ id }) => id);
    await super.removeFiles((file) => test(file) && (this.belongsTo(file, gone) || !this.belongsTo(file, left)));
  }

  protected override recordTables(): LocalTable<any>[] {
    return [this.matters, this.batchs, ...super.recordTables()];
  }

  protected override async settleOutcome(): Promise<void> {
    for (const matter of await firstValueFrom(this.matters.findAll()))
      this.outcome.hold(matter.id, this.whyHeldBack(matter));
    await super.settleOutcome();
  }

  /** It was left out, or its batch, or a photo of either, was refused. */
  private whyHeldBack(matter: MatterRecord): string | undefined {
    return (
      this.outcome.of(matter.id) ??
      this.outcome.of(matter.batchId) ??
      this.whyFileRefused([matter.batchId, ...this.idsOf(matter)])
    );
  }

  /** Told of the batches that the server has, before they leave the phone. */
  protected async settle(_sent: BatchRecord[]): Promise<void> {}

  /**
   * A check that `matters.observe` leaves out is not ready, nor is a batch with only such checks. A record whose move
   * to or from the stash was cut off still waits for its upload.
   */
  protected override holdings(): Observable<Holdings> {
    return forkJoin({
      others: super.holdings(),
      batches: readiness(this.batchs, this.batchs.observe),
      checks: readiness(this.matters, this.matters.observe),
      stashed: this.stashBatchs.findAll(),
      stashedChecks: this.stashMatters.findAll(),
      openChecks: this.openChecks(),
      marks: this.ownMarks().pipe(map((marks) => marks.filter(({ uniqueId, geometry }) => uniqueId && geometry))),
    }).pipe(
      map(({ others, batches, checks, stashed, stashedChecks, openChecks, marks }) => {
        const held = new Set(checks.held.map(({ batchId }) => batchId));
        const working = new Set(batches.ready.map(({ id }) => id));
        const asideChecks = [...checks.held.filter((matter) => !this.isOnlyChosen(matter)), ...stashedChecks];
        const isAside = ({ id }: BatchRecord) => !held.has(id) || asideChecks.some(({ batchId }) => batchId === id);
        const asideBatches = [...batches.held.filter(isAside), ...stashed].filter(({ id }) => !working.has(id));
        const [readyMarks, asideMarks] = [checks.ready, [...asideChecks, ...openChecks]].map((matters) =>
          this.marksOf(matters),
        );
        const hasMark = marks.some(({ id }) => readyMarks.has(id ?? '') || !asideMarks.has(id ?? ''));
        const own = {
          hasReady: hasMark || checks.ready.length > 0 || batches.ready.some(({ id }) => !held.has(id)),
          hasAside: asideBatches.length > 0 || asideChecks.length > 0,
          ready: checks.ready.flatMap((matter) => this.idsOf(matter)),
          aside: [...asideBatches.map(({ id }) => id), ...asideChecks.flatMap((matter) => this.idsOf(matter))],
        };
        return together([others, own]);
      }),
    );
  }

  /** The work area stores a choice before anything is recorded in it. If the app ends then, the check is no record. */
  protected isOnlyChosen(_matter: MatterRecord): boolean {
    return false;
  }

  /** Photos of what a check panel asks for at a place are grouped under the batch alone. */
  protected override goesAlone(): Observable<(file: FileRecord) => boolean> {
    return readiness(this.batchs, this.batchs.observe).pipe(
      map(({ ready }) => {
        const ids = ready.map(({ id }) => id);
        return (file) => this.belongsTo(file, ids);
      }),
    );
  }

  /**
   * Its own id and the groups of its points: photos are grouped under either. A problem without a target has them with
   * its answers. A business adds its other groups.
   */
  protected idsOf(matter: MatterRecord & { _value?: Partial<TargetValuePoint> }): string[] {
    const groups = this.flatMatterChildCollection(matter).values.map(({ groupId }) => groupId);
    return [matter.id, ...new Set([...groups, matter._value?.groupId ?? ''])].filter(Boolean);
  }

  /** Leaves the records of another `batchType` alone, which another business keeps in the same tables. */
  protected shareTables(): void {
    for (const table of [this.batchs, this.matters, this.stashBatchs, this.stashMatters, this.files])
      table.batchType = this.batchType;
  }

  /** Whether an upload leaves a check behind. */
  protected async hasHeldCheck(): Promise<boolean> {
    const { held } = await firstValueFrom(readiness(this.matters, this.matters.observe));
    return held.some((matter) => !this.isOnlyChosen(matter));
  }

  private async traces(): Promise<Record<'batches' | 'checks' | 'marks', Set<string>>> {
    const batches = (await firstValueFrom(forkJoin([this.batchs.findAll(), this.stashBatchs.findAll()]))).flat();
    const checks = (await firstValueFrom(forkJoin([this.matters.findAll(), this.stashMatters.findAll()]))).flat();
    return {
      batches: new Set(batches.map(({ id }) => id)),
      checks: new Set(checks.flatMap((matter) => this.idsOf(matter))),
      marks: new Set([
        ...this.marksOf([...checks, ...(await this.openChecks())]),
        ...(await firstValueFrom(this.others())).marks,
      ]),
    };
  }

  /** What a check panel has kept of its open batches: only they add marks before there is a record. */
  private async openChecks(): Promise<MatterRecord[]> {
    const kept = (await keptIn(this.files.table)) as { matter?: MatterRecord; marks?: unknown }[];
    return kept.flatMap(({ matter, marks }) => (matter && marks ? matter : []));
  }

  /** What other businesses have in these tables: the keys of their photos, and their marks on drawings. */
  private others(): Observable<{ keys: string[]; marks: Set<string> }> {
    return forkJoin([
      forkJoin([this.batchs.others(), this.stashBatchs.others()]),
      forkJoin([this.matters.others(), this.stashMatters.others()]),
    ]).pipe(
      map(([batches, matters]) => ({
        keys: [...batches.flat().map(({ id }) => id), ...matters.flat().flatMap((matter) => this.idsOf(matter))],
        marks: this.marksOf(matters.flat()),
      })),
    );
  }

  /** All marks but those that only records of other businesses name. */
  private ownMarks(): Observable<DrawingGeometry[]> {
    return forkJoin([this.localGeo.findAll(), this.others(), this.matters.findAll(), this.stashMatters.findAll()]).pipe(
      map(([marks, others, matters, stashed]) => {
        const own = this.marksOf([...matters, ...stashed]);
        return marks.filter(({ id }) => own.has(id ?? '') || !others.marks.has(id ?? ''));
      }),
    );
  }

  /** The places on drawings at which something was recorded. */
  private marksOf(matters: MatterRecord[]): Set<string> {
    const points = matters.flatMap((matter) => this.flatMatterChildCollection(matter).values);
    return new Set(points.flatMap(({ geomeryPointId }) => geomeryPointId || []));
  }

  private get geoGroup(): string {
    return `${this.model}-geo-${this.libType}-${this.regionId}`;
  }

  private geometry(group: string, table?: string): LocalGeo {
    return new LocalGeo(this.api, this.enterpriseId, group, table);
  }

  protected partnerUsers(regionId: string, type: number): LocalPartnerUsers {
    return new LocalPartnerUsers(this.api, this.enterpriseId, regionId, type);
  }
}

async function emptied(tables: LocalTable<any>[]): Promise<void> {
  await Promise.all(tables.map((table) => firstValueFrom(table.removeAll())));
}
