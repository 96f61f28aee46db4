import { firstValueFrom as get, lastValueFrom } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import type { BatchRecord, BatchRegionShip, CoreBatchRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { keptGroups } from '@app/core/local/kept-forms';
import { LocalTable } from '@app/core/local/local-table';
import { bareId } from '@app/core/local/modules/joined-check';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { listOf } from '@app/core/local/transfer/download-table';
import { joinStates } from '@app/core/local/transfer/join-states';
import { Receipts } from '@app/core/local/transfer/receipts';
import { askAbout } from '@app/core/local/transfer/shared-rows';
import { isRefusal } from '@app/core/local/transfer/upload-outcome';
import { UploadQuestion } from '@app/core/local/transfer/upload-question';
import { groupsByKey } from '@app/core/values/grouped-by';
import { Velmor } from '@app/core/velmor';
import { PANEL_RULES, slotOf } from '@app/measure/checks/batch/panel-rules';
import { isChangedHere, isChecked, PARTIES, timesOf } from '@app/measure/checks/batch/party-slots';
import { knownMarks } from '@app/measure/points/marked-batches';

/** Ids that a colleague has taken too, and those that take their place. */
interface Renaming {
  id: string;
  batch: Pick<BatchRecord, 'id' | 'regionId'>;
  ids: [taken: string, free: string][];
  /** The number of the batch, or of the party's check of it. */
  numbers: Pick<BatchRecord, 'batchNo' | 'times'>;
  /** Photos that a broken upload has sent: they lie among the colleague's. */
  photos: string[];
  isDone?: boolean;
}

/**
 * The batches that wait here, as far as others have gone on with the same ones. Their ids follow from their numbers, so
 * phones with packages of one morning give the same ids to different batches, and the server keeps the last.
 */
export class SharedBatches {
  private readonly renamings: LocalTable<Renaming>;

  constructor(private readonly local: LocalMeasure) {
    this.renamings = new LocalTable(`renamings_${local.model}_${local.regionId}`);
  }

  /** Before an upload. Fails with a question where only the user knows whether two batches are one. */
  async meet(): Promise<void> {
    const { batchs, coreBatch, outcome } = this.local;
    await this.finishMoves();
    // Without a number of its own it is no batch of the package, but the works on a region's piles.
    const waiting = await get(batchs.findAll(({ times }) => times));
    for (const [building, batches] of groupsByKey(waiting, ({ regionId }) => buildingOf(regionId))) {
      const ids = batches.map(({ id }) => id);
      await outcome.asked(ids, () => lastValueFrom(coreBatch.download(building).observe));
      for (const batch of batches)
        if (!outcome.isLeftOut(batch.id)) await outcome.asked([batch.id], () => this.meetOne(batch));
    }
  }

  /** Those that the end of the app has cut off. */
  async finishMoves(): Promise<void> {
    for (const broken of await get(this.renamings.findAll(({ isDone }) => !isDone))) await this.apply(broken);
  }

  /** After the photos have arrived at their new place. A server that refuses has none at the old one. */
  async removeOldPhotos(): Promise<void> {
    const passOver = (failure: unknown) => {
      if (!isRefusal(failure)) throw failure;
    };
    for (const { id, photos } of await get(this.renamings.findAll())) {
      for (const photo of photos) await lastValueFrom(this.local.api.files._delete(photo)).catch(passOver);
      await get(this.renamings.delete(id));
    }
  }

  /** A batch as it is sent: with what others have made of it meanwhile. */
  async joined(batch: BatchRecord): Promise<BatchRecord> {
    const core = await this.coreOf(batch);
    const isShared = core?.bak && (!core.s || isBegunByOthers(core));
    return isShared ? { ...batch, ...(await this.join(batch, core, core.bak!)).row } : batch;
  }

  private async join(batch: BatchRecord, core: CoreBatchRecord, served: CoreBatchRecord) {
    const [mine, theirs] = [described(batch, batch.batchRegionShipsDto), described(served, served.regions)];
    const keyOf = ({ regionId }: { regionId?: string }) => regionId;
    if (!core.s) return joinStates(core.begun && described(core.begun, core.begun.regions), mine, theirs, keyOf);
    // Unit, team and range are as the first party gave them.
    const name = partOf(theirs.name, await this.placeNames(batch.regionId)) ? theirs.name : mine.name;
    return joinStates(undefined, { ...theirs, name }, mine, keyOf);
  }

  private async meetOne(batch: BatchRecord): Promise<void> {
    const { local } = this;
    const core = await this.coreOf(batch);
    if (!core?.bak) return;
    const matters = await get(local.matters.findAll(({ batchId }) => batchId === batch.id));
    const taken: MatterRecord[] = [];
    for (const matter of matters) if (await this.isTaken(matter)) taken.push(matter);
    if (!core.s) {
      const { disputes } = await this.join(batch, core, core.bak);
      askAbout(disputes.flatMap(({ field, mine, theirs }) => told(batch, field, theirs, mine)));
      for (const matter of taken) await this.checkAgain(batch, core.bak, matter);
    } else if (taken.length || (isBegunByOthers(core) && (await this.liesElsewhere(batch.id, matters))))
      await this.renumber(batch, core, matters);
    else if (isBegunByOthers(core)) await this.askForPart(batch, core, core.bak, matters);
    else if (!isChecked(core.bak) && (await this.isBegunElsewhere(batch, core.bak)))
      await this.renumber(batch, core, matters);
  }

  /**
   * A colleague's upload broke off between the batch of another part and his check. The server doesn't tell whose a batch
   * is, but the phone knows what it has sent: its own batch, which was given another name since, still has the old one.
   */
  private async isBegunElsewhere(batch: BatchRecord, served: CoreBatchRecord): Promise<boolean> {
    const { theirs, mine } = await this.partsOf(batch, served);
    if (!theirs || !mine || theirs === mine) return false;
    const receipts = new Receipts(this.local.batchs);
    const receipt = (await get(receipts.ofRows())).find(({ id }) => id === batch.id);
    return !receipt || (!receipt.hasEarlier && (await get(receipts.noted(receipt.isOpen)))(batch));
  }

  /** The server has another check under the same id. */
  private async isTaken(matter: MatterRecord): Promise<boolean> {
    const { api, enterpriseId, batchType } = this.local;
    const points = await get(listOf(api.batchs.targetValues(enterpriseId, batchType, null, matter.batchId, matter.id)));
    const own = new Set(this.local.flatMatterChildCollection(matter).values.map(bareId));
    return points.length > 0 && !points.some((point) => own.has(bareId(point)));
  }

  /** The checks were made at a mark on the drawing, and others have none there of that batch. */
  private async liesElsewhere(batchId: string, matters: MatterRecord[]): Promise<boolean> {
    const { api, enterpriseId, batchType } = this.local;
    const known = await knownMarks(this.local);
    const points = matters.flatMap((matter) => this.local.flatMatterChildCollection(matter).values);
    const marks = new Set(points.map(({ geomeryPointId }) => geomeryPointId).filter((id) => id && known.has(id)));
    if (!marks.size) return false;
    const served = await get(listOf(api.batchs.targetValues(enterpriseId, batchType, null, batchId)));
    const theirs = served.filter(({ matterId }) => !matters.some(({ id }) => id === matterId));
    return theirs.length > 0 && !theirs.some(({ geomeryPointId }) => marks.has(geomeryPointId));
  }

  private async askForPart(
    batch: BatchRecord,
    core: CoreBatchRecord,
    served: CoreBatchRecord,
    matters: MatterRecord[],
  ): Promise<void> {
    const { places, theirs, mine } = await this.partsOf(batch, served);
    if (!theirs || !mine || theirs === mine) return;
    const { batchs, coreBatch } = this.local;
    const rename = <Row extends { id: string }>(rows: Row[]) =>
      rows.map((row) => (row.id === batch.id ? { ...row, name: served.name } : row));
    throw new UploadQuestion(
      `${places.slice(0, 2).reverse().join('')}${batch.libraryName ?? ''}：您验收的"${mine}"与"${theirs}"是同一部位吗？`,
      {
        yes: async () => {
          await get(batchs.local.edit(rename));
          await get(coreBatch.local.edit(rename, buildingOf(batch.regionId)));
        },
        no: () => this.renumber(batch, core, matters),
      },
    );
  }

  private async partsOf(batch: BatchRecord, served: CoreBatchRecord) {
    const places = await this.placeNames(batch.regionId);
    const [theirs, mine] = [served.name, batch.name].map((name) => partOf(name, places));
    return { places, theirs, mine };
  }

  /** Gives the batch the next number of its place, or that of the same part, where only other parties have checked it. */
  private async renumber(batch: BatchRecord, core: CoreBatchRecord, matters: MatterRecord[]): Promise<void> {
    const { id, regionId, libraryId } = batch;
    const { local } = this;
    const isHere = (one: CoreBatchRecord) => one.regionId === regionId && one.libraryId === libraryId;
    const known = await get(local.coreBatch.findAll(isHere, false, buildingOf(regionId)));
    // Who leaves a check panel, also an untouched one, takes away what came under its number meanwhile.
    const open = (await keptGroups(local.files.table)).join();
    const isOpen = (batchId: string) => open.includes(batchId);
    const places = await this.placeNames(regionId);
    const part = partOf(batch.name, places);
    const isSamePart = (one: CoreBatchRecord) =>
      !isChangedHere(one) &&
      !isOpen(one.id) &&
      partOf(one.name, places) === part &&
      !PARTIES.some((party) => timesOf(one, party) && timesOf(core, party));
    const place = [{ id: regionId }, { id: libraryId }, null] as const;
    const idOf = (batchNo: number) => local.getBatchId(...place, undefined, null, batchNo);
    const next = async () => {
      let free = local.nextBatchNo([...known, ...(await get(local.coreBatchStash.findAll(isHere)))]);
      while (isOpen(idOf(free))) free++;
      return free;
    };
    let batchNo: number | undefined;
    for (const one of part ? known.filter(isSamePart) : [])
      if (!batchNo && !(await this.liesElsewhere(one.id, matters))) batchNo = one.batchNo;
    batchNo ??= await next();
    await this.rename(batch, { batchNo }, [
      [id, idOf(batchNo)],
      ...matters.map((matter): Renaming['ids'][number] => [
        matter.id,
        local.getMatterId(...place, matter.roleType, null, batchNo, matter.batchTimes),
      ]),
    ]);
  }

  /** A colleague has checked the same batch: the check here is the party's next one. */
  private async checkAgain(batch: BatchRecord, served: CoreBatchRecord, matter: MatterRecord): Promise<void> {
    const { roleType, batchTimes = 0 } = matter;
    const party = slotOf(PANEL_RULES.classic, roleType);
    const times = Math.max(batchTimes, party ? timesOf(served, party) : 0) + 1;
    const place = [{ id: batch.regionId }, { id: batch.libraryId }, null] as const;
    const id = this.local.getMatterId(...place, roleType, null, batch.batchNo, times);
    await this.rename(batch, { times }, [[matter.id, id]]);
  }

  private async rename(
    { id, regionId }: BatchRecord,
    numbers: Renaming['numbers'],
    ids: Renaming['ids'],
  ): Promise<void> {
    const isMoved = ({ group, sent }: FileRecord) => sent && ids.some(([taken]) => group.includes(taken));
    const photos = (await get(this.local.files.findAll(isMoved))).map((photo) => photo.id);
    const renaming = { id: Velmor.uuid(), batch: { id, regionId }, ids, numbers, photos };
    await this.apply(await get(this.renamings.addOrUpdate(renaming)));
  }

  /** Whoever ends it in the middle finds the rest done by the next choice or upload, also while this one goes on. */
  private async apply({ id, batch, ids, numbers, photos }: Renaming): Promise<void> {
    const { files, matters, batchs, coreBatch } = this.local;
    const renamed = <Row>(row: Row): Row =>
      JSON.parse(ids.reduce((text, [taken, free]) => text.replaceAll(taken, free), JSON.stringify(row)));

    // A photo that has been sent goes once more, under an id of its own.
    const moved = (file: FileRecord) =>
      photos.includes(file.id) ? { ...renamed(file), id: Velmor.uuid(), sent: undefined } : renamed(file);
    await get(files.local.edit((rows) => rows.map(moved)));
    const isTaken = (row: MatterRecord) => ids.some(([taken]) => taken === row.id);
    const numbered = (row: MatterRecord) => ({ ...renamed(row), batchTimes: numbers.times ?? row.batchTimes });
    await get(matters.local.edit((rows) => rows.map((row) => (isTaken(row) ? numbered(row) : row))));
    const { batchNo } = numbers;
    if (batchNo) {
      const parted = ({ bak, ...own }: CoreBatchRecord) => [bak ?? [], { ...renamed(own), batchNo }].flat();
      const isOwn = (row: CoreBatchRecord) => row.id === batch.id && row.s;
      const part = buildingOf(batch.regionId);
      await get(coreBatch.local.edit((rows) => rows.flatMap((row) => (isOwn(row) ? parted(row) : row)), part));
    }
    await get(
      batchs.local.edit((rows) => rows.map((row) => (row.id === batch.id ? { ...renamed(row), ...numbers } : row))),
    );
    await get(this.renamings.local.edit((rows) => rows.map((row) => (row.id === id ? { ...row, isDone: true } : row))));
  }

  private coreOf({ id, regionId }: BatchRecord): Promise<CoreBatchRecord | undefined> {
    return get(this.local.coreBatch.get(id, false, buildingOf(regionId)));
  }

  /** The region's own name, and those of what it lies in. */
  private async placeNames(regionId: string): Promise<string[]> {
    const above = (nodes: Region[]): string[] =>
      nodes.flatMap(({ id, name, children }) =>
        regionId.startsWith(id) ? [...above(children ?? []), name ?? ''] : [],
      );
    const [regions, sections] = [await get(this.local.regions.findAll()), await get(this.local.sections.findAll())];
    return [...above(regions), ...sections.map(({ name }) => name ?? '')];
  }
}

/** Another party has checked the batch that was begun here. */
const isBegunByOthers = ({ bak, ...core }: CoreBatchRecord) =>
  !!bak && PARTIES.some((party) => timesOf(bak, party) && !timesOf(core, party));

/** What a batch says of itself, apart from its checks. */
const described = (
  {
    name = '',
    tags,
    opinion,
    accountabilityUnitId,
    accountabilityUnitName,
    teamId,
    teamName,
  }: BatchRecord | CoreBatchRecord,
  batchRegionShipsDto?: BatchRegionShip[],
) => ({
  ...{ name, tags, opinion, batchRegionShipsDto },
  ...{ accountabilityUnitId, accountabilityUnitName, teamId, teamName },
});

const FIELDS: Record<string, string> = { name: '批描述', accountabilityUnitName: '责任单位', teamName: '施工班组' };

const told = ({ libraryName = '', batchNo }: BatchRecord, field: string, theirs: unknown, mine: unknown): string[] =>
  FIELDS[field] ? [`${libraryName}第${batchNo}批的${FIELDS[field]}：已上传的是${theirs}，您的是${mine}`] : [];

/** What of a batch's name the user has typed: without that, it is named after its place. */
function partOf(name = '', places: string[]): string {
  const end = places.find((place) => place && name.endsWith(place));
  return end ? partOf(name.slice(0, -end.length), places) : name.replace(/-$/, '');
}
