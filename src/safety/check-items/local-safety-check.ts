import dayjs from 'dayjs';
import { firstValueFrom, forkJoin, map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { siteOf } from '@app/api/region-ids';
import {
  PointKind,
  PointResult,
  type BatchRecord,
  type LibraryValueRecord,
  type MatterRecord,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { Place, Subject, Targets } from '@app/core/local/modules/measure-records';
import { Velmor } from '@app/core/velmor';
import type { ItemProblem } from './item-problem.model';

/** The one check that a package holds between two uploads. */
export interface OpenCheck {
  batch: BatchRecord;
  matter: MatterRecord;
}

/** An item of a check, and the group of its photos. */
export interface CheckedItem {
  library: Pick<LibraryRecord, 'id' | 'categoryId'>;
  targetId: string;
  group: string;
  /** Goes into the `minDescribe` of its library value. */
  mode?: string;
}

export interface RecordedItem {
  library: LibraryValueRecord;
  target: TargetValueRecord;
  point: TargetValuePoint;
}

/** Buildings of two stages can have the same name. */
const FURTHER_REGIONS = 6815744 | RegionType.Stage;
const FURTHER_DRAWINGS = 6831360;
/** The `regionType` of a library value that lies outdoors. */
const OUTDOORS = 8;
const PointStatus = { Open: 0, Settled: 2 } as const;
/** The server is told in so many words that there is none. */
const NONE = null as never;

/** A safety business that answers a list of items: one batch, one matter, and one point for each target. */
export abstract class LocalSafetyCheck extends LocalMeasure {
  constructor(api: Api, enterpriseId: string, regionId: string, type: number, model: string) {
    super(api, enterpriseId, regionId, type, model, type, RegionType.Project);
    this.libraries.name ||= '请选择指标';
    this.libraries.categories.name = Velmor.config.get('biz512:categoryies:name') || '请选择分项';
    this.regions.regionType |= FURTHER_REGIONS;
    this.drawings.regionType |= FURTHER_DRAWINGS;
    this.matters.workingFields = ['region', '_library', '_target'];
    Object.assign(this.config, {
      camera: true,
      cameraFlags: 0,
      mark: false,
      isKeyboard: false,
      constructionUser: true,
    });
  }

  override newBatch({ id: regionId, name = '' }: Place): BatchRecord {
    return { id: Velmor.uuid(), tags: '', enterpriseId: siteOf(regionId), batchType: this.batchType, name, regionId };
  }

  override newMatter(
    batchId: string,
    region: Place,
    _library?: Subject,
    _targets?: Targets,
    roleType = 0,
  ): MatterRecord {
    const matter = super.newMatter(batchId, region, null, null, roleType);
    return { ...matter, id: Velmor.uuid(), tags: dayjs().format('YYYY-MM-DD') };
  }

  /** A target value that is there already keeps its unit. */
  override newTargetValue(
    library: LibraryValueRecord,
    region: Place,
    targetId: string,
    unitId?: string,
    unitName?: string,
  ): TargetValueRecord {
    const known = library.targets.find((one) => one.targetId === targetId && one.regionId === region.id);
    const unit = { accountabilityUnitId: unitId ?? NONE, accountabilityUnitName: unitName ?? NONE };
    return known ?? Object.assign(super.newTargetValue(library, region, targetId), unit);
  }

  /** A problem, which takes the place of the target's point unless `isAdded` is false. */
  override newTargetValuePoint(
    ...[target, geomeryPointId, groupId, lat, lng, drawingId, id, isAdded]: Parameters<
      LocalMeasure['newTargetValuePoint']
    >
  ): TargetValuePoint {
    const point = {
      ...this.newPoint(target, geomeryPointId, groupId, lat ?? NONE, lng ?? NONE, drawingId ?? NONE, id),
      result: PointResult.Burst,
      status: PointStatus.Open,
      dataType: PointKind.Record,
      liabilityId: '',
      liabilityName: '',
      timeLimit: null,
      description: '',
    };
    if (isAdded !== false) target.values = [point];
    return point;
  }

  storedCheck(): Observable<OpenCheck | undefined> {
    return forkJoin([this.batchs.find(), this.matters.find()]).pipe(
      map(([batch, matter]) => batch && matter && { batch, matter }),
    );
  }

  /** Of the user's enterprise. Nothing is stored before `saveCheck`. */
  newCheck(region: Place, roleType: number): OpenCheck {
    const batch = this.newBatch(region);
    const matter = this.newMatter(batch.id, region, null, null, roleType);
    const enterprise = Velmor.user?.enterprise;
    return { batch, matter: { ...matter, enterpriseType: enterprise?.type, checkedUnit: enterprise?.name } };
  }

  /** What a check holds of a target, at whichever place. */
  findItem({ libraries }: MatterRecord, libraryId: string, targetId: string): RecordedItem | undefined {
    for (const library of libraries.filter((one) => one.libraryId === libraryId)) {
      const target = library.targets.find((one) => one.targetId === targetId && one.values.length);
      if (target) return { library, target, point: target.values[0] };
    }
    return undefined;
  }

  /** The problem as it was told; nothing of an item that has none. */
  problemOf({ library, target, point }: RecordedItem): ItemProblem | undefined {
    if (point.result !== PointResult.Burst) return undefined;
    const { accountabilityUnitId: unitId, accountabilityUnitName: unitName = '' } = target;
    const { liabilityId, liabilityName = '', geomeryPointId, lat, lng, drawingId } = point;
    return {
      region: {
        id: library.regionId,
        name: target.regionName ?? library.regionName,
        regionType: library.regionType === OUTDOORS ? RegionType.Outdoor : undefined,
      },
      company: unitId ? { id: unitId, name: unitName } : undefined,
      liability: liabilityId ? { id: liabilityId, name: liabilityName } : undefined,
      timeLimit: Number(point.timeLimit) || undefined,
      description: point.description,
      value: drawingId ? { geomeryPointId, lat, lng, drawingId } : undefined,
    };
  }

  /** To be called before a library's items are recorded again: one that has moved leaves nothing at its former place. */
  forgetLibrary(matter: MatterRecord, libraryId: string): void {
    matter.libraries = matter.libraries.filter((one) => one.libraryId !== libraryId);
  }

  /** An item without a problem belongs to the region of the whole check. */
  recordPassed(matter: MatterRecord, item: CheckedItem): RecordedItem {
    const region = { id: matter.regionId };
    const library = this.newLibraryValue(matter, region, item.library.id, item.library.categoryId, item.mode);
    const target = this.newTargetValue(library, region, item.targetId);
    const point = this.newTargetValuePoint(target, NONE, item.group);
    Object.assign(point, { result: PointResult.Pass, status: PointStatus.Settled });
    return { library, target, point };
  }

  /** The problem must have its region and its unit. */
  recordProblem(matter: MatterRecord, item: CheckedItem, problem: ItemProblem): RecordedItem {
    const {
      liability,
      timeLimit = null,
      description = '',
      value: { geomeryPointId, lat, lng, drawingId } = {},
    } = problem;
    const [region, company] = [problem.region!, problem.company!];
    const library = this.newLibraryValue(matter, region, item.library.id, item.library.categoryId, item.mode);
    const target = this.newTargetValue(library, region, item.targetId, company.id, company.aliasName || company.name);
    const point = this.newTargetValuePoint(target, geomeryPointId || Velmor.uuid(), item.group, lat, lng, drawingId);
    Object.assign(
      point,
      { timeLimit, description },
      liability && { liabilityId: liability.id, liabilityName: liability.name },
    );
    library.regionName = target.regionName = region.name;
    return { library, target, point };
  }

  /** The batch goes first, and takes the place of one whose matter could not be written. */
  async saveCheck({ batch, matter }: OpenCheck): Promise<void> {
    await firstValueFrom(this.batchs.addOrUpdate(batch));
    await firstValueFrom(this.matters.addOrUpdate(matter));
    const used = new Set((await firstValueFrom(this.matters.findAll())).map(({ batchId }) => batchId));
    await firstValueFrom(this.batchs.removeAll(({ id }) => !used.has(id)));
  }

  /** The groups in which the phone has a photo. */
  async groupsWithPhotos(): Promise<Set<string>> {
    return new Set((await firstValueFrom(this.files.findAll())).map(({ group }) => group));
  }
}
