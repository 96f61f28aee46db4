import { concatMap, firstValueFrom, map, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { BatchType, type BatchRecord, type MatterRecord } from '@app/api/v2/checks/batch.model';
import { PartnerType } from '@app/api/v2/organisation/partner.model';
import type { SpecialCheckTask } from '@app/api/v2/safety/special-check.model';
import type { Place } from '@app/core/local/modules/measure-records';
import type { Task } from '@app/core/local/task-queue';
import { LocalSafetyCheck, type OpenCheck } from '../check-items/local-safety-check';
import { LocalSpecialCheckCategories } from './local-special-check-categories';

/** How a library was saved: 暂存 or 保存. */
export const SaveMode = { Stashed: 1, Submitted: 2 } as const;

export interface Attendee {
  id: string;
  name: string;
}

/** A row of the last choices. */
const ATTENDING = 'attending';

/** The `options` of a matter that an upload takes. */
const READY = 2;

const isReady = ({ options }: MatterRecord) => Number(options) === READY;

/** One special-check task in one project. Its check stays on the phone until it is ready. */
export class LocalSpecialCheck extends LocalSafetyCheck {
  protected override readonly sendsFilesLast = true;
  /** Whose people can attend. */
  readonly LocalPartnerUser = this.partnerUsers(
    this.regionId,
    PartnerType.Supervision | PartnerType.Construction | PartnerType.Developer,
  );
  readonly localLibraryCategory = new LocalSpecialCheckCategories(
    this.api,
    this.enterpriseId,
    this.regionId,
    this.libType,
  );

  constructor(api: Api, enterpriseId: string, projectId: string, taskId: string) {
    super(api, enterpriseId, projectId, BatchType.SpecialCheck, `biz${BatchType.SpecialCheck}${taskId}`);
    this.bid = taskId;
    this.config.customCategories = true;
    this.matters.observe = this.matters.findAll(isReady);
    this.batchs.observe = this.matters.observe.pipe(
      concatMap((ready) => this.batchs.findAll(({ id }) => ready.some(({ batchId }) => batchId === id))),
    );
  }

  override newBatch(project: Place): BatchRecord {
    return { ...super.newBatch(project), name: '', bid: this.bid };
  }

  override newTargetValue(...values: Parameters<LocalSafetyCheck['newTargetValue']>) {
    const target = super.newTargetValue(...values);
    target.problemLevel ??= null;
    return target;
  }

  override newTargetValuePoint(...values: Parameters<LocalSafetyCheck['newTargetValuePoint']>) {
    return Object.assign(super.newTargetValuePoint(...values), { problemLevel: null });
  }

  override getDownloadTasks(): Task[] {
    return [...super.getDownloadTasks(), this.LocalPartnerUser.download()];
  }

  /** The task's check as it is stored, or a new one with these people. */
  openCheck(task: SpecialCheckTask, roleType: number, attending: Attendee[] = []): Observable<OpenCheck> {
    const begin = () => {
      const check = this.newCheck({ id: task.projectId, name: task.projectName }, roleType);
      check.batch.name = task.taskName;
      attend(check.matter, attending);
      return check;
    };
    return this.storedCheck().pipe(map((stored) => stored ?? begin()));
  }

  /** Saves what was answered. The check is ready as long as every library was last saved with 保存. */
  async saveAnswers(check: OpenCheck): Promise<void> {
    const { matter } = check;
    const libraries = await firstValueFrom(this.libraries.findAll());
    const isComplete = libraries.every(({ id }) => saveModeOf(matter, id) === SaveMode.Submitted);
    await this.saveCheck({ ...check, matter: { ...matter, description: '', options: isComplete ? READY : undefined } });
  }

  /** The project is not concerned: the check is ready, and holds the reason in the place of all answers. */
  async saveNotInvolved(check: OpenCheck, reason: string): Promise<void> {
    await this.saveCheck({ ...check, matter: { ...check.matter, libraries: [], description: reason, options: READY } });
    if (await this.isDamaged()) return;
    await this.retractFiles(() => true);
  }

  /** A check begins with its first answers, and is dated by them: until then the people wait beside it. */
  async saveAttending(attending: Attendee[]): Promise<void> {
    const check = await firstValueFrom(this.storedCheck());
    if (!check) return void (await firstValueFrom(this.localCache.addOrUpdate({ id: ATTENDING, attending })));
    attend(check.matter, attending);
    await this.saveCheck(check);
  }

  /** Who was chosen for the check that has not begun. */
  attendingNext(): Observable<Attendee[] | undefined> {
    return this.localCache.get(ATTENDING).pipe(map((row) => row?.attending));
  }

  override async clear(): Promise<void> {
    await super.clear();
    await firstValueFrom(this.localCache.delete(ATTENDING));
  }

  /** Whether the check waits for its upload. */
  isReady(): Observable<boolean> {
    return this.matters.find(isReady).pipe(map(Boolean));
  }
}

/** The `SaveMode` of a library; 0 before its first save. */
export function saveModeOf(matter: MatterRecord | undefined, libraryId: string): number {
  return Number(matter?.libraries.find((one) => one.libraryId === libraryId)?.minDescribe ?? 0);
}

function attend(matter: MatterRecord, attending: Attendee[]): void {
  matter.attendUsers = attending.map(({ id, name }) => ({ matterId: matter.id, userId: id, userName: name }));
}
