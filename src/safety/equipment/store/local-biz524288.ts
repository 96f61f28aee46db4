import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import {
  BatchType,
  type BatchRecord,
  type LibraryValueRecord,
  type MatterRecord,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import type { EquipmentBatch } from '@app/api/v2/safety/hoisting.model';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { Place, Subject } from '@app/core/local/modules/measure-records';
import type { Task } from '@app/core/local/task-queue';
import { Velmor } from '@app/core/velmor';
import { LocalDangerousNewDevice } from './local-dangerous-new-device';

/** The further types of regions, and of regions with drawings, that the package asks for. */
const REGION_TYPES = 525120;
const DRAWING_TYPES = 6912;

/** The acceptance of site equipment, a road of the safety acceptance (安全验收). A check has the id of its batch. */
export class LocalBiz524288 extends LocalMeasure {
  readonly localDangerousNewDevice = new LocalDangerousNewDevice(this.api, this.enterpriseId, this.regionId);

  constructor(api: Api, enterpriseId: string, regionId: string) {
    const type = BatchType.SafetyAcceptance;
    super(api, enterpriseId, regionId, type, `biz${type}`, type, RegionType.Project);
    this.regions.regionType |= REGION_TYPES;
    this.drawings.regionType |= DRAWING_TYPES;
    this.libraries.name = '';
    this.libraries.categories.name = '请选择工序';
    this.checkfull = true;
    Object.assign(this.config, {
      forms: false,
      map: true,
      isSpiltBatch: true,
      isKeyboard: false,
      saveBatchsAndMatter: false,
      reate: false,
      constructionUser: true,
      position: false,
    });
  }

  /** Every acceptance is a batch of its own, also a further one of the same machine. The server names it. */
  getBatch(region: Place, library: Subject, batchNo: number): EquipmentBatch {
    const unnamed: object = { enterpriseId: null, name: null };
    const batch = this.newBatch(region, library, null, undefined, null, batchNo);
    return { ...batch, ...unnamed, id: Velmor.uuid(), batchRegionShipsDto: [] };
  }

  getMatter(region: Place, batchId: string, roleType: number): MatterRecord {
    return { ...this.newMatter(batchId, region, null, null, roleType), id: batchId, batchTimes: 1 };
  }

  /** A check has one entry for a library, whatever its region. */
  getLibraryValue(region: Place, matter: MatterRecord, libraryId: string, categoryId?: string): LibraryValueRecord {
    const known = matter.libraries.find((one) => one.libraryId === libraryId);
    return known ?? this.newLibraryValue(matter, region, libraryId, categoryId, '');
  }

  getTargetValue(library: LibraryValueRecord, region: Place, targetId: string): TargetValueRecord {
    return library.targets.find((one) => one.targetId === targetId) ?? this.newTargetValue(library, region, targetId);
  }

  override whenSelected({ region }: { region: Pick<Region, 'regionType'> }): void {
    const map = !!(region.regionType & this.config.publicRegionType);
    Object.assign(this.config, { map, checks: !map });
  }

  override mapSelected(): void {
    this.config.checks = true;
  }

  override getDownloadTasks(): Task[] {
    const { libraries, constructionUser, superUser, memberUer, regions, localDangerousNewDevice } = this;
    return [
      libraries,
      libraries.categories,
      constructionUser,
      superUser,
      memberUer,
      regions,
      localDangerousNewDevice,
    ].map((table) => table.download());
  }

  /** The register is read anew while there is a connection: the next acceptance may have none. */
  override getRefersTask(): Task[] {
    return [...super.getRefersTask(), { ...this.localDangerousNewDevice.download(), onErrorResumeNext: true }];
  }

  protected override async removeRecords(): Promise<void> {
    await super.removeRecords();
    await firstValueFrom(this.coreBatch.removeAll());
    await firstValueFrom(this.localDangerousNewDevice.removeAll());
  }

  protected override async settle(sent: BatchRecord[]): Promise<void> {
    await firstValueFrom(this.coreBatch.removeAll((core) => sent.some(({ id }) => id === core.id)));
  }
}
