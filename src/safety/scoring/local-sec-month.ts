import { firstValueFrom, of, tap } from 'rxjs';
import type { Api } from '@app/api/api';
import {
  BatchType,
  PointKind,
  PointResult,
  type BatchRecord,
  type MatterRecord,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import { LocalTable } from '@app/core/local/local-table';
import { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { Place } from '@app/core/local/modules/measure-records';
import { idText } from '@app/core/local/storage/record-id';
import { listOf } from '@app/core/local/transfer/download-table';
import { askToDelete } from '@app/core/local/transfer/overtaken';
import { hashStr } from '@app/core/values/hash-str';
import { Velmor } from '@app/core/velmor';

const TYPE = BatchType.SafetyScoring;

/** One month's scoring of an engineering: its score sheets, and one batch with one check that holds all scores. */
export class LocalSecMonth extends LocalMeasure {
  /** Copies of the checks that went up from this phone: the server adds what comes later to them. */
  readonly uploaded = new LocalTable<MatterRecord>(`${this.model}-uploaded`);

  constructor(api: Api, enterpriseId: string, regionId: string, taskId: string) {
    super(api, enterpriseId, regionId, TYPE, `biz${TYPE}-${taskId}`, TYPE, RegionType.Stage);
    this.bid = taskId;
    this.config.constructionUser = true;
  }

  override async clear(): Promise<void> {
    await super.clear();
    await firstValueFrom(this.uploaded.removeAll());
  }

  _getBatchId(): string {
    return hashStr(`${this.model}-${this.regionId}`);
  }

  override getBatchId(): string {
    return this._getBatchId();
  }

  /** The server adds up the checks of a task: one that took an earlier one's id would replace its scores. */
  override getMatterId(): string {
    return Velmor.uuid();
  }

  _newBatch(region: Place, roleType: number, memberId?: string): BatchRecord {
    return { ...this.newBatch(region, null, null, roleType, memberId), bid: this.bid };
  }

  _newMatter(batchId: string, region: Place, roleType: number, memberId?: string): MatterRecord {
    return this.newMatter(batchId, region, null, null, roleType, memberId);
  }

  /** A problem in the region; the caller adds it to the target. */
  _newTargetValuePoint(
    region: Place,
    target: TargetValueRecord,
    geomeryPointId = '',
    groupId = '',
    lat?: string | number,
    lng?: string | number,
    drawingId?: string,
    id?: string,
  ): TargetValuePoint {
    const point = this.newPoint(target, geomeryPointId, groupId, lat, lng, drawingId, id);
    return { ...point, regionId: region.id, dataType: PointKind.Record, result: PointResult.Burst, status: 0 };
  }

  /** The server takes also the scores of a deleted task, which nobody sees. */
  protected override async beforeUpload(): Promise<void> {
    await super.beforeUpload();
    const scored = [...(await this.lacking(this.batchs)), ...(await this.lacking(this.matters))];
    if (!scored.length) return;
    // Only a list tells that a task is gone, be it empty: no answer is no proof.
    let isListed = false;
    const query = this.api.safe.querySpecialTaskGroups(this.enterpriseId, TYPE);
    const tasks = await firstValueFrom(listOf(query.pipe(tap((answer) => (isListed = !!answer)))));
    if (tasks.some(({ id }) => idText(id) === this.bid)) return;
    const why = isListed ? '该任务已删除或已完成' : '服务器未列出该任务，请稍后再试';
    for (const { id } of scored) this.outcome.leaveOut(id, why);
    // Their photos stay with them.
    this.batchs.observe = this.matters.observe = of([]);
    if (isListed) askToDelete([{ id: this.getBatchId(), why }], () => this.discardScores());
  }

  /** Photos may have gone up before the task did. Those of a check that may have arrived stay with it. */
  private async discardScores(): Promise<void> {
    const arrived = await firstValueFrom(this.arrived());
    const matters = await firstValueFrom(this.matters.findAll(({ id }) => !arrived.has(id)));
    const keys = matters.flatMap((matter) => this.idsOf(matter));
    await this.retractFiles((file) => this.belongsTo(file, keys));
    await this.clearBatchs();
  }

  protected override async settle(sent: BatchRecord[]): Promise<void> {
    const isSent = ({ batchId }: MatterRecord) => sent.some(({ id }) => id === batchId);
    await firstValueFrom(this.uploaded.append(await firstValueFrom(this.matters.findAll(isSent))));
  }
}
