import { concatMap, defer, firstValueFrom, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { LibraryType, type LibraryRecord } from '@app/api/v2/checks/library.model';
import { DangerousStatus, type DangerousProject } from '@app/api/v2/safety/dangerous.model';
import { LocalLibraries } from '@app/core/local/models/checks/local-libraries';
import { LocalDangerousRecord, queryUnderWay } from '@app/core/local/models/local-dangerous-record';
import { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { Task } from '@app/core/local/task-queue';
import { listOf } from '@app/core/local/transfer/download-table';
import { SharedRows } from '@app/core/local/transfer/shared-rows';
import { dynamicLabel, gravest } from '../grading/levels';
import { FirstPhotos } from './first-photos';
import { listed } from './listed';
import { mainGroup } from './photo-groups';

export const DANGEROUS_MODEL = 'dangerou';

/** The dangerous sub-projects of a stage, and their weekly updates until these are uploaded. */
export class LocalDangerous extends LocalBizModule {
  readonly localDangerousRecord = new LocalDangerousRecord(this.api, this.enterpriseId, this.regionId);
  /** The main photos. */
  readonly localDrawings = new FirstPhotos(this.api, this.enterpriseId, this.regionId, 'dangerous-record-img');
  /** Shared by the packages of a site: their list removes them with the last one. */
  readonly libraries = new LocalLibraries(this.api, this.enterpriseId, LibraryType.DangerousGrading);
  private readonly shared = new SharedRows<DangerousProject>(`dangerous-${this.regionId}`, {
    about: ({ field, of }, { name }) => {
      const subject = field === 'nextPlan' ? '下周计划' : field === 'value' && of['libraryName'];
      return subject ? `${name}${subject}` : undefined;
    },
    keyOf: ({ groupId, libraryId, id }) => groupId ?? libraryId ?? id,
  });
  readonly localDangerousRecordUp = this.recorded<DangerousProject>(
    `local-dangerous-recordUp-${this.regionId}`,
    (rows) =>
      this.shared.send(rows, (joined) =>
        this.api.dangerous.patchDangerousNew(
          this.enterpriseId,
          joined.map((project) => this.graded(project)),
          // The server numbers the work records.
          { appends: true },
        ),
      ),
  );
  private gradings: LibraryRecord[] = [];

  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, DANGEROUS_MODEL);
  }

  override getDownloadTasks(): Task[] {
    const photos: Task<DangerousProject[]> = {
      observe: listOf(defer(() => queryUnderWay(this.api, this.enterpriseId, this.regionId))),
      callback: (records, queue) =>
        queue.append(
          this.localDrawings.tasks(
            records.map(({ id }) => [id, mainGroup(id)]),
            true,
          ),
        ),
    };
    return [this.localDangerousRecord.download(), photos, this.libraries.download()];
  }

  /** An update sends the whole record: begun from the old one, the next would undo the plan and the work just sent. */
  override getUploadTasks(): Task[] {
    return [...super.getUploadTasks(), this.localDangerousRecord.download()];
  }

  /** Keeps the week's update of a sub-project, which was begun from that of the package. */
  saveUpdate(update: DangerousProject, begun: DangerousProject): Observable<unknown> {
    const { localDangerousRecordUp: table } = this;
    return this.shared.begin(begun, table.get(update.id)).pipe(concatMap(() => table.addOrUpdate(update)));
  }

  protected override async beforeUpload(): Promise<void> {
    const { localDangerousRecordUp: table } = this;
    const updates = await this.lacking(table);
    if (!updates.length) return;
    this.gradings = await firstValueFrom(this.libraries.findAll());
    const projects = updates.some(isUnderWay)
      ? await listed(queryUnderWay(this.api, this.enterpriseId, this.regionId))
      : [];
    const underWay = new Set(projects.map(({ id }) => id));
    await this.leaveOut((update: DangerousProject) =>
      isUnderWay(update) && !underWay.has(update.id) ? `${update.name}已消除` : undefined,
    );
    // What the user has eliminated himself keeps his last update, which can meet that of another who did so, too.
    const { dangerous } = this.api;
    const all = defer(() => dangerous.queryDangerousNewApp(this.enterpriseId, this.regionId));
    const eliminated = updates.every(isUnderWay) ? [] : await firstValueFrom(listOf(all));
    // The operation is the phone's own.
    const theirs = [...projects, ...eliminated].map((project) => ({ ...project, record: undefined }));
    await this.shared.meet(await this.lacking(table), theirs);
  }

  /** The level follows from the week's information, which may come from two phones. */
  private graded(project: DangerousProject): DangerousProject {
    const dynamicLevel = gravest(project.details ?? [], this.gradings) ?? project.dynamicLevel;
    if (dynamicLevel === project.dynamicLevel) return project;
    return {
      ...project,
      dynamicLevel,
      dynamicLevelName: dynamicLabel(dynamicLevel),
      record: { ...project.record!, dynamicLevel },
    };
  }

  override async clear(): Promise<void> {
    await super.clear();
    await this.shared.clear();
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

const isUnderWay = ({ status }: DangerousProject) => Number(status) === DangerousStatus.UnderWay;
