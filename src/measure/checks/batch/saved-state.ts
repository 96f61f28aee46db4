import { firstValueFrom, forkJoin, of } from 'rxjs';
import type { BatchRecord, CoreBatchRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { LocalTable } from '@app/core/local/local-table';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';

/**
 * What the tables hold of one batch at a moment, apart from its photos. Drawing pages write into them while the batch is
 * open, and so do its draft and a save that breaks off: `restore` takes that back.
 */
export class SavedState {
  private constructor(
    private readonly local: LocalMeasure,
    private readonly batchId: string,
    readonly rows: {
      batch?: BatchRecord;
      matters: MatterRecord[];
      stashedBatch?: BatchRecord;
      stashedMatters: MatterRecord[];
      stashedCore?: CoreBatchRecord;
      marks: DrawingGeometry[];
    },
  ) {}

  /** With `marks` as those on drawings, where others have come since. */
  static async read(local: LocalMeasure, batchId: string, marks?: DrawingGeometry[]): Promise<SavedState> {
    const ofBatch = (matter: MatterRecord) => matter.batchId === batchId;
    const tables = forkJoin({
      batch: local.batchs.get(batchId),
      matters: local.matters.findAll(ofBatch),
      stashedBatch: local.stashBatchs.get(batchId),
      stashedMatters: local.stashMatters.findAll(ofBatch),
      stashedCore: local.coreBatchStash.get(batchId),
      marks: marks ? of(marks) : local.localGeo.findAll(),
    });
    return new SavedState(local, batchId, await firstValueFrom(tables));
  }

  /** A row that an upload has taken meanwhile does not come back. */
  async restore(): Promise<void> {
    const { local, batchId } = this;
    const { batch, matters, stashedBatch, stashedMatters, stashedCore, marks } = this.rows;
    const checks = [...matters, ...stashedMatters];
    const ofBatch = (matter: MatterRecord) => matter.batchId === batchId;
    const isBatch = ({ id }: { id: string }) => id === batchId;
    await putBack(local.matters, ofBatch, matters);
    await putBack(local.batchs, isBatch, [batch]);
    await putBack(local.stashMatters, ofBatch, stashedMatters);
    await putBack(local.stashBatchs, isBatch, [stashedBatch]);
    await putBack(local.coreBatchStash, isBatch, [stashedCore]);

    const points = checks.flatMap((matter) => local.flatMatterChildCollection(matter).values);
    const own = marks.filter(({ id }) => points.some(({ geomeryPointId }) => geomeryPointId === id));
    const others = new Set(marks.filter((mark) => !own.includes(mark)).map(({ id }) => id));
    await firstValueFrom(local.localGeo.local.edit((rows) => [...rows.filter(({ id }) => others.has(id)), ...own]));
  }
}

async function putBack<Row extends { id: string }>(
  table: LocalTable<Row>,
  isOwn: (row: Row) => boolean,
  before: (Row | undefined)[],
): Promise<void> {
  const asBefore = (row: Row) => (isOwn(row) ? (before.find((one) => one?.id === row.id) ?? []) : row);
  await firstValueFrom(table.local.edit((rows) => rows.flatMap(asBefore)));
}
