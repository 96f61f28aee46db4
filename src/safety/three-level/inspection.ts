import dayjs from 'dayjs';
import { firstValueFrom } from 'rxjs';
import { BatchType, type AttendUser, type BatchRecord, type MatterRegion } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import { InspectionResult } from '@app/api/v2/reports/safety-report.model';
import type { InspectionData, InspectionMatter } from '@app/core/inspections/inspection.model';
import type { LocalBizType } from '@app/core/inspections/local-biz-type';
import { isPicketCheck } from '@app/core/inspections/picket-checks';
import { isSent } from '@app/core/local/local-files';
import { bareId } from '@app/core/local/modules/joined-check';
import type { Place } from '@app/core/local/modules/measure-records';
import { Velmor } from '@app/core/velmor';

export interface Checker {
  id: string;
  name: string;
}

const MONTHLY: number[] = [BatchType.ContractorMonthlyCheck, BatchType.DeveloperMonthlyCheck];
const DAY_AND_MINUTE = 'DDHHmm';

interface Changes {
  bathch?: Partial<BatchRecord>;
  matter?: Partial<InspectionMatter>;
}

/**
 * The inspection of a region that is being recorded. Its changes take their turns, and show in `data` only once they
 * have been written. A new one is not on the phone before its first change.
 */
export class Inspection {
  private turn: Promise<unknown> = Promise.resolve();
  private savedTexts: string;

  constructor(
    private readonly local: LocalBizType,
    readonly data: InspectionData,
  ) {
    this.savedTexts = this.texts;
  }

  /** Goes on with this period's inspection or the picket check that runs, or makes one. No team, no picket check. */
  static async open(
    local: LocalBizType,
    region: Place,
    user: Checker,
    roleType: number,
  ): Promise<Inspection | undefined> {
    const isPicket = isPicketCheck(local.batchType);
    const key = local._getBatchId(region.id);
    const matter = await firstValueFrom(
      local.matters.find((one) => (isPicket ? !one.checkedDate : one.batchId === key)),
    );
    const bathch = matter && (await firstValueFrom(local.batchs.get(matter.batchId)));
    const data: InspectionData | undefined =
      matter && bathch ? { bathch, matter } : await newRecords(local, region, roleType);
    if (!data) return undefined;

    const inspection = new Inspection(local, data);
    data.matter.groupId ??= photoGroup(local, data.bathch.id, data.matter.id);
    if (!data.matter.attendUsers?.length) data.matter.attendUsers = inspection.attendees([user]);
    // A change of the half-day may have been cut off.
    if (isPicket && matter) await inspection.gatherTraces();
    if (!matter) await inspection.adoptPhoto();
    return inspection;
  }

  save(changes: () => Changes = () => ({})): Promise<void> {
    return this.inTurn(() => this.write(changes()));
  }

  /** Writes what was typed into the check. One that was only looked at leaves nothing behind. */
  saveTexts(): Promise<void> {
    return this.inTurn(async () => {
      if (this.texts !== this.savedTexts) await this.write({});
    });
  }

  get checkers(): Checker[] {
    return (this.data.matter.attendUsers ?? []).map(({ userId, userName }) => ({ id: userId, name: userName }));
  }

  setCheckers(change: (before: Checker[]) => Checker[]): Promise<void> {
    return this.save(() => ({ matter: { attendUsers: this.attendees(change(this.checkers)) } }));
  }

  places(): Promise<MatterRegion[]> {
    return firstValueFrom(this.local.localMatterAndRegion.findAll(({ matterId }) => matterId === this.data.matter.id));
  }

  addPlace({ id, name }: { id: string; name: string }): Promise<void> {
    return this.inTurn(async () => {
      if ((await this.places()).some(({ regionId }) => regionId === id)) return;
      await this.write({});
      const place = { id: Velmor.uuid(), matterId: this.data.matter.id, regionId: id, regionName: name };
      await firstValueFrom(this.local.localMatterAndRegion.addOrUpdate(place));
    });
  }

  /** The group of the photos of an item without a problem: they are there again after a tap on the wrong result. */
  itemGroup(libraryId: string): string {
    return `${this.local.model}_${this.data.matter.id}_${libraryId}`;
  }

  /** Gives a library the result 无此项 or 无问题. Its problems go, with their photos. */
  pass({ id, categoryId }: LibraryRecord, region: Place, passStatus: number): Promise<void> {
    return this.inTurn(() => {
      const { matter } = this.data;
      const draft = { ...matter, libraries: matter.libraries.filter(({ libraryId }) => libraryId !== id) };
      const before = matter.libraries.filter(({ libraryId }) => libraryId === id);
      const problems = before.flatMap(({ targets }) => targets.flatMap(({ values }) => values.map(bareId)));
      const groupId = passStatus === InspectionResult.NoProblem ? this.itemGroup(id) : undefined;
      Object.assign(this.local.newLibraryValue(draft, region, id, categoryId), { passStatus, groupId });
      return this.local.withTraces(() => this.write({ matter: { libraries: draft.libraries } }), problems);
    });
  }

