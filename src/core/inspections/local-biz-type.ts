import dayjs from 'dayjs';
import { concatMap, firstValueFrom, forkJoin, map, of, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { projectOf } from '@app/api/region-ids';
import { BatchType, type BatchRecord, type MatterRecord, type MatterRegion } from '@app/api/v2/checks/batch.model';
import { PartnerType } from '@app/api/v2/organisation/partner.model';
import { RegionType } from '@app/api/v2/organisation/region.model';
import type { InspectedCategory } from '@app/api/v2/reports/safety-report.model';
import type { InspectionLocation, PicketTeam } from '@app/api/v2/safety/safety-patrol.model';
import type { LocalTable } from '../local/local-table';
import type { Holdings } from '../local/modules/local-biz-module';
import { LocalMeasure } from '../local/modules/local-measure';
import type { Place, Subject, Targets } from '../local/modules/measure-records';
import type { PackageRegion } from '../local/packages/package.model';
import type { Task } from '../local/task-queue';
import { hashStr } from '../values/hash-str';
import { Velmor } from '../velmor';
import type { InspectionMatter } from './inspection.model';
import { isPicketCheck, picketTeamType } from './picket-checks';

const TEAM_IN_FORCE = 1;
/** The `locationType` of a photo's place. */
const PHOTO = 1;

/** The safety checks that are told apart by their type: the periodic inspections and the picket checks. */
export class LocalBizType extends LocalMeasure {
  /** Handed over by the page that opens an inspection: with it, photos are recorded with their places. */
  localBiz296Config?: unknown;

  /** The places that an inspection covers. */
  readonly localMatterAndRegion: LocalTable<MatterRegion> = this.recorded(
    `${this.key}-matterAndRegion`,
    (rows) => this.api.batchs.postMatterAndRegion(this.enterpriseId, rows),
    {
      partOf: ({ matterId }) => matterId,
      prepared: this.running().pipe(
        concatMap((running) =>
          this.localMatterAndRegion.findAll(({ matterId }) => !running.some(({ id }) => id === matterId)),
        ),
      ),
    },
  );
  /** Where its photos were taken. */
  readonly localLocationInfo: LocalTable<InspectionLocation> = this.recorded(
    `${this.key}-locationInfo`,
    (rows) => this.api.safe.postPicketCheckLocationInfo(this.enterpriseId, rows),
    {
      partOf: ({ pId }) => pId,
      prepared: this.running().pipe(
        concatMap((running) =>
          this.localLocationInfo.findAll(({ pId }) => !running.some(({ batchId }) => batchId === pId)),
        ),
      ),
    },
  );
  /** What the server had of an inspection at the last transfer. The rows name their batch, since its period ends. */
  readonly localThreeLevelInspectionRecord = this.table<InspectedCategory>({
    table: `${this.key}-inspectionRecord`,
    request: () => {
      const batchId = this._getBatchId(this.regionId);
      return this.api.reports
        .queryThreeLevelInspectionReport(this.enterpriseId, batchId, null, 3)
        .pipe(map(({ items }) => (items[0]?.matterLibrary ?? []).map((row) => ({ ...row, batchId }))));
    },
  });
  /** Whose people can take part. */
  readonly localPartnerUser1 = this.partnerUsers(this.regionId, PartnerType.Supervision);
  readonly localPartnerUser2 = this.partnerUsers(this.regionId, PartnerType.Construction);
  readonly localPartnerUser3 = this.partnerUsers(projectOf(this.regionId), PartnerType.Developer);
  /** The user's teams for picket checks of the project. */
  readonly localPicketCheck = this.table<PicketTeam>({
    table: `picketCheck_${this.regionId}_${this.batchType}`,
    request: () => {
      const user = String(Velmor.user?.id);
      const team = picketTeamType(this.batchType);
      return this.api.safe
        .queryPicketCheck(this.enterpriseId, team, TEAM_IN_FORCE, null, null, null, this.regionId, user)
        .pipe(map(({ items }) => items));
    },
  });

  constructor(
    api: Api,
    enterpriseId: string,
    regionId: string,
    type: number,
    readonly region?: PackageRegion,
  ) {
    super(api, enterpriseId, regionId, type, `biz${type}`, type, RegionType.Project);
    this.config.constructionUser = true;
    if (!isPicketCheck(type)) return;
    this.matters.observe = this.matters.findAll().pipe(map((matters) => matters.filter(isEnded)));
    // Only the end of a check settles the half-day of its batch, and whether the supervision station may see it.
    this.batchs.observe = this.matters.findAll().pipe(
      concatMap((matters) =>
        this.batchs.findAll(({ id }) => {
          const own = matters.filter(({ batchId }) => batchId === id);
          return !own.length || own.some(isEnded);
        }),
      ),
    );
  }

  /** One batch for each region and period; of a picket check one for each team and half-day. */
  _getBatchId(regionId: string, teamId?: string | null, halfDay?: string | number): string {
    const parts = [this.model, regionId, this.period, ...(teamId ? [teamId, halfDay] : [])];
    return hashStr(parts.join('-'));
  }

  /** The Monday of this week. */
  getMonday(separator: string): string {
    const today = dayjs();
    return today.subtract((today.day() + 6) % 7, 'day').format(['YYYY', 'MM', 'DD'].join(separator));
  }

  /** An inspection has no library of its own; a picket check names its team in the library's place. */
  override newBatch(region: Place, team?: Subject | string): BatchRecord {
    const batch = super.newBatch(region);
    const id = this._getBatchId(region.id, typeof team === 'string' ? team : null, halfDay());
    return { ...batch, id, batchRegionShipsDto: [{ batchId: id, regionId: region.id, finishRate: 0 }] };
  }

  /** Every inspection is a check of its own, also one that goes on after an upload. */
  override newMatter(
    batchId: string,
    region: Place,
    library?: Subject,
    targets?: Targets,
    roleType?: number,
  ): MatterRecord {
    const matter = { ...super.newMatter(batchId, region, library, targets, roleType), id: Velmor.uuid() };
    if (!isPicketCheck(this.batchType)) return { ...matter, tags: this.period };
    return { ...matter, checkedDate: undefined, tags: '', options: halfDay() };
  }

  override getDownloadTasks(): Task[] {
    const tables = [this.localPartnerUser1, this.localPartnerUser2, this.localPartnerUser3, this.localPicketCheck];
    return [...super.getDownloadTasks(), ...tables.map((table) => table.download())];
  }

  override getRefersTask(): Task[] {
    return [...super.getRefersTask(), this.localThreeLevelInspectionRecord.download()];
  }

  protected override async beforeUpload(): Promise<void> {
    await super.beforeUpload();
    await this.dropStrayPlaces();
  }

  /** The place of a photo goes with it. The checks that are still here have all their photos. */
  async dropStrayPlaces(): Promise<void> {
    const [files, matters] = await firstValueFrom(forkJoin([this.files.findAll(), this.matters.findAll()]));
    const [photos, waiting] = [new Set(files.map(({ id }) => id)), new Set(matters.map(({ batchId }) => batchId))];
    const isOrphan = ({ locationType, locationId, pId }: InspectionLocation) =>
      Number(locationType) === PHOTO && waiting.has(pId) && !photos.has(locationId);
    await firstValueFrom(this.localLocationInfo.removeAll(isOrphan));
  }

  /** A batch that is held back keeps no photos: its id is also in the groups of checks that have gone up. */
  protected override holdings(): Observable<Holdings> {
    return forkJoin([super.holdings(), this.batchs.findAll()]).pipe(
      map(([held, batches]) => ({ ...held, aside: held.aside.filter((key) => !batches.some(({ id }) => id === key)) })),
    );
  }

  protected override idsOf(matter: InspectionMatter): string[] {
    return [...super.idsOf(matter), ...(matter.groupId ? [matter.groupId] : [])];
  }

  /** The picket checks that have not ended: they stay on the phone until they have. */
  running(): Observable<MatterRecord[]> {
    return isPicketCheck(this.batchType) ? this.matters.findAll((matter) => !isEnded(matter)) : of([]);
  }

  /** What a periodic inspection covers, in the user's words. */
  private get period(): string {
    const day = 'YYYY年MM月DD日';
    if (this.batchType === BatchType.WeeklySafetyCheck) return `${dayjs(this.getMonday('-')).format(day)}起一周`;
    const isMonthly = this.batchType & (BatchType.ContractorMonthlyCheck | BatchType.DeveloperMonthlyCheck);
    return dayjs().format(isMonthly ? 'YYYY年MM月' : day);
  }

  private get key(): string {
    return `biz-${this.batchType}-${this.regionId}`;
  }
}

const isEnded = ({ checkedDate }: MatterRecord) => !!checkedDate;

/** "1" in the morning, "2" in the afternoon. */
const halfDay = () => (dayjs().hour() < 12 ? '1' : '2');
