import { firstValueFrom, forkJoin } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import type { BatchRecord, CoreBatchRecord, MatterRecord } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { copyRecord } from '@app/core/local/storage/copy-record';
import type { Inspector } from '../../area/choice-records';
import { dropUnusedMark, marksOfBatches } from '../../points/marked-batches';
import type { BatchSelection } from '../../select/batch-selection.model';
import type { Answering, BatchEntry, BatchLists } from './batch-entry.model';
import { shipsOf } from './batch-range';
import type { CheckedResult } from './checked-result';
import { entryForm } from './entry-form';
import { PANEL_RULES, photoRole, slotOf, type PanelRules } from './panel-rules';
import { FAILED, isChangedHere, PARTIES, PASSED, slotFields, timesOf } from './party-slots';
import { answeredMatter, responsibilityOf, savedMatter } from './saved-matter';
import { SavedState } from './saved-state';

type Verdict = Pick<CheckedResult, 'result' | 'ybp'>;

/**
 * The batches of one place and library, as one role works on them. Opening writes nothing, saving writes one batch, and
 * discarding leaves it as it was saved last. No other batch is touched.
 */
export class PlaceBatches {
  /** A marker that stands for a region, such as a pile, is the place; any other only says where in the region it is. */
  readonly region: Region;

  private readonly states = new WeakMap<BatchEntry, SavedState>();
  /** What the open batches said when they were last looked at. */
  private readonly drafts = new WeakMap<BatchEntry, string>();

  constructor(
    protected readonly local: LocalMeasure,
    protected readonly data: BatchSelection,
    protected readonly inspector: Inspector,
    protected readonly rules: PanelRules,
  ) {
    this.region = placeOf(data);
  }

  async list(): Promise<BatchLists> {
    const [{ batchs, batchsStash }, isHere] = [await this.read(), await this.liesHere()];
    return { batchs: batchs.filter(isHere), batchsStash: this.rules.readsStash ? batchsStash.filter(isHere) : [] };
  }

  /** The package's batches of the library anywhere in the building. */
  inBuilding(): Promise<CoreBatchRecord[]> {
    const { id } = this.data.event.library;
    return firstValueFrom(this.local.coreBatch.findAll(({ libraryId }) => libraryId === id, true, this.part));
  }

  /** The user's party has had its one check of the batch. */
  isRefused(batch: CoreBatchRecord): boolean {
    const { party, rules, local } = this;
    const isAccepted = !!party && !isChangedHere(batch) && !!batch[slotFields(party).date];
    return rules.refusesAccepted && !!local.config.ignoreReview && isAccepted;
  }

  /** Opens a batch of the lists, or a new one. */
  async open(listed?: CoreBatchRecord): Promise<BatchEntry> {
    const { local, data, region, rules } = this;
    const lists = await this.read();
    const core = listed ? copyRecord(listed) : this.newCore(lists);
    delete core.title;
    const state = await SavedState.read(local, core.id);
    const isUntouched = !isChangedHere(core);

    const counted = this.countOf(core);
    const stored = this.storedMatter(state, core, counted + 1);
    const addTimes = !listed || isUntouched || !stored;
    const matter = stored ?? this.newMatter(core, counted + 1);
    const storedBatch = state.rows.batch ?? (rules.readsStash ? state.rows.stashedBatch : undefined);
    const batch = { ...(copyRecord(storedBatch) ?? this.newBatch(core)), times: matter.batchTimes };
    // The stash keeps the package's batch as the server knows it; what the user gave it lies in its row.
    if (storedBatch) Object.assign(core, responsibilityOf(batch), { name: batch.name });

    const savedTargets = stored && targetsOf(stored);
    const library = local.newLibraryValue(matter, region, data.event.library.id);
    const targetValues = data.event.targets.map(({ id }) => local.newTargetValue(library, region, id));
    const form = entryForm(library, data.libExtend, local.formType);
    const groupPre = `${local.model}-att-${batch.id}-${photoRole(rules, this.inspector.roleType)}`;
    const entry: BatchEntry = {
      core,
      batch,
      matter,
      library,
      targetValues,
      forms: form?.fields ?? [],
      selection: { ...data, event: { ...data.event, region }, batch, matter, targetValues, libExtend: form },
      batchRang: await this.setRange(batch, lists, !storedBatch && !core.regions?.length),
      isNew: !listed,
      isReview: isUntouched && (rules.reviews === 'all' || PARTIES.some((party) => core[slotFields(party).date])),
      addTimes,
      savedTargets,
      groupPre,
      groupId: `${groupPre}-${matter.id}`,
    };
    this.states.set(entry, state);
    return entry;
  }