  /** Moves a picket check into the batch of the other half-day. Checks that have ended stay where they are. */
  setHalfDay(options: string): Promise<void> {
    return this.inTurn(async () => {
      const { local } = this;
      const { bathch, matter } = this.data;
      const before = bathch.id;
      await local.dropStrayPlaces();
      const batchId = local._getBatchId(bathch.regionId, bathch.teamId, options);
      const libraries = matter.libraries.map((library) => ({
        ...library,
        batchId,
        targets: library.targets.map((target) => ({
          ...target,
          batchId,
          values: target.values.map((value) => ({ ...value, batchId })),
        })),
      }));
      const batchRegionShipsDto = bathch.batchRegionShipsDto?.map((ship) => ({ ...ship, batchId }));
      const { isownerType } = (await firstValueFrom(local.batchs.get(batchId))) ?? {};
      await this.write({
        bathch: { id: batchId, opinion: options, batchRegionShipsDto, isownerType },
        matter: { batchId, options, libraries },
      });
      await this.gatherTraces();
      if (!(await firstValueFrom(local.matters.find((one) => one.batchId === before))))
        await firstValueFrom(local.batchs.delete(before));
    });
  }

  /** Where the app has ended behind the camera, the first photo is there before its inspection. */
  private async adoptPhoto(): Promise<void> {
    const { batchType, files } = this.local;
    const group = this.data.matter.groupId!;
    const period = MONTHLY.includes(batchType) ? group.slice(0, -DAY_AND_MINUTE.length) : group;
    const photo = await firstValueFrom(files.find((file) => file.group.startsWith(period) && !isSent(file)));
    if (photo) await this.write({ matter: { groupId: photo.group } });
  }

  /** Brings the photos and positions of a picket check to the batch that it has now. */
  private async gatherTraces(): Promise<void> {
    const { local } = this;
    const { matter } = this.data;
    const group = photoGroup(local, matter.batchId, matter.id);
    if (group === matter.groupId) return;
    const problems = local.flatMatterChildCollection(matter).values.map(({ groupId }) => groupId);
    const files = await firstValueFrom(
      local.files.local.edit((all) => all.map((file) => (file.group.endsWith(matter.id) ? { ...file, group } : file))),
    );
    const photos = files.filter(({ group }) => group.includes(matter.id) || problems.includes(group));
    const own = new Set([matter.id, ...photos.map(({ id }) => id)]);
    await firstValueFrom(
      local.localLocationInfo.local.edit((all) =>
        all.map((row) => (own.has(row.locationId) ? { ...row, pId: matter.batchId } : row)),
      ),
    );
    await this.write({ matter: { groupId: group } });
  }

  private attendees(checkers: Checker[]): AttendUser[] {
    const matterId = this.data.matter.id;
    return checkers.map(({ id, name }) => ({ matterId, userId: id, userName: name, enterpriseType: null }));
  }

  private get texts(): string {
    const { bid, remark } = this.data.matter;
    return JSON.stringify([bid || '', remark || '']);
  }

  private async write({ bathch, matter }: Changes): Promise<void> {
    const { texts } = this;
    await firstValueFrom(this.local.batchs.addOrUpdate({ ...this.data.bathch, ...bathch }));
    await firstValueFrom(this.local.matters.addOrUpdate({ ...this.data.matter, ...matter }));
    Object.assign(this.data.bathch, bathch);
    Object.assign(this.data.matter, matter);
    this.savedTexts = texts;
  }

  private inTurn(work: () => Promise<void>): Promise<void> {
    const done = this.turn.then(work);
    this.turn = done.catch(() => undefined);
    return done;
  }
}

async function newRecords(local: LocalBizType, region: Place, roleType: number): Promise<InspectionData | undefined> {
  const isPicket = isPicketCheck(local.batchType);
  const team = isPicket ? await firstValueFrom(local.localPicketCheck.find()) : undefined;
  if (isPicket && !team) return undefined;
  const batch = local.newBatch(region, team?.id);
  const matter = local.newMatter(batch.id, region, null, null, roleType);
  // A check that has ended in this half-day shares the batch, and has said who may see it.
  const stored = await firstValueFrom(local.batchs.get(batch.id));
  const ofTeam = team && { teamId: team.id, teamName: team.teamName, opinion: matter.options };
  return { bathch: { ...stored, ...batch, ...ofTeam }, matter };
}

function photoGroup(local: LocalBizType, batchId: string, matterId: string): string {
  if (isPicketCheck(local.batchType)) return local.model + batchId + matterId;
  const minute = dayjs().format(`YYYYMM${DAY_AND_MINUTE}`);
  const endings: Record<number, string> = {
    [BatchType.DailySafetyCheck]: dayjs().format('YYYY-MM-DD'),
    [BatchType.WeeklySafetyCheck]: local.getMonday('/'),
    [BatchType.ContractorMonthlyCheck]: `2-${minute}`,
    [BatchType.DeveloperMonthlyCheck]: `8-${minute}`,
  };
  return `${local.model}-${local.regionId}-${endings[local.batchType]}`;
}
