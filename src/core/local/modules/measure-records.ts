import type { Api } from '@app/api/api';
import { enterpriseOf } from '@app/api/region-ids';
import {
  PointKind,
  PointResult,
  type BatchRecord,
  type LibraryValueRecord,
  type MatterRecord,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { hashStr } from '../../values/hash-str';
import { Velmor } from '../../velmor';
import { LocalBizModule } from './local-biz-module';
import { holdsAnything } from './measured-matter';

/** The place of a record; pages also hand in regions that they have put together themselves. */
export type Place = Pick<Region, 'id'> & Partial<Region>;
/** The library of a record; a problem may have none. */
export type Subject = { id?: string; name?: string } | null | undefined;
export type Targets = Pick<LibraryTarget, 'id'>[] | null | undefined;

/**
 * Makes the records of a business: a batch, a role's check of it, and in the check its libraries, targets and points.
 * The ids follow from place, library, role and number, so that every phone and the server mean the same record.
 * Arguments that are not used here serve the businesses.
 */
export abstract class MeasureRecords extends LocalBizModule {
  /** The task that the records belong to. */
  bid?: string;

  constructor(
    api: Api,
    enterpriseId: string,
    regionId: string,
    readonly libType: number,
    model: string,
    readonly batchType: number,
    readonly regionType: number,
    regionTypes?: number,
  ) {
    super(api, enterpriseId, regionId, model, regionTypes);
  }

  getBatchId(
    region: Place,
    library: Subject,
    _targets?: Targets,
    _roleType?: number,
    _memberId?: string | null,
    batchNo?: number,
  ): string {
    return hashStr(`${this.model}-${region.id}-${library?.id}-${batchNo}`);
  }

  getMatterId(
    region: Place,
    library: Subject,
    _targets?: Targets,
    roleType?: number,
    _memberId?: string | null,
    batchNo?: number,
    times?: number,
  ): string {
    const numbers = [batchNo, times].filter(Boolean).map((number) => `-${number}`);
    return hashStr(`${this.model}-${region.id}-${library?.id}-${roleType}${numbers.join('')}`);
  }

  /**
   * The number of a new batch, given all of its place and library, with those in the stash. After deletions their count
   * alone would name a batch that exists, which the new one would overwrite.
   */
  nextBatchNo(batches: { batchNo?: number }[]): number {
    return Math.max(batches.length, ...batches.map(({ batchNo }) => Number(batchNo ?? 0))) + 1;
  }

  newBatch(
    region: Place,
    library?: Subject,
    targets?: Targets,
    roleType?: number,
    memberId?: string | null,
    batchNo?: number,
  ): BatchRecord {
    const id = this.getBatchId(region, library, targets, roleType, memberId, batchNo);
    return {
      id,
      tags: '',
      enterpriseId: enterpriseOf(region.id),
      batchRegionShipsDto: [{ batchId: id, regionId: region.id, finishRate: 0, defaultLibraryId: library?.id }],
      batchType: this.batchType,
      name: region.name ?? '',
      regionId: region.id,
      libraryId: library?.id,
      libraryName: library?.name,
      batchNo,
    };
  }

  newMatter(
    batchId: string,
    region: Place,
    library?: Subject,
    targets?: Targets,
    roleType = 0,
    memberId?: string | null,
    batchNo?: number,
    times?: number,
  ): MatterRecord {
    return {
      id: this.getMatterId(region, library, targets, roleType, memberId, batchNo, times),
      roleType,
      regionId: region.id,
      batchType: this.batchType,
      batchId,
      checkedDate: new Date().toISOString(),
      libraries: [],
      attendUsers: [],
      bid: this.bid,
      batchTimes: times,
      description: '',
    };
  }

  /** The check's entry for a library and region, made when there is none. */
  newLibraryValue(
    matter: MatterRecord,
    region: Place,
    libraryId: string,
    categoryId?: string,
    minDescribe?: string,
  ): LibraryValueRecord {
    const known = matter.libraries.find((one) => one.libraryId === libraryId && one.regionId === region.id);
    if (known) {
      known.minDescribe = minDescribe;
      return known;
    }
    const isOutdoor = this.regionType === RegionType.Project && region.regionType === RegionType.Outdoor;
    const value: LibraryValueRecord = {
      bid: this.bid,
      matterId: matter.id,
      batchId: matter.batchId,
      regionId: region.id,
      regionType: isOutdoor ? 8 : 1,
      result: '',
      avgDescribe: '',
      avgRate: 0,
      passStatus: 0,
      passDescribe: '',
      minRate: 0,
      minDescribe,
      partnerId: null,
      libraryId,
      targets: [],
      libraryExtends: [],
      libCategoryId: categoryId,
      lib_CategoryId: categoryId,
    };
    matter.libraries.push(value);
    return value;
  }

  /** The library's entry for a target and region, made when there is none. */
  newTargetValue(library: LibraryValueRecord, region: Place, targetId: string): TargetValueRecord {
    const known = library.targets.find((one) => one.targetId === targetId && one.regionId === region.id);
    if (known) return known;
    const value: TargetValueRecord = {
      batchId: library.batchId,
      regionId: region.id,
      libraryId: library.libraryId,
      matterId: library.matterId,
      result: 0,
      rate: 0,
      resultDescribe: '',
      targetId,
      values: [],
    };
    library.targets.push(value);
    return value;
  }

  /** The target's entry in a check that has one for the library. */
  getTarget(matter: MatterRecord, libraryId: string, region: Place, targetId: string): TargetValueRecord | undefined {
    return matter.libraries
      .find((one) => one.libraryId === libraryId && one.regionId === region.id)!
      .targets.find((one) => one.targetId === targetId && one.regionId === region.id);
  }

  /** A new point, added to the target unless `isAdded` is false. The target's points are numbered anew. */
  newTargetValuePoint(
    target: TargetValueRecord,
    geomeryPointId: string,
    groupId: string,
    lat?: string | number,
    lng?: string | number,
    drawingId?: string,
    id?: string,
    isAdded?: boolean,
  ): TargetValuePoint {
    const point = this.newPoint(target, geomeryPointId, groupId, lat, lng, drawingId, id);
    if (isAdded !== false) target.values?.push(point);
    target.values?.forEach((one, index) => {
      one.id = `${String(index + 1).padStart(2, '0')}-${one.id.split('-')[1] ?? one.id}`;
    });
    return point;
  }

  protected newPoint(
    { matterId, regionId, libraryId, batchId, targetId }: TargetValueRecord,
    geomeryPointId: string,
    groupId: string,
    lat?: string | number,
    lng?: string | number,
    drawingId?: string,
    id?: string,
  ): TargetValuePoint {
    return {
      id: id || Velmor.uuid(),
      geomeryPointId,
      matterId,
      regionId,
      libraryId,
      batchId,
      targetId,
      values: [],
      result: PointResult.Pass,
      groupId,
      dataType: PointKind.Values,
      groupIndex: 1,
      lat,
      lng,
      drawingId,
      recordType: 1,
    };
  }

  /** Drops the targets without points and then the libraries that hold nothing. */
  fixMatter(matter: MatterRecord): MatterRecord {
    for (const library of matter.libraries) library.targets = library.targets.filter(({ values }) => values?.length);
    matter.libraries = matter.libraries.filter(holdsAnything);
    return matter;
  }

  flatMatterChildCollection(matter: MatterRecord) {
    const libraries = matter.libraries ?? matter.librarys ?? [];
    const targets = libraries.flatMap((library) => library.targets);
    return { libraries, targets, values: targets.flatMap(({ values }) => values) };
  }
}