  /**
   * Puts a batch that was never saved aside as it is now, if that has changed. Phones end the app while the camera is
   * open: the user then finds the batch among the stashed ones. Saving and discarding take it away again.
   */
  async keep(entry: BatchEntry, answering: Answering): Promise<void> {
    const { local, drafts } = this;
    const { id } = entry.batch;
    if (this.states.get(entry)?.rows.batch) return;
    const matter = answeredMatter(entry.matter, answering);
    this.nameMark(matter);
    const photos = await firstValueFrom(local.files.findAll(({ group }) => group?.includes(id)));
    const { batch, core } = this.recordsOf(entry, matter, answering);
    const draft = JSON.stringify([batch, matter, photos.map((photo) => photo.id)]);
    if (!drafts.has(entry)) drafts.set(entry, draft);
    if (drafts.get(entry) === draft) return;

    const served = await firstValueFrom(local.coreBatch.get(id, false, this.part));
    await firstValueFrom(local.stashMatters.addOrUpdate(matter));
    // Under the number of a batch that is begun here, a refresh may have brought a colleague's.
    const own = core.s || !served ? { ...core, s: 'local' } : served;
    await firstValueFrom(local.coreBatchStash.addOrUpdate(own));
    await firstValueFrom(local.stashBatchs.addOrUpdate(batch));
    drafts.set(entry, draft);
  }

  /** False when nothing is recorded in the batch; nothing is written then. The entry itself stays as it is. */
  async save(entry: BatchEntry, answering: Answering, result: Verdict): Promise<boolean> {
    const { local } = this;
    const { id } = entry.batch;
    const matter = { ...savedMatter(this.matterToSave(entry), answering), checkedDate: new Date().toISOString() };
    if (!matter.libraries.length) return false;
    this.placeAtMark(matter);
    const { batch, core } = this.recordsOf(entry, matter, answering, result);

    await firstValueFrom(local.batchs.addOrUpdate(batch));
    await firstValueFrom(local.matters.addOrUpdate(matter));
    await firstValueFrom(local.coreBatch.local.edit((rows) => withChanged(rows, core), this.part));
    this.states.set(entry, await SavedState.read(local, id));

    const isReplaced = (row: MatterRecord) => row.batchId === id && row.roleType === matter.roleType;
    await firstValueFrom(local.stashMatters.removeAll(isReplaced));
    if (await firstValueFrom(local.stashMatters.find(({ batchId }) => batchId === id))) return true;
    await firstValueFrom(local.coreBatchStash.delete(id));
    await firstValueFrom(local.stashBatchs.delete(id));
    return true;
  }

  /** Back to the state that was saved last: of a batch that never was, nothing stays. */
  async discard(entry: BatchEntry): Promise<void> {
    await this.states.get(entry)?.restore();
  }

  /** The user goes back to the drawing: a mark that was placed and given up goes. */
  async dropMark(): Promise<void> {
    if (this.mark) await dropUnusedMark(this.local, this.data.event, this.mark.id);
  }

  /** The part of the table `coreBatch` that holds the place. */
  protected get part(): string | undefined {
    return buildingOf(this.region.id);
  }

  protected newCore({ batchs, batchsStash }: BatchLists): CoreBatchRecord {
    const stashedOnly = batchsStash.filter(({ id }) => !batchs.some((batch) => batch.id === id));
    const batchNo = this.local.nextBatchNo([...batchs, ...stashedOnly]);
    const last = batchs.at(-1) ?? (this.rules.readsStash ? batchsStash.at(-1) : undefined);
    return {
      id: this.local.getBatchId(...this.choice, batchNo),
      regionId: this.region.id,
      libraryId: this.data.event.library.id,
      batchNo,
      targets: last?.targets,
      ...{ superTimes: 0, mainTimes: 0, thirdTimes: 0, partyATimes: 0, projectTimes: 0 },
      s: 'local',
    };
  }

