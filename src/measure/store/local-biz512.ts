import type { Api } from '@app/api/api';
import {
  BatchType,
  PointKind,
  PointResult,
  type LibraryValueRecord,
  type MatterRecord,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { LocalTarget } from '@app/core/local/models/checks/local-target';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { Place, Subject, Targets } from '@app/core/local/modules/measure-records';
import type { Task } from '@app/core/local/task-queue';
import { hashStr } from '@app/core/values/hash-str';
import { Velmor } from '@app/core/velmor';

/** Stages and the parts of buildings. */
export const DRAWING_REGIONS = 15362;

/** The library that stands for all of its type. */
export const ALL_LIBRARIES = '00.00.00';

/** What the pages hang onto a problem's check. */
const WORKING_FIELDS = [
  'region',
  'regionSelects',
  'regionSelectsLists',
  'libaraySelectItems',
  'target',
  'library',
  'url',
  'targetPath',
];

/** The monthly safety inspection: a batch for each target, whose points are records with photos. */
export class LocalBiz512 extends LocalMeasure {
  constructor(api: Api, enterpriseId: string, regionId: string, type: number = BatchType.SafetyInspection) {
    super(api, enterpriseId, regionId, type, `biz${type}`, type, RegionType.Project);
    this.libraries.name = Velmor.config.get(`biz${type}:library:name`) || '请选择指标';
    this.libraries.categories.name = Velmor.config.get(`biz${type}:categoryies:name`) || '请选择分项';
    this.drawings.regionType |= DRAWING_REGIONS;
    const select1 = Velmor.config.get(`biz${type}:select1`);
    Object.assign(this.config, { camera: true, cameraFlags: 0, mark: false, select1 });
    this.matters.workingFields = WORKING_FIELDS;
    // The safety measurement has the same.
    this.shareTables();
  }

  /** The package of the safety inspection is also that of the safety measurement, which needs all targets. */
  override getDownloadTasks(): Task[] {
    const tasks = super.getDownloadTasks();
    if (this.batchType !== BatchType.SafetyInspection) return tasks;
    return [...tasks, new LocalTarget(this.api, this.enterpriseId, ALL_LIBRARIES, this.libType).download()];
  }

  override getBatchId(region: Place, library: Subject, targets?: Targets): string {
    return hashStr(`${this.model}-${region.id}-${library?.id}-${targets?.[0]?.id}`);
  }

  /** A check has the id of its batch. */
  override getMatterId(region: Place, library: Subject, targets?: Targets): string {
    return this.getBatchId(region, library, targets);
  }

  override newMatter(
    batchId: string,
    region: Place,
    library?: Subject,
    targets?: Targets,
    roleType?: number,
    memberId?: string | null,
    times?: number,
  ): MatterRecord {
    return super.newMatter(batchId, region, library, targets, roleType, memberId, undefined, times);
  }

  override newTargetValue(
    library: LibraryValueRecord,
    region: Place,
    targetId: string,
    accountabilityUnitId?: string,
    accountabilityUnitName?: string,
  ): TargetValueRecord {
    const count = library.targets.length;
    const value = super.newTargetValue(library, region, targetId);
    const isNew = library.targets.length > count;
    return isNew ? Object.assign(value, { accountabilityUnitId, accountabilityUnitName }) : value;
  }

  /** The points keep their ids. */
  override newTargetValuePoint(
    target: TargetValueRecord,
    geomeryPointId: string,
    groupId: string,
    lat?: string | number,
    lng?: string | number,
    drawingId?: string,
    id?: string,
    isAdded?: boolean,
  ): TargetValuePoint {
    const point = {
      ...this.newPoint(target, geomeryPointId, groupId, lat, lng, drawingId, id),
      result: PointResult.Burst,
      status: 0,
      dataType: PointKind.Record,
    };
    if (isAdded !== false) target.values.push(point);
    return point;
  }
}
