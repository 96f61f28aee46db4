import { firstValueFrom, forkJoin } from 'rxjs';
import type { BatchRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';

/**
 * What the phone holds of one batch at a moment. Cameras and drawing pages write into the tables while the batch is
 * open, and so does a save that breaks off: `restore` takes that back.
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
      files: { id: string }[];
      marks: DrawingGeometry[];
    },
    private readonly bringBackFiles: () => Promise<void>,
  ) {}

  static async read(local: LocalMeasure, batchId: string): Promise<SavedState> {
    const ofBatch = (matter: MatterRecord) => matter.batchId === batchId;
    const tables = forkJoin({
      batch: local.batchs.get(batchId),
      matters: local.matters.findAll(ofBatch),
      stashedBatch: local.stashBatchs.get(batchId),
      stashedMatters: local.stashMatters.findAll(ofBatch),
      files: local.files.findAll(({ group }) => group?.includes(batchId)),
      marks: local.localGeo.findAll(),
    });
    const rows = await firstValueFrom(tables);
    return new SavedState(local, batchId, rows, await local.files.hold(rows.files));
  }

  /** A row that an upload has taken meanwhile does not come back. */
  async restore(): Promise<void> {
    const { local, batchId } = this;
    const { batch, matters, stashedMatters, files, marks } = this.rows;
    const checks = [...matters, ...stashedMatters];
    const matterBefore = (row: MatterRecord) => matters.find(({ id }) => id === row.id) ?? [];
    await firstValueFrom(
      local.matters.local.edit((rows) => rows.flatMap((row) => (row.batchId === batchId ? matterBefore(row) : row))),
    );
    await firstValueFrom(
      local.batchs.local.edit((rows) => rows.flatMap((row) => (row.id === batchId ? (batch ?? []) : row))),
    );

    const points = checks.flatMap((matter) => local.flatMatterChildCollection(matter).values);
    const own = marks.filter(({ id }) => points.some(({ geomeryPointId }) => geomeryPointId === id));
    const others = new Set(marks.filter((mark) => !own.includes(mark)).map(({ id }) => id));
    await firstValueFrom(local.localGeo.local.edit((rows) => [...rows.filter(({ id }) => others.has(id)), ...own]));

    const kept = new Set(checks.length ? files.map(({ id }) => id) : []);
    await firstValueFrom(local.files.removeAll(({ id, group }) => group?.includes(batchId) && !kept.has(id)));

    const isOnPhone =
      stashedMatters.length || (await firstValueFrom(local.matters.find((row) => row.batchId === batchId)));
    if (isOnPhone) await this.bringBackFiles();
  }
}
