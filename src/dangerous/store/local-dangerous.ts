import { defer, firstValueFrom } from 'rxjs';
import type { Api } from '@app/api/api';
import { LibraryType } from '@app/api/v2/checks/library.model';
import { DangerousStatus, type DangerousProject } from '@app/api/v2/safety/dangerous.model';
import { LocalLibraries } from '@app/core/local/models/checks/local-libraries';
import { LocalDangerousRecord, queryUnderWay } from '@app/core/local/models/local-dangerous-record';
import { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { Task } from '@app/core/local/task-queue';
import { listOf } from '@app/core/local/transfer/download-table';
import { FirstPhotos } from './first-photos';
import { mainGroup } from './photo-groups';

export const DANGEROUS_MODEL = 'dangerou';

/** The dangerous sub-projects of a stage, and their weekly updates until these are uploaded. */
export class LocalDangerous extends LocalBizModule {
  readonly localDangerousRecord = new LocalDangerousRecord(this.api, this.enterpriseId, this.regionId);
  /** The main photos. */
  readonly localDrawings = new FirstPhotos(this.api, this.enterpriseId, this.regionId, 'dangerous-record-img');
  /** Shared by the packages of a site: their list removes them with the last one. */
  readonly libraries = new LocalLibraries(this.api, this.enterpriseId, LibraryType.DangerousGrading);
  readonly localDangerousRecordUp = this.recorded<DangerousProject>(
    `local-dangerous-recordUp-${this.regionId}`,
    (rows) => this.api.dangerous.patchDangerousNew(this.enterpriseId, rows),
  );

  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, DANGEROUS_MODEL);
  }

  override getDownloadTasks(): Task[] {
    const photos: Task<DangerousProject[]> = {
      observe: listOf(defer(() => queryUnderWay(this.api, this.enterpriseId, this.regionId))),
      callback: (records, queue) =>
        queue.append(records.map(({ id }) => this.localDrawings.task(id, mainGroup(id), true))),
    };
    return [this.localDangerousRecord.download(), photos, this.libraries.download()];
  }

  /** An update sends the whole record: begun from the old one, the next would undo the plan and the work just sent. */
  override getUploadTasks(): Task[] {
    return [...super.getUploadTasks(), this.localDangerousRecord.download()];
  }

  override async clear(): Promise<void> {
    await super.clear();
    await this.localDrawings.clear();
    await firstValueFrom(this.localDangerousRecord.removeAll());
    // The version sync forgets the table, too.
    this.localDangerousRecord.clear();
  }

  /** An update that still waits would otherwise bring the sub-project back to life. */
  async markEliminated(id: string): Promise<void> {
    const mark = (row: DangerousProject) => (row.id === id ? { ...row, status: DangerousStatus.NotUnderWay } : row);
    for (const table of [this.localDangerousRecordUp, this.localDangerousRecord])
      await firstValueFrom(table.local.edit((rows) => rows.map(mark)));
  }
}