  /** An upload replaces the server's batch, so the row begins with what the package knows of it. */
  protected newBatch(core: CoreBatchRecord): BatchRecord {
    const made = { ...this.local.newBatch(...this.choice, core.batchNo), id: core.id };
    return {
      ...made,
      name: core.name || made.name,
      tags: core.tags ?? made.tags,
      opinion: core.opinion,
      batchRegionShipsDto: core.regions?.length ? core.regions : shipsOf(made, [this.region]),
    };
  }

  protected newMatter(core: CoreBatchRecord, times: number): MatterRecord {
    return this.local.newMatter(core.id, ...this.choice, core.batchNo, times);
  }

  protected matterToSave(entry: BatchEntry): MatterRecord {
    return entry.matter;
  }

  private get party() {
    return slotOf(this.rules, this.inspector.roleType);
  }

  /** In whose fields the server counts the role's checks. */
  private get countedParty() {
    return slotOf(PANEL_RULES.classic, this.inspector.roleType);
  }

  private get choice() {
    const { library, targets } = this.data.event;
    return [this.region, library, targets, this.inspector.roleType, this.inspector.memberId] as const;
  }

  /**
   * The checks so far, which name the next one. A panel may write a role's result into other fields than those in which
   * the server counts it: left out, the next check would replace the one before.
   */
  private countOf(core: CoreBatchRecord): number {
    const parties = new Set([this.party, this.countedParty]);
    return [...parties].reduce((count, party) => count + (party ? timesOf(core, party) : 0), 0);
  }

  private async read(): Promise<BatchLists> {
    const isHere = ({ regionId, libraryId }: CoreBatchRecord) =>
      regionId === this.region.id && libraryId === this.data.event.library.id;
    const { coreBatch, coreBatchStash } = this.local;
    const lists = await firstValueFrom(
      forkJoin([coreBatch.findAll(isHere, true, this.part), coreBatchStash.findAll(isHere)]),
    );
    const [served, batchsStash] = lists.map((list) => list.sort((one, other) => one.batchNo - other.batchNo));
    // A colleague's batch with the id of one that was begun here would open that one: it waits for the next upload.
    const begun = new Set(batchsStash.filter(({ s }) => s).map(({ id }) => id));
    return { batchs: served.filter((batch) => isChangedHere(batch) || !begun.has(batch.id)), batchsStash };
  }

  /** A batch that was changed here or put aside goes on with its check, whatever its count says by now. */
  private storedMatter({ rows }: SavedState, core: CoreBatchRecord, nextTimes: number): MatterRecord | undefined {
    const { findsMatterBy, readsStash } = this.rules;
    const isOwn = ({ roleType }: MatterRecord) => roleType === this.inspector.roleType;
    const { id } = this.newMatter(core, nextTimes);
    const isMeant = (matter: MatterRecord) => findsMatterBy === 'batch' || isChangedHere(core) || matter.id === id;
    const working = rows.matters.filter(isOwn).findLast(isMeant);
    return copyRecord(working ?? (readsStash ? rows.stashedMatters.findLast(isOwn) : undefined));
  }

  /** Yields the regions that the batch may cover, and gives them to one that has no range yet. */
  private async setRange(batch: BatchRecord, { batchs }: BatchLists, isOpen: boolean): Promise<Region[]> {
    const { local, region, rules } = this;
    if (rules.range === 'none') return [];
    let children = (region.children ?? []).filter(({ id }) => id !== region.id);
    if (rules.range === 'free') {
      const isOther = ({ id, regionId, libraryId }: BatchRecord | CoreBatchRecord) =>
        id !== batch.id && regionId === batch.regionId && libraryId === batch.libraryId;
      const rows = await firstValueFrom(local.batchs.findAll(isOther));
      const taken = [
        ...rows.flatMap(({ batchRegionShipsDto }) => batchRegionShipsDto ?? []),
        ...batchs.filter(isOther).flatMap(({ regions }) => regions ?? []),
      ];
      const covers = (ships: typeof taken, id: string) => ships.some(({ regionId }) => regionId === id);
      children = children.filter(({ id }) => !covers(taken, id) || covers(batch.batchRegionShipsDto ?? [], id));
    }
    if (isOpen) batch.batchRegionShipsDto = shipsOf(batch, [region, ...children]);
    return children;
  }

