import { catchError, concatMap, defer, firstValueFrom, forkJoin, of, throwError, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type {
  EvaluationOptionRecord,
  EvaluationProblemRecord,
  EvaluationResultRecord,
  EvaluationScore,
  EvaluationTaskRecord,
} from '@app/api/v2/safety/safety-evaluation.model';
import { PlanStatus } from '@app/api/v2/safety/special-check.model';
import { keptForms } from '@app/core/local/kept-forms';
import { LocalTable } from '@app/core/local/local-table';
import { LocalLibraries } from '@app/core/local/models/checks/local-libraries';
import { LocalRegionPartner } from '@app/core/local/models/regions/local-region-partner';
import { LocalBizModule, type AwaitsFile } from '@app/core/local/modules/local-biz-module';
import { idText } from '@app/core/local/storage/record-id';
import type { Task } from '@app/core/local/task-queue';
import { appendJointly } from '@app/core/local/transfer/appended-rows';
import { listOf } from '@app/core/local/transfer/download-table';
import { Receipts } from '@app/core/local/transfer/receipts';
import { askAbout } from '@app/core/local/transfer/shared-rows';
import { UploadQuestion } from '@app/core/local/transfer/upload-question';
import { UPLOAD_TIMEOUT } from '@app/core/local/transfer/upload-timeout';
import { Velmor } from '@app/core/velmor';
import { checkPhotoGroup } from './check-photo-group';
import { ENDS, isLedByUser } from './evaluation-leader';

/** One evaluation task on the phone: what is rated, the ratings, and the problems of the targets that fail. */
export class LocalSafetyEvaluation extends LocalBizModule {
  readonly libraries = new LocalLibraries(this.api, this.enterpriseId, BatchType.SafetyEvaluation);
  readonly regionPartner = new LocalRegionPartner(this.api, this.enterpriseId, this.regionId);
  /** The rating options. */
  readonly dir = this.table<EvaluationOptionRecord>({
    table: `${this.model}-options`,
    request: (options) => this.api.safe.queryScoreConfig(this.enterpriseId, options),
  });

  readonly loadSafetyEvaluationData = new LocalTable<EvaluationResultRecord>(`${this.model}-results`);
  readonly loadSafetyEvaluationProblem = new LocalTable<EvaluationProblemRecord>(`${this.model}-problems`);
  protected override readonly endsWithUpload = true;
  /** Copies of the ratings that went up from this phone, under the ids of their targets. */
  readonly uploaded = new LocalTable<EvaluationResultRecord>(`${this.model}-uploaded`);

  /** As the list of packages tells it. */
  task?: Pick<EvaluationTaskRecord, 'members'>;
  private hasEnded = false;

  constructor(
    api: Api,
    enterpriseId: string,
    readonly taskId: string,
    engineeringId: string,
  ) {
    super(api, enterpriseId, engineeringId, `safetyEvaluation-${taskId}`);
    this.recordedJointly(this.loadSafetyEvaluationData, ({ targetId }) => [checkPhotoGroup(taskId, targetId)]);
    this.recordedJointly(this.loadSafetyEvaluationProblem, ({ groupId }) => [groupId]);
  }

  override getDownloadTasks(): Task[] {
    const tables = [this.libraries, this.libraries.categories, this.dir, this.regionPartner];
    return [...super.getDownloadTasks(), ...tables.map((table) => table.download())];
  }

  override async clear(): Promise<void> {
    await super.clear();
    await firstValueFrom(this.uploaded.removeAll());
  }

  /** The user leads the evaluation: his upload ends it. */
  private get isLed(): boolean {
    return !!this.task && isLedByUser(this.task);
  }

  /** What the server refuses to tell keeps nothing back. */
  protected override async beforeUpload(): Promise<void> {
    const waiting = (await Promise.all(this.recordTables().map((table) => this.lacking(table)))).flat();
    if (!waiting.length) return;
    const { outcome, enterpriseId, taskId } = this;
    const query = this.api.safe.querySafetyEvaluation(enterpriseId, BatchType.SafetyEvaluation, taskId);
    const found = await outcome.asked([], () => firstValueFrom(query));
    const now = found?.items?.find(({ id }) => idText(id) === taskId);
    this.noteLeader(now?.members);
    this.hasEnded = !this.isLed && !!now && now.status !== PlanStatus.Open;
    await (this.hasEnded ? this.keepBack(waiting) : this.askAboutRatings());
  }

  /** The list may be older than the choice of the leader. */
  private noteLeader(members?: EvaluationTaskRecord['members']): void {
    const { task } = this;
    if (!task || !members?.length) return;
    const note = () => Object.assign(task, { members });
    if (!this.isLed && isLedByUser({ members })) throw new UploadQuestion(ENDS, { yes: async () => note() }, '上传');
    note();
  }

  /** What others send after the leader would change the score of an evaluation that has ended. */
  private async keepBack(waiting: { id: string }[]): Promise<void> {
    const why = '该评价已结束';
    // What may have arrived before the end is not offered for deletion: its photos would go from the server, too.
    const begun = await firstValueFrom(forkJoin(this.recordTables().map((table) => new Receipts(table).ofRows())));
    const ids = new Set(begun.flat().map(({ id }) => id));
    for (const { id } of waiting) if (ids.has(id)) this.outcome.leaveOut(id, why);
    await this.leaveOut(() => why);
  }

  /** A target has one rating, whoever of the group gives it: the later one replaces a colleague's. */
  private async askAboutRatings(): Promise<void> {
    const { api, outcome, enterpriseId, taskId } = this;
    const own = await this.lacking(this.loadSafetyEvaluationData);
    if (!own.length) return;
    // Before the first rating the server may have no record, and stumble over that.
    const query = api.safe
      .querySafetyEvaluationRecordDetail(enterpriseId, taskId, BatchType.SafetyEvaluation)
      .pipe(catchError((failure) => (failure?.status === 500 ? of(undefined) : throwError(() => failure))));
    const record = await outcome.asked([], () => firstValueFrom(query));
    if (!record?.id) return;
    const scores = (categoryId: string) =>
      firstValueFrom(listOf(api.safe.querySafetyEvaluationScore(enterpriseId, record.id, categoryId)));
    const categories = [...new Set(own.map(({ categoryId }) => categoryId))];
    const asked = await Promise.all(categories.map((id) => outcome.asked([], () => scores(id))));
    const theirs = new Map(asked.flatMap((rows = []) => rows.filter(isOfColleague)).map((row) => [row.targetId, row]));
    askAbout(
      own.flatMap(({ targetId, libraryName, targetName, specificId, specificName }) => {
        const other = theirs.get(targetId);
        if (!other || String(other.specificId) === String(specificId)) return [];
        return `${libraryName}>${targetName}：他人为“${other.specificName}”，您为“${specificName}”`;
      }),
    );
  }

  /** The leader's request ends the task, so it is not made while a photo is refused, nor again for what has arrived. */
  override getUploadTasks(): Task[] {
    const send = (results: EvaluationResultRecord[], problems: EvaluationProblemRecord[]): Observable<unknown> => {
      const { failure } = this.outcome;
      if (failure) return throwError(() => failure);
      const [body, options] = [{ results, problems }, { timeout: UPLOAD_TIMEOUT }];
      const request = this.api.safe.patchSafetyEvaluation(this.enterpriseId, this.taskId, body, options);
      if (results.length || problems.length) return request;
      return this.isLed ? this.hasOffline().pipe(concatMap((isSent) => (isSent ? of(true) : request))) : of(true);
    };
    const { observe } = appendJointly(this.loadSafetyEvaluationData, this.loadSafetyEvaluationProblem, send);
    return [...super.getUploadTasks(), { observe: defer(() => (this.hasEnded ? of(true) : observe)) }];
  }

  /** A problem of the target in the region; it is added to no list. */
  _newTargetValuePoint(
    region: { id: string },
    target: { id: string; categoryId: string },
    geomeryPointId: string,
    groupId: string,
    lat?: string | number,
    lng?: string | number,
    drawingId?: string,
    id = Velmor.uuid(),
  ): EvaluationProblemRecord {
    const { id: targetId, categoryId } = target;
    return { id, targetId, categoryId, regionId: region.id, geomeryPointId, groupId, lat, lng, drawingId };
  }

  protected override async removeSent(awaitsFile: AwaitsFile): Promise<void> {
    const results = this.loadSafetyEvaluationData;
    const before = await firstValueFrom(results.findAll());
    await super.removeSent(awaitsFile);
    const left = new Set((await firstValueFrom(results.findAll())).map(({ id }) => id));
    const sent = before.filter(({ id }) => !left.has(id));
    await firstValueFrom(this.uploaded.append(sent.map((result) => ({ ...result, id: result.targetId }))));
  }

  /** Deletes the photos of these targets that no rating or problem has: they would wait for an upload for ever. */
  dropStrayPhotos(targetIds: string[]): Observable<unknown> {
    const groupOf = (targetId: string) => checkPhotoGroup(this.taskId, targetId);
    return forkJoin([this.loadSafetyEvaluationData.findAll(), this.loadSafetyEvaluationProblem.findAll()]).pipe(
      concatMap(([results, problems]) => {
        const kept = new Set([
          ...results.map(({ targetId }) => groupOf(targetId)),
          ...problems.map(({ groupId }) => groupId),
          ...keptForms().flatMap(({ group }) => group),
        ]);
        const isOfTargets = (group: string) => targetIds.some((id) => `${group}-`.startsWith(`${groupOf(id)}-`));
        return this.files.retract(({ group }) => isOfTargets(group) && !kept.has(group));
      }),
    );
  }
}

const isOfColleague = ({ creatorUserId, creatorUserName }: EvaluationScore) =>
  creatorUserId ? String(creatorUserId) !== String(Velmor.user?.id) : creatorUserName !== Velmor.user?.name;
