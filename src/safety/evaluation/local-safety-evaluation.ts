import { concatMap, defer, firstValueFrom, forkJoin, of, throwError, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type {
  EvaluationOptionRecord,
  EvaluationProblemRecord,
  EvaluationResultRecord,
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
import { Receipts } from '@app/core/local/transfer/receipts';
import { UPLOAD_TIMEOUT } from '@app/core/local/transfer/upload-timeout';
import { Velmor } from '@app/core/velmor';
import { checkPhotoGroup } from './check-photo-group';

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

  /** The user leads the evaluation: his upload ends it. */
  isLed = false;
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

  /** What others send after the leader would change the score of an evaluation that has ended. */
  protected override async beforeUpload(): Promise<void> {
    const tables = this.recordTables();
    const waiting = (await Promise.all(tables.map((table) => this.lacking(table)))).flat();
    if (this.isLed || !waiting.length) return;
    const found = await firstValueFrom(
      this.api.safe.querySafetyEvaluation(this.enterpriseId, BatchType.SafetyEvaluation, this.taskId),
    );
    this.hasEnded = !!found?.items?.some(({ id, status }) => idText(id) === this.taskId && status !== PlanStatus.Open);
    if (!this.hasEnded) return;
    const why = '该评价已结束';
    // What may have arrived before the end is not offered for deletion: its photos would go from the server, too.
    const begun = await firstValueFrom(forkJoin(tables.map((table) => new Receipts(table).ofRows())));
    const ids = new Set(begun.flat().map(({ id }) => id));
    for (const { id } of waiting) if (ids.has(id)) this.outcome.leaveOut(id, why);
    await this.leaveOut(() => why);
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
