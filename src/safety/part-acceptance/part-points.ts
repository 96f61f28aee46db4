import { firstValueFrom } from 'rxjs';
import type { MatterRecord, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { Place } from '@app/core/local/modules/measure-records';
import { Velmor } from '@app/core/velmor';
import type { LocalSecurityAcceptance } from './local-security-acceptance';
import { FIT_ITEM, type SecurityProblemEntryResult, type SubItem } from './point-entry.model';

/** A place on a drawing. */
export interface Spot {
  id: string;
  latlng: [number, number];
  drawingId: string;
}

/**
 * The points of one part and sub-item, each with a record for every problem. Every change is made on what the table
 * holds, in its turn, and one that fails changes nothing. Batch and check are on the phone only while they have a point.
 */
export class PartPoints {
  private readonly batchId: string;
  private turn: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly local: LocalSecurityAcceptance,
    private readonly region: Place,
    private readonly secItem: SubItem,
    private readonly roleType: number,
  ) {
    this.batchId = local.getBatchId1(region, secItem.name);
  }

  /** The group of a point's photos. */
  groupOf(pointId: string): string {
    return `sec-${this.batchId}-${this.secItem.id}-${pointId}`;
  }

  /** The records of each point, by its id. */
  async read(): Promise<Map<string, TargetValuePoint[]>> {
    const points = new Map<string, TargetValuePoint[]>();
    for (const record of this.recordsOf(await this.matter()))
      points.set(record.geomeryPointId, [...(points.get(record.geomeryPointId) ?? []), record]);
    return points;
  }

  /**
   * Writes a point anew, and yields its records. The points of an item share the unit of its entry, which an edit
   * rewrites; so each record also names the unit that was chosen for it.
   */
  reSet({ id, latlng, drawingId }: Spot, result: SecurityProblemEntryResult): Promise<TargetValuePoint[]> {
    const { local, region } = this;
    const { problems, partner, ...chosen } = result;
    const unit = { accountabilityUnitId: partner?.id ?? '', accountabilityUnitName: partner?.name ?? '' };
    return this.change((matter) => {
      for (const target of this.takeOut(matter, id)) Object.assign(target, unit);
      const library = local.newLibraryValue(matter, region, problems[0].libraryId, this.secItem.id);
      return problems.map((problem) => {
        const target = local.newTargetValue(library, region, problem.id, partner?.id ?? '', partner?.name ?? '');
        const make = problem.id === FIT_ITEM.id ? 'newTargetValuePoint_quality' : 'newTargetValuePoint';
        const record = { ...local[make](target, id, this.groupOf(id), ...latlng, drawingId), ...chosen, ...unit };
        target.values.push(record);
        return record;
      });
    });
  }

  move(pointId: string, [lat, lng]: [number, number]): Promise<void> {
    return this.change((matter) => {
      for (const record of this.recordsOf(matter))
        if (record.geomeryPointId === pointId) Object.assign(record, { lat: String(lat), lng: String(lng) });
    });
  }

  async remove(pointId: string): Promise<void> {
    await this.change((matter) => this.takeOut(matter, pointId));
    await this.dropPhotos(pointId).catch(Velmor.error());
  }

  /** Of a point that is gone, or never was written: an upload would send them for nothing. */
  async dropPhotos(pointId: string): Promise<void> {
    await this.local.retractFiles(({ group }) => group === this.groupOf(pointId));
  }

  /** Yields the entries that held the point. */
  private takeOut(matter: MatterRecord, pointId: string) {
    const isOfPoint = ({ geomeryPointId }: TargetValuePoint) => geomeryPointId === pointId;
    const holders = this.local.flatMatterChildCollection(matter).targets.filter(({ values }) => values.some(isOfPoint));
    for (const target of holders) target.values = target.values.filter((record) => !isOfPoint(record));
    return holders;
  }

  private change<Result>(edit: (matter: MatterRecord) => Result): Promise<Result> {
    const { local, batchId } = this;
    const changed = this.turn.then(async () => {
      const matter = await this.matter();
      const result = edit(matter);
      if (local.fixMatter(matter).libraries.length) {
        await firstValueFrom(local.batchs.addOrUpdate(local.newBatch1(this.region, this.secItem.name)));
        await firstValueFrom(local.matters.addOrUpdate(matter));
      } else {
        await firstValueFrom(local.matters.delete(matter.id));
        if (!(await this.stored())) await firstValueFrom(local.batchs.delete(batchId));
      }
      return result;
    });
    this.turn = changed.catch(() => undefined);
    return changed;
  }

  private recordsOf(matter: MatterRecord): TargetValuePoint[] {
    return this.local.flatMatterChildCollection(matter).values;
  }

  private stored(): Promise<MatterRecord | undefined> {
    return firstValueFrom(this.local.matters.find(({ batchId }) => batchId === this.batchId));
  }

  private async matter(): Promise<MatterRecord> {
    return (
      (await this.stored()) ?? {
        ...this.local.newMatter1(this.batchId, this.region, this.roleType, this.secItem.name),
        checkedUnit: Velmor.user?.enterprise.name,
        checkedUser: Velmor.user?.name,
        enterpriseType: Velmor.user?.enterprise.type,
        tags: '',
      }
    );
  }
}
