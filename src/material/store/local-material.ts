import {
  catchError,
  concat,
  concatMap,
  EMPTY,
  firstValueFrom,
  forkJoin,
  ignoreElements,
  map,
  tap,
  toArray,
  type Observable,
} from 'rxjs';
import type { Api } from '@app/api/api';
import { throwIfRefused } from '@app/api/refusal';
import { enterpriseOf } from '@app/api/region-ids';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { Material, MaterialAcceptanceRecord, MaterialCategory } from '@app/api/v2/materials/material.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { PartnerType } from '@app/api/v2/organisation/partner.model';
import { LocalTable } from '@app/core/local/local-table';
import { LocalBizModule, together, type Holdings } from '@app/core/local/modules/local-biz-module';
import type { Task } from '@app/core/local/task-queue';
import { arrivedOf } from '@app/core/local/transfer/appended-rows';
import type { Dispute } from '@app/core/local/transfer/join-states';
import { SharedRows } from '@app/core/local/transfer/shared-rows';
import { UPLOAD_TIMEOUT } from '@app/core/local/transfer/upload-timeout';
import { Velmor } from '@app/core/velmor';
import { redecided, withoutOldAgreements } from './agreements';
import { materialConfig, materialRole, reviewerFields } from './material-config';
import { joinNames } from './name-lists';
import { isStray } from './photo-groups';
import { resultNames, summedUp, TO_REVIEW, UNFINISHED } from './result-rules';

/** The region types in which materials are used. */
const PLACE_TYPES = 988;

const LINE_LABELS: Record<string, string | undefined> = {
  receiveNumber: '处理数量',
  reportNumber: '报告单编号',
};

const NOT_TOLD = { code: 400, msg: '服务器未返回该记录，请稍后再试' };

/** A material as the search lists it. */
export type FoundMaterial = Material & { parentName: string };

/** Whether a material was typed in on the phone. */
export const isCustom = (materialId?: string) => !!materialId?.startsWith('custom');

/**
 * The deliveries of one region. A record lies in one of three tables: downloaded, put aside, or waiting for its upload.
 * It is written to the next before it leaves the last, so no failure loses it.
 */
export class LocalMaterial extends LocalBizModule {
  protected override readonly sendsFilesLast = true;
  readonly config = materialConfig();

  /** The catalogue. */
  readonly remoteResults = this.table({
    table: `local-material-result-${this.regionId}`,
    request: () => this.api.material.categorys(this.enterpriseId, 'material,brand'),
  });
  readonly localSupplier = this.table({
    table: `local-material-supplier-${this.regionId}`,
    request: () => this.api.regions.partners(this.enterpriseId, this.regionId, null, PartnerType.Construction),
  });
  readonly localRegion = this.table({
    table: `local-material-region-${this.regionId}`,
    request: () => this.api.regions.query(this.enterpriseId, this.regionId, PLACE_TYPES),
  });
  readonly localSupervisor = this.table({
    table: `local-material-supervisor-${this.regionId}`,
    request: () =>
      this.api.regions.partners(this.enterpriseId, this.regionId, null, PartnerType.Supervision, 'members'),
  });
  readonly localMaterialMembers = this.table({
    table: `local-material-Members-${this.regionId}`,
    request: () =>
      this.api.regions.partnerDividesMembers(this.enterpriseId, this.regionId, enterpriseOf(this.regionId)),
  });
  readonly localContractBrand = this.table({
    table: `local-material-contractBrand-${this.regionId}`,
    request: () => this.api.material.managementQuery(this.enterpriseId, this.regionId),
  });
  readonly localMaterialTemplate = this.table({
    table: `local-material-template-${this.regionId}`,
    request: () =>
      this.api.material
        .contractModelQuery(this.enterpriseId, null, null, this.regionId)
        .pipe(map((page) => page?.items)),
  });

  readonly localRecord_down = this.table({
    table: `local-material-record-${this.regionId}-down`,
    request: () => this.queryRecords(),
  });
  private readonly shared = new SharedRows<MaterialAcceptanceRecord>(`material-${this.regionId}`, {
    about: (dispute, record) => this.subjectOf(dispute, record),
    words: (value, field) => (/status$/i.test(field) ? resultNames[value] : undefined),
  });
  /** What the server has of the records that an upload sends. */
  private theirs: MaterialAcceptanceRecord[] = [];
  readonly localRecord_up = this.recorded<MaterialAcceptanceRecord>(
    `local-material-record-${this.regionId}-up`,
    (rows) =>
      this.shared.send(rows, (joined) => {
        const summed = joined.map((record) => this.summed(record));
        return this.api.material.materialAcceptanceBatchUpload(this.enterpriseId, summed, { timeout: UPLOAD_TIMEOUT });
      }),
  );
  readonly localRecord_staging = this.guarded(
    new LocalTable<MaterialAcceptanceRecord>(`local-material-record-${this.regionId}-staging`),
  );

