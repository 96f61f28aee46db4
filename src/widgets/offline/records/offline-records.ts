import { firstValueFrom, type Observable } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import { BatchType, type BatchRecord } from '@app/api/v2/checks/batch.model';
import { discarded } from '@app/core/local/models/checks/core-batch-table';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Velmor } from '@app/core/velmor';
import { groupBatches, groupByDay, groupTargets, type RecordedGroup, type RecordedItem } from './recorded-items';

export interface RecordedLists {
  /** What waits for its upload. */
  data: RecordedGroup[];
  /** What the user put aside. */
  dataStash: RecordedGroup[];
}

type RecordNames = Pick<RecordedItem, 'id' | 'regionId' | 'records'>;

const ALREADY_SENT = { msg: '记录可能已上传，不能暂存，请再次上传以完成' };

/** What was recorded in one package: how it is listed, put aside and deleted depends on the business. */
export class OfflineRecords {
  constructor(private readonly module: LocalMeasure) {}

  async list(): Promise<RecordedLists> {
    const { module } = this;
    const [batches, matters] = await Promise.all([all(module.batchs), all(module.matters)]);
    const regions = await all(module.regions);
    if (module.batchType === BatchType.SafetyAcceptance)
      return { data: groupByDay(batches, matters, regions), dataStash: [] };

    if (module.batchType === BatchType.ProcedureAcceptance) {
      const [stashed, stashedMatters] = await Promise.all([all(module.stashBatchs), all(module.stashMatters)]);
      return {
        data: groupBatches(batches, matters, regions),
        dataStash: groupBatches(stashed, stashedMatters, regions),
      };
    }
    const [libraries, categories] = await Promise.all([all(module.libraries), all(module.libraries.categories)]);
    return { data: groupTargets(matters, regions, libraries, categories), dataStash: [] };
  }

  /** Puts a batch aside with its checks and with what the package knows of it. An upload leaves it out. */
  async stash(item: RecordedItem): Promise<void> {
    const { module } = this;
    if (module.batchType !== BatchType.ProcedureAcceptance) return;
    // What an earlier version has put aside of the same batch would be replaced.
    await module.takeOver(item.id ?? '', '');
    const batch = await this.find(item, false);
    if (!batch) return;
    const ofBatch = ({ batchId }: { batchId: string }) => batchId === batch.id;
    const checks = await firstValueFrom(module.matters.findAll(ofBatch));
    const arrived = await firstValueFrom(module.arrived());
    // It would stay there, and nobody would be asked when it is deleted here.
    if ([batch, ...checks].some(({ id }) => arrived.has(id))) throw ALREADY_SENT;

    const building = buildingOf(batch.regionId);
    const core = await firstValueFrom(module.coreBatch.get(batch.id, false, building));
    await firstValueFrom(module.stashMatters.append(checks));
    if (core) await firstValueFrom(module.coreBatchStash.addOrUpdate(core.s ? core : (core.bak ?? core)));
    await firstValueFrom(module.stashBatchs.addOrUpdate(batch));

    // As long as its checks wait, the package holds the batch, too, or the next one would get its number.
    await firstValueFrom(module.matters.removeAll(ofBatch));
    await this.restoreCore(batch);
    await firstValueFrom(module.batchs.delete(batch.id));
    changed();
  }

  /** Its photos and its marks on the drawing go with it. */
  async delete(item: RecordNames, isStashed = false): Promise<void> {
    const isBatch = [BatchType.ProcedureAcceptance, BatchType.SafetyAcceptance].some(
      (type) => type === this.module.batchType,
    );
    const remove = async () => {
      if (!isBatch) return this.deleteTarget(item);
      const batch = await this.find(item, isStashed);
      if (batch) await this.deleteBatch(batch, isStashed);
      return !!batch;
    };
    const isGone = await this.module.withTraces(remove, isStashed ? [] : item.records);
    if (isGone) changed();
  }

  /** Deletes the checks without points, and the batches that have no others. */
  async dropEmpty(): Promise<void> {
    const { module } = this;
    const [batches, matters] = await Promise.all([all(module.batchs), all(module.matters)]);
    // The points may have been in the damaged table: the photos are then all that is left of them.
    if (await module.isDamaged()) return;
    const recorded = matters.filter((matter) => module.fixMatter(matter).libraries.length);
    const empty = batches.filter(({ id }) => !recorded.some(({ batchId }) => batchId === id));
    await module.withTraces(async () => {
      for (const batch of empty) await this.deleteBatch(batch, false);
      await firstValueFrom(module.fixLocalBatchAndMatter());
    });
    if (empty.length) changed();
  }

  private find({ id = '' }: RecordNames, isStashed: boolean): Promise<BatchRecord | undefined> {
    const { batchs, stashBatchs } = this.module;
    return firstValueFrom((isStashed ? stashBatchs : batchs).get(id));
  }

  private async deleteBatch(batch: BatchRecord, isStashed: boolean): Promise<void> {
    const { module } = this;
    const [batchs, matters] = isStashed ? [module.stashBatchs, module.stashMatters] : [module.batchs, module.matters];
    await firstValueFrom(matters.removeAll(({ batchId }) => batchId === batch.id));
    if (module.batchType === BatchType.SafetyAcceptance) await firstValueFrom(module.coreBatch.delete(batch.id));
    else if (isStashed) await firstValueFrom(module.coreBatchStash.delete(batch.id));
    else await this.restoreCore(batch);
    await firstValueFrom(batchs.delete(batch.id));
  }

  /** The package holds the batch again as the server knows it. */
  private async restoreCore({ id, regionId }: BatchRecord): Promise<void> {
    await firstValueFrom(
      this.module.coreBatch.local.edit(
        (batches) => batches.flatMap((batch) => (batch.id === id ? discarded(batch) : batch)),
        buildingOf(regionId),
      ),
    );
  }

  /** Takes one target out of the first check that has values of it. What is then empty goes too; yields whether the batch did. */
  private async deleteTarget({ id, regionId }: RecordNames): Promise<boolean> {
    let emptied: string | undefined;
    const left = await firstValueFrom(
      this.module.matters.local.edit((matters) => {
        for (const matter of matters)
          for (const library of matter.libraries) {
            const place = library.targets.findIndex((one) => one.targetId === id && one.regionId === regionId);
            if (place < 0) continue;
            library.targets.splice(place, 1);
            matter.libraries = matter.libraries.filter(({ targets }) => targets.length);
            if (matter.libraries.length) return matters;
            emptied = matter.batchId;
            return matters.filter((one) => one !== matter);
          }
        return matters;
      }),
    );
    if (!emptied || left.some(({ batchId }) => batchId === emptied)) return false;
    await firstValueFrom(this.module.batchs.delete(emptied));
    return true;
  }
}

const all = <Row>(table: { findAll(): Observable<Row[]> }): Promise<Row[]> => firstValueFrom(table.findAll());

const changed = () => Velmor.events.emit('offline:refresh', {});
