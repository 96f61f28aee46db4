import { firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import type { DismantleConfirmation, HoistingMachine } from '@app/api/v2/safety/hoisting.model';
import { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { Task } from '@app/core/local/task-queue';
import { FirstPhotos } from '../store/first-photos';
import { machineGroup } from '../store/photo-groups';

/** The hoisting machines of an engineering, and what was confirmed of their dismantling until that is uploaded. */
export class LocalHoisting extends LocalBizModule {
  readonly photos = new FirstPhotos(this.api, this.enterpriseId, this.regionId, 'hoisting-record-img');
  readonly localHoistingRecord = this.table<HoistingMachine>({
    table: `local-Hoisting-record-${this.regionId}`,
    request: () => this.api.dangerous.getHoistingMachineryByRegion(this.enterpriseId, this.regionId),
    callback: (machines, queue) => queue.append(machines.map(({ id }) => this.photos.task(id, machineGroup(id)))),
  });
  readonly localHoistingRecordUp = this.recorded<DismantleConfirmation>(
    `local-Hoisting-recordUp-${this.regionId}`,
    (rows) => this.api.dangerous.setHoistingMachineryState(this.enterpriseId, rows),
  );

  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, 'Hoisting');
  }

  override getDownloadTasks(): Task[] {
    return [this.localHoistingRecord.download()];
  }

  /** Opened again, a machine would otherwise show the state that the server had before. */
  override getUploadTasks(): Task[] {
    const { observe } = this.localHoistingRecord.download();
    return [...super.getUploadTasks(), { observe, onErrorResumeNext: true }];
  }

  override async clear(): Promise<void> {
    await super.clear();
    await this.photos.clear();
    await firstValueFrom(this.localHoistingRecord.removeAll());
  }
}