  /** These two serve all regions. */
  readonly localMaterialSearchHistory = new LocalTable<FoundMaterial>('local-material-search-history');
  readonly localCustomMaterial = new LocalTable<Material>('local-custom-material');

  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, 'material');
  }

  override getDownloadTasks(): Task[] {
    return [
      this.remoteResults,
      this.localSupplier,
      this.localRecord_down,
      this.localRegion,
      this.localSupervisor,
      this.localMaterialMembers,
      this.localContractBrand,
      this.localMaterialTemplate,
    ].map((table) => table.download());
  }

  /** The files are listed first and sent last: after the records, and after what the server has made of them. */
  override getUploadTasks(): Task[] {
    return [...super.getUploadTasks(), this.localRecord_down.download()];
  }

  /** The catalogue and the places stay. */
  override async clear(): Promise<void> {
    const tables: LocalTable[] = [
      this.localRecord_staging,
      this.localRecord_down,
      this.localSupplier,
      this.localSupervisor,
      this.localMaterialMembers,
      this.localContractBrand,
      this.localMaterialTemplate,
    ];
    await firstValueFrom(forkJoin(tables.map((table) => table.removeAll())));
    await super.clear();
    await this.shared.clear();
  }

  /** Puts a record aside, which takes it out of the upload. */
  stage(record: MaterialAcceptanceRecord): Observable<unknown> {
    return move(record, this.localRecord_up, this.localRecord_staging);
  }

  /** Hands in a record that was entered here, without the photos of lines that were deleted. */
  confirm(record: MaterialAcceptanceRecord): Observable<unknown> {
    const strays = this.files.retract(({ group }) => isStray(group, record));
    return concat(move(record, this.localRecord_staging, this.localRecord_up), strays.pipe(ignoreElements()));
  }

  /** Hands in a downloaded record, which leaves the package: `begun` is what it was there. */
  review(record: MaterialAcceptanceRecord, begun: MaterialAcceptanceRecord): Observable<unknown> {
    const { localRecord_down: from, localRecord_up: to } = this;
    return this.shared.begin(begun, to.get(record.id)).pipe(concatMap(() => move(record, from, to)));
  }

  /** Deletes what the phone has recorded under an id, with its photos. */
  discard(id: string): Observable<unknown> {
    return forkJoin([this.localRecord_staging.delete(id), this.localRecord_up.delete(id)]).pipe(
      concatMap(() => this.retractFiles((file) => this.belongsTo(file, [id]))),
    );
  }

  /** Whether a record of any of the three tables passes the test. */
  hasRecord(test: (record: MaterialAcceptanceRecord) => unknown): Observable<boolean> {
    const tables = [this.localRecord_down, this.localRecord_staging, this.localRecord_up];
    return forkJoin(tables.map((table) => table.find(test))).pipe(map((found) => found.some(Boolean)));
  }

  materialOf(id: string): Observable<Material | undefined> {
    if (isCustom(id)) return this.localCustomMaterial.get(id);
    return this.remoteResults.findAll().pipe(map((categories) => materialIn(categories, id)));
  }

  /** The brands that the contract allows, joined by ",". */
  contractBrandsOf({ id }: Material): Observable<string> {
    return this.localContractBrand
      .find(({ materialId }) => materialId === id)
      .pipe(map((entry) => entry?.agreementBrand ?? ''));
  }

  /** Keeps the brands or models that were typed in for a material, to offer them again. */
  amend(material: Material, change: Pick<Material, 'brand' | 'model'>): Observable<unknown> {
    if (isCustom(material.id)) return this.localCustomMaterial.patch(material, { id: material.id, ...change });
    return this.remoteResults.local.edit((categories) => {
      Object.assign(materialIn(categories, material.id) ?? {}, change);
      return categories;
    });
  }

  protected override async beforeUpload(): Promise<void> {
    const waiting = await this.lacking(this.localRecord_up);
    const known = await firstValueFrom(this.shared.begunIds());
    this.theirs = [];
    // Sent unseen, a record would take the place of what others have found.
    for (const record of waiting.filter(({ id }) => known.has(id)))
      this.theirs.push(...((await this.outcome.asked([record.id], () => firstValueFrom(this.onServer(record)))) ?? []));
    await this.findNew(waiting.filter(({ id }) => !known.has(id)));
    // Also what only waits for its photos: when it is changed again, it goes on from what the server has.
    await this.shared.meet(await firstValueFrom(this.localRecord_up.findAll()), this.theirs);
    await this.leaveOut((record) => this.whyOutdated(record));
  }

  /**
   * Others may have gone on from a new record of which the answer was lost. Where the server doesn't tell about one, it is
   * sent all the same: the server may have no other answer for what it lacks.
   */
  private async findNew(records: MaterialAcceptanceRecord[]): Promise<void> {
    const mayBeThere = await firstValueFrom(this.arrived());
    const doubtful = records.filter(({ id }) => mayBeThere.has(id));
    const isThere = (record: MaterialAcceptanceRecord) =>
      this.onServer(record).pipe(map((found) => !!found.length && !!this.theirs.push(...found)));
    await firstValueFrom(arrivedOf(doubtful, isThere));
  }

  /** The record as the server has it, or none. */
  private onServer({ id }: MaterialAcceptanceRecord): Observable<MaterialAcceptanceRecord[]> {
    return this.api.material.getMaterialAcceptanceBatch(this.enterpriseId, id).pipe(
      tap<MaterialAcceptanceRecord>(throwIfRefused),
      tap((record) => {
        if (!record) throw NOT_TOLD;
      }),
      catchError((failure) => {
        if ((failure?.status ?? failure?.code) === 404) return EMPTY;
        throw failure;
      }),
      toArray(),
    );
  }

  /** Whoever agrees has seen another decision than the one that he would now agree to. */
  private whyOutdated(record: MaterialAcceptanceRecord): string | undefined {
    const role = materialRole(this.config);
    if (!role || role.accepts || !redecided(record, this.shared.joined(record), role.acceptor).length) return undefined;
    return `“${joinNames(record.materialAcceptance.map(({ materialName }) => materialName))}”：验收结果已更改，请删除本次处理后重新确认`;
  }

  protected override belongsTo({ group }: FileRecord, keys: string[]): boolean {
    return keys.some((key) => group?.startsWith(key));
  }

  protected override holdings(): Observable<Holdings> {
    return forkJoin([super.holdings(), this.localRecord_staging.findAll()]).pipe(
      map(([waiting, staged]) => {
        const aside = staged.map(({ id }) => id);
        return together([waiting, { hasReady: false, ready: [], hasAside: aside.length > 0, aside }]);
      }),
    );
  }

  protected override async removeRecords(): Promise<void> {
    await super.removeRecords();
    const staged = (await firstValueFrom(this.localRecord_staging.findAll())).map(({ id }) => id);
    await this.removeFiles((file) => !this.belongsTo(file, staged));
  }

  /** A party can only contradict its own: the findings of the others are theirs. */
  private subjectOf({ field, of }: Dispute, { materialAcceptance }: MaterialAcceptanceRecord): string | undefined {
    const own = materialRole(this.config)?.own;
    const label = own && { [own.status]: '验收结果', [own.remark]: '说明', ...LINE_LABELS }[field];
    const row = materialAcceptance.find(({ approachDetails }) => approachDetails.some((line) => line === of));
    return row && label && `${row.materialName}${of['modelName']}的${label}`;
  }

  /** The lines may come from two phones. */
  private summed(record: MaterialAcceptanceRecord): MaterialAcceptanceRecord {
    const role = materialRole(this.config);
    if (!role?.accepts) return record;
    const summed = { ...record, materialAcceptance: record.materialAcceptance.map((row) => summedUp(row, role.own)) };
    const theirs = this.theirs.find(({ id }) => id === record.id);
    return theirs ? withoutOldAgreements(summed, theirs, role.own, reviewerFields(this.config)) : summed;
  }

  private queryRecords(): Observable<MaterialAcceptanceRecord[]> {
    const { acceptanceRole } = this.config;
    const type = Number(Velmor.user?.enterprise.type);
    const accepts = acceptanceRole === 'any' || [EnterpriseType.Construction, Number(acceptanceRole)].includes(type);
    const status = accepts ? UNFINISHED : TO_REVIEW;
    return this.api.material.queryMaterialAcceptanceBatch(this.enterpriseId, this.regionId, status, null, type);
  }
}

function materialIn(catalogue: MaterialCategory[], materialId: string): Material | undefined {
  return catalogue
    .flatMap(({ children }) => children ?? [])
    .flatMap(({ material }) => material ?? [])
    .find(({ id }) => id === materialId);
}

type Records = LocalTable<MaterialAcceptanceRecord>;

/** Yields once the record is safe, and completes when it has left the other table. */
function move(record: MaterialAcceptanceRecord, from: Records, to: Records): Observable<unknown> {
  return concat(to.addOrUpdate(record), from.delete(record.id).pipe(ignoreElements()));
}
