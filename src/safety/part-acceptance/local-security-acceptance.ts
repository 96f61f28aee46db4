import { firstValueFrom, forkJoin } from 'rxjs';
import type { Api } from '@app/api/api';
import { enterpriseOf } from '@app/api/region-ids';
import {
  BatchType,
  PointResult,
  type BatchRecord,
  type LibraryValueRecord,
  type MatterRecord,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { byMarker } from '@app/core/local/modules/joined-check';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import { SharedChecks } from '@app/core/local/modules/shared-checks';
import type { Place } from '@app/core/local/modules/measure-records';
import type { Task } from '@app/core/local/task-queue';
import { hashStr } from '@app/core/values/hash-str';
import { LocalSafeAccept } from './local-safe-accept';

type PointArguments = [
  target: TargetValueRecord,
  pointId: string,
  groupId: string,
  lat?: string | number,
  lng?: string | number,
  drawingId?: string,
  id?: string,
];

/**
 * The safety acceptance of a building's parts on their drawings. A part has one batch for each sub-item, whose name is
 * the `key` of the makers that end in 1.
 */
export class LocalSecurityAcceptance extends LocalMeasure {
  readonly safe = new LocalSafeAccept(this.api, this.enterpriseId, this.regionId);

  constructor(api: Api, enterpriseId: string, regionId: string, bid?: string) {
    const type = BatchType.SafetyAcceptance;
    super(api, enterpriseId, regionId, type, 'sec', type, RegionType.Project);
    this.bid = bid;
    this.config.constructionUser = true;
    // The package has them; an upload needn't renew them.
    this.config.customCategories = true;
    this.matters.shared = new SharedChecks(this, byMarker);
  }

  override getDownloadTasks(): Task[] {
    return [...super.getDownloadTasks(), this.safe.download()];
  }

  /** The records have arrived by now. If this failed the upload, they would be sent again. */
  override getUploadTasks(): Task[] {
    return [...super.getUploadTasks(), this.safe.download()];
  }

  getBatchId1(region: Place, key: string): string {
    return hashStr(`${this.model}-${key}-${region.id}`);
  }

  getMatterId1(region: Place, key: string, roleType: number): string {
    return hashStr(`${this.model}-${key}-${region.id}-${roleType}`);
  }

  newBatch1(region: Place, key: string): BatchRecord {
    return {
      id: this.getBatchId1(region, key),
      tags: '',
      enterpriseId: enterpriseOf(region.id),
      batchType: this.batchType,
      name: region.name ?? '',
      regionId: region.id,
    };
  }

  newMatter1(batchId: string, region: Place, roleType: number, key: string): MatterRecord {
    return { ...this.newMatter(batchId, region, null, null, roleType), id: this.getMatterId1(region, key, roleType) };
  }

  /** The unit goes only to an entry that is new. */
  override newTargetValue(
    library: LibraryValueRecord,
    region: Place,
    targetId: string,
    unitId?: string,
    unitName?: string,
  ): TargetValueRecord {
    const value = super.newTargetValue(library, region, targetId);
    value.accountabilityUnitId ??= unitId;
    value.accountabilityUnitName ??= unitName;
    return value;
  }

  /** A point that passes. The caller adds it to its target. */
  newTargetValuePoint_quality(...point: PointArguments): TargetValuePoint {
    return this.judgedPoint(PointResult.Pass, point);
  }

  /** A problem. The caller adds it to its target. */
  override newTargetValuePoint(...point: PointArguments): TargetValuePoint {
    return this.judgedPoint(PointResult.Burst, point);
  }

  /** What was sent leaves the phone: from then on only the rows of `safe` say that its part is accepted. */
  protected override async settle(sent: BatchRecord[]): Promise<void> {
    const isSent = ({ batchId }: MatterRecord) => sent.some(({ id }) => id === batchId);
    const [matters, known] = await firstValueFrom(forkJoin([this.matters.findAll(isSent), this.safe.findAll()]));
    const accepted = matters.flatMap(({ regionId: regionid, libraries }) =>
      libraries.map(({ libCategoryId: categoryId = '' }) => ({ regionid, categoryId })),
    );
    const isNew = (row: (typeof accepted)[number]) =>
      !known.some(({ regionid, categoryId }) => regionid === row.regionid && categoryId === row.categoryId);
    await firstValueFrom(this.safe.append(accepted.filter(isNew)));
  }

  private judgedPoint(result: number, point: PointArguments): TargetValuePoint {
    return { ...this.newPoint(...point), values: [String(result)], result, recordType: result, description: '' };
  }
}