  /** The batch with those who answer for it, and the package's batch with what this check makes of it. */
  private recordsOf(entry: BatchEntry, matter: MatterRecord, answering: Answering, result?: Verdict) {
    const batch = { ...entry.batch, ...responsibilityOf(answering), name: entry.core.name || entry.batch.name };
    const { name, tags, opinion, batchRegionShipsDto: regions } = batch;
    const core: CoreBatchRecord = {
      ...entry.core,
      ...responsibilityOf(answering),
      ...this.slot(entry, matter.checkedDate!, result),
      ...{ name, tags, opinion, regions, targets: targetsOf(matter) },
    };
    return { batch, core };
  }

  private slot({ core, addTimes }: BatchEntry, date: string, verdict?: Verdict) {
    const { party, countedParty } = this;
    const counted = party ?? countedParty;
    if (!counted) return {};
    const fields = slotFields(counted);
    const times = { [fields.times]: timesOf(core, counted) + (addTimes ? 1 : 0) };
    // A check counts also where its result is not shown, or the next one would take its number.
    if (!party || !verdict) return times;
    const { result, ybp } = verdict;
    return { ...times, [fields.result]: result ? PASSED : FAILED, [fields.percent]: ybp, [fields.date]: date };
  }

  /** The mark on the drawing that was tapped, unless it stands for a region of its own. */
  private get mark(): BatchSelection['marker'] {
    const { marker } = this.data;
    return marker?.id === this.region.id ? undefined : marker;
  }

  /** A mark has its own batches, and those that lie at none: nothing else leads to them. */
  private async liesHere(): Promise<(batch: CoreBatchRecord) => boolean> {
    const { mark, local, data } = this;
    if (!mark) return () => true;
    const marks = await marksOfBatches(local, data.event);
    return ({ id }) => marks.get(id)?.has(mark.id) ?? true;
  }

  /** A batch that was begun at a mark keeps that place, but for the faults that were marked elsewhere. */
  private placeAtMark(matter: MatterRecord): void {
    const { mark, data } = this;
    if (!mark) return;
    const [lat, lng] = mark.latlng;
    for (const point of this.local.flatMatterChildCollection(matter).values)
      if (!point.lat) Object.assign(point, { lat, lng, geomeryPointId: mark.id, drawingId: data.drawingId });
    this.nameMark(matter);
  }

  /** Where a batch lies is said by its points. */
  private nameMark(matter: MatterRecord): void {
    const { mark } = this;
    const points = this.local.flatMatterChildCollection(matter).values;
    if (!mark || points.some(({ geomeryPointId }) => geomeryPointId === mark.id)) return;
    const named = points.find(({ lat }) => !lat) ?? points[0];
    const before = named?.geomeryPointId;
    for (const point of points)
      if (point === named || (before && point.geomeryPointId === before)) point.geomeryPointId = mark.id;
  }
}

function placeOf({ marker, event: { region } }: BatchSelection): Region {
  if (!marker?.tag.region && marker?.id !== region.id) return region;
  return { id: marker.id, name: marker.tag.text ?? '', regionType: region.regionType } as Region;
}

const targetsOf = ({ libraries }: MatterRecord): string[] =>
  libraries.flatMap(({ targets }) => targets.filter(({ values }) => values.length).map(({ targetId }) => targetId));

/** The server's batch is kept as `bak`, as the table holds it now: a download may have come since it was opened. */
function withChanged(rows: CoreBatchRecord[], core: CoreBatchRecord): CoreBatchRecord[] {
  const stored = rows.find(({ id }) => id === core.id);
  const bak = stored && (isChangedHere(stored) ? stored.bak : stored);
  const changed = bak ? { begun: bak, ...core, bak } : { ...core, s: 'local' };
  return stored ? rows.map((row) => (row === stored ? changed : row)) : [...rows, changed];
}
