import { firstValueFrom, forkJoin } from 'rxjs';
import { buildingOf } from '@app/api/region-ids';
import type { BatchRecord, CoreBatchRecord, MatterRecord, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { OpenForm, takeKeptForm, type KeptForm, type Said } from '@app/core/local/kept-forms';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { copyRecord } from '@app/core/local/storage/copy-record';
import { hashStr } from '@app/core/values/hash-str';
import { OfflineRecords } from '@app/widgets/offline/records/offline-records';
import type { Inspector } from '../../area/choice-records';
import { dropUnusedMark, marksOfBatches } from '../../points/marked-batches';
import type { BatchSelection } from '../../select/batch-selection.model';
import type { Answering, BatchDraft, BatchEntry, BatchLists, PanelChoices } from './batch-entry.model';
import { shipsOf } from './batch-range';
import { hasValue, type CheckedResult } from './checked-result';
import { entryForm } from './entry-form';
import { PANEL_RULES, photoRole, slotOf, type PanelRules } from './panel-rules';
import { FAILED, isChangedHere, PARTIES, PASSED, slotFields, timesOf } from './party-slots';
import { answeredMatter, responsibilityOf, savedMatter } from './saved-matter';
import { SavedState } from './saved-state';

type Verdict = Pick<CheckedResult, 'result' | 'ybp'>;
/** A draft is one that the user himself has never put aside. */
type StashedCheck = MatterRecord & Pick<PanelChoices, 'ticked'> & { isDraft?: boolean };

interface OpenBatch {
  state: SavedState;
  /** Sees to the photos, and keeps what is not put aside. */
  form: OpenForm;
  /** It was never saved, and is put aside as long as it is open. */
  isStashed: boolean;
  isSaving?: boolean;
  /** What the batch said at the first look, or when it was put aside. */
  digest?: string;
}

/** Raised when the fields of a draft change their meaning. */
const DRAFT_VERSION = 1;

/**
 * The batches of one place and library, as one role works on them. Opening writes nothing, saving writes one batch, and
 * discarding leaves it as it was saved last. No other batch is touched.
 */
export class PlaceBatches {
  /** A marker that stands for a region, such as a pile, is the place; any other only says where in the region it is. */
  readonly region: Region;

  /** Those that are neither saved nor discarded. */
  private readonly opened = new WeakMap<BatchEntry, OpenBatch>();
  private turn: Promise<unknown> = Promise.resolve();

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
    if (this.rules.readsStash) return { batchs: batchs.filter(isHere), batchsStash: batchsStash.filter(isHere) };
    // What was put aside is among the others then: nothing else leads to it.
    const stashedOnly = batchsStash.filter(({ id }) => !batchs.some((batch) => batch.id === id));
    const all = [...batchs, ...stashedOnly].sort((one, other) => one.batchNo - other.batchNo);
    return { batchs: all.filter(isHere), batchsStash: [] };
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

  /** Opens a batch of the lists, or a new one. Where the app had ended while the same was open, it goes on from there. */
  async open(listed?: CoreBatchRecord): Promise<BatchEntry> {
    const { local, data, region, rules } = this;
    const lists = await this.read();
    const core = listed ? copyRecord(listed) : this.newCore(lists);
    delete core.title;
    const formId = this.formIdOf(listed);
    const kept = takeKeptForm(formId);
    const restored = (await this.wasSaved(kept)) ? undefined : await this.draftIn(kept);
    if (restored) Object.assign(core, { id: restored.batch.id, batchNo: restored.batch.batchNo });
    const state = await SavedState.read(local, core.id, restored?.marks);
    const isUntouched = !isChangedHere(core);

    const counted = this.countOf(core);
    const stored = this.storedCheck(state, core, counted + 1);
    const addTimes = !listed || isUntouched || !stored;
    const matter = restored?.matter ?? stored?.matter ?? this.newMatter(core, counted + 1);
    const storedBatch = restored?.batch ?? state.rows.batch ?? state.rows.stashedBatch;
    const batch = { ...(copyRecord(storedBatch) ?? this.newBatch(core)), times: matter.batchTimes };
    // The stash keeps the package's batch as the server knows it; what the user gave it lies in its row.
    if (storedBatch) Object.assign(core, responsibilityOf(batch), { name: batch.name });

    const [point] = local.flatMatterChildCollection(matter).values;
    const library = local.newLibraryValue(matter, region, data.event.library.id);
    const targetValues = data.event.targets.map(({ id }) => local.newTargetValue(library, region, id));
    const libExtend = entryForm(library, data.libExtend, local.formType);
    const groupPre = `${local.model}-att-${batch.id}-${photoRole(rules, this.inspector.roleType)}`;
    const entry: BatchEntry = {
      core,
      batch,
      matter,
      library,
      targetValues,
      forms: libExtend?.fields ?? [],
      selection: { ...data, event: { ...data.event, region }, batch, matter, targetValues, libExtend },
      batchRang: await this.setRange(batch, lists, !storedBatch && !core.regions?.length),
      isNew: !listed,
      isReview: isUntouched && (rules.reviews === 'all' || PARTIES.some((party) => core[slotFields(party).date])),
      addTimes,
      savedTargets: restored?.ticked ?? stored?.ticked,
      answering: restored?.answering ?? point,
      restored,
      groupPre,
      groupId: `${groupPre}-${matter.id}`,
    };

    // What the user himself has put aside stays as it is until he saves.
    const isStashed = rules.readsStash && !state.rows.batch && isDraft(state);
    const group = this.photosOf(entry);
    // The photo of an entry that was lost must not stand for one of this batch.
    if (!listed && !stored && !restored)
      await firstValueFrom(local.files.removeAll((file) => file.group?.startsWith(groupPre)));
    const begun = {
      id: formId,
      of: matter.id,
      table: local.files.table,
      group,
      ownsPhotos: !stored && !isStashed,
      version: DRAFT_VERSION,
      first: firstOf(state),
    };
    const says = (isUsed: boolean) => this.says(entry, isUsed);
    const form = restored ? new OpenForm(local.files, kept!, says) : new OpenForm(local.files, begun, says, kept);
    await form.begun();
    this.opened.set(entry, { state, form, isStashed });
    return entry;
  }

  /**
   * Looks at what the open batch says. One that was never saved is put aside where the panel lists such batches, if it
   * has changed since the last look: phones end the app while the camera is open. Saving and discarding take it away.
   */
  keep(entry: BatchEntry, isUsed = false): Promise<void> {
    return this.inTurn(async () => {
      const open = this.opened.get(entry);
      const now = open && (await this.look(entry, open));
      if (!now || !open.isStashed || !(isUsed || now.isChanged)) return;
      await this.putAside(entry, now.draft);
      open.digest = now.digest;
    });
  }

  /** False when nothing is recorded in the batch; nothing is written then. The entry itself stays as it is. */
  async save(entry: BatchEntry, answering: Answering, result: Verdict): Promise<boolean> {
    const { local } = this;
    const { id } = entry.batch;
    const matter = { ...savedMatter(this.matterToSave(entry), answering), checkedDate: new Date().toISOString() };
    if (!matter.libraries.length) return false;
    this.placeAtMark(matter);
    const { batch, core } = this.recordsOf(entry, matter, answering, result);

    const write = async () => {
      await firstValueFrom(local.batchs.addOrUpdate(batch));
      await firstValueFrom(local.matters.addOrUpdate(matter));
      await firstValueFrom(local.coreBatch.local.edit((rows) => withChanged(rows, core), this.part));

      const isReplaced = (row: MatterRecord) => row.batchId === id && row.roleType === matter.roleType;
      await firstValueFrom(local.stashMatters.removeAll(isReplaced));
      if (await firstValueFrom(local.stashMatters.find(({ batchId }) => batchId === id))) return;
      await firstValueFrom(local.coreBatchStash.delete(id));
      await firstValueFrom(local.stashBatchs.delete(id));
    };
    await this.inTurn(async () => {
      const open = this.opened.get(entry)!;
      open.isSaving = true;
      await open.form.savedBy(write).finally(() => (open.isSaving = false));
      this.opened.delete(entry);
    });
    return true;
  }

  /** Back to the state that was saved last, with its photos: of a batch that never was, nothing stays. */
  discard(entry: BatchEntry): Promise<void> {
    return this.inTurn(async () => {
      const open = this.opened.get(entry);
      await open?.state.restore();
      await open?.form.giveUp();
      this.opened.delete(entry);
      // Nobody but the end of the app has put it aside.
      if (open?.isStashed && open.state.rows.stashedBatch)
        await new OfflineRecords(this.local).delete({ id: entry.batch.id, records: [] }, true);
    });
  }

  /** The panel goes without an answer. What the batch says comes back when it is opened again. */
  async leave(entry: BatchEntry): Promise<void> {
    const open = this.opened.get(entry);
    if (!open || open.isSaving) return;
    if (open.isStashed) {
      open.isSaving = true;
      await open.form.savedBy(async () => undefined);
    } else {
      await open.form.keep();
      await open.form.leave();
    }
    this.opened.delete(entry);
  }

  /** Whether something is lost when the open batch is given up. One that was never saved, or came back, always counts. */
  async isChanged(entry: BatchEntry): Promise<boolean> {
    const open = this.opened.get(entry);
    const { batch, stashedBatch } = open?.state.rows ?? {};
    // Before the first look nobody knows.
    const isComparable = !entry.restored && !open?.isStashed && (batch ?? stashedBatch) && open?.digest;
    const now = isComparable && (await this.look(entry, open));
    return !now || now.isChanged;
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

  /** The groups of the photos that the user's party has in a batch. */
  protected photosOf({ groupPre }: BatchEntry): string {
    return `${groupPre}*`;
  }

  /** What is kept of an open batch. */
  protected draftOf(entry: BatchEntry, { answering, ticked }: PanelChoices, { rows }: SavedState): BatchDraft {
    const matter = answeredMatter(entry.matter, answering);
    this.nameMark(matter);
    return { batch: this.recordsOf(entry, matter, answering).batch, matter, answering, ticked, marks: rows.marks };
  }

  /** Names the form of a batch that is listed, or of a new one. */
  protected formIdOf(listed?: Pick<CoreBatchRecord, 'id'>): string {
    const { local, region, data, inspector } = this;
    const place = [region.id, this.mark?.id, data.event.library.id];
    return [local.files.table, ...place, inspector.roleType, listed?.id].join('|');
  }

  /** Of a batch that was saved meanwhile, the saved check wins. A new one then takes its own place again. */
  private async draftIn(kept?: KeptForm): Promise<BatchDraft | undefined> {
    if (kept?.version !== DRAFT_VERSION) return undefined;
    const draft = copyRecord(kept.said as BatchDraft);
    const state = await SavedState.read(this.local, draft.batch.id);
    return kept.id === this.formIdOf() || kept.first === firstOf(state) ? draft : undefined;
  }

  /** What an open form keeps: written before a camera opens, and when another app comes to the front. */
  private async says(entry: BatchEntry, isUsed: boolean): Promise<Said> {
    const open = this.opened.get(entry);
    // Who saves it takes it from the stash.
    if (open?.isStashed) await (open.isSaving ? undefined : this.keep(entry, isUsed));
    const now = open && !open.isStashed && (await this.look(entry, open));
    return now ? { said: isUsed || now.isChanged ? now.draft : undefined } : {};
  }

  private async look(entry: BatchEntry, open: OpenBatch) {
    const choices = entry.choices?.();
    if (!choices) return undefined;
    const draft = this.draftOf(entry, choices, open.state);
    const photos = await open.form.photos();
    const digest = digestOf([{ ...draft, matter: withoutEmptyPoints(draft.matter) }, photos.map(({ id }) => id)]);
    open.digest ??= digest;
    return { draft, digest, isChanged: digest !== open.digest };
  }

  private async putAside(entry: BatchEntry, { batch, matter, answering, ticked }: BatchDraft): Promise<void> {
    const { local } = this;
    const { core } = this.recordsOf(entry, matter, answering);
    const served = await firstValueFrom(local.coreBatch.get(batch.id, false, this.part));
    const row: StashedCheck = { ...matter, ticked, isDraft: true };
    await firstValueFrom(local.stashMatters.addOrUpdate(row));
    // Under the number of a batch that is begun here, a refresh may have brought a colleague's.
    const own = core.s || !served ? { ...core, s: 'local' } : served;
    await firstValueFrom(local.coreBatchStash.addOrUpdate(own));
    await firstValueFrom(local.stashBatchs.addOrUpdate(batch));
  }

  /** The app has ended between the first saving of a batch and the end of its form: the next one would replace it. */
  private async wasSaved(kept?: KeptForm): Promise<boolean> {
    if (!kept || kept.ownsPhotos || kept.photos) return false;
    const { matter } = kept.said as BatchDraft;
    return !!(await firstValueFrom(this.local.matters.get(matter.id)));
  }

  private inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const done = this.turn.then(work);
    this.turn = done.catch(() => undefined);
    return done;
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
  private storedCheck({ rows }: SavedState, core: CoreBatchRecord, nextTimes: number) {
    const { findsMatterBy } = this.rules;
    const isOwn = ({ roleType }: MatterRecord) => roleType === this.inspector.roleType;
    const { id } = this.newMatter(core, nextTimes);
    const isMeant = (matter: MatterRecord) => findsMatterBy === 'batch' || isChangedHere(core) || matter.id === id;
    const working = rows.matters.filter(isOwn).findLast(isMeant);
    const found: StashedCheck | undefined = working ?? rows.stashedMatters.findLast(isOwn);
    if (!found) return undefined;
    const { ticked, isDraft: _, ...matter } = copyRecord(found);
    return { matter, ticked: ticked ?? targetsOf(matter) };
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

const isDraft = ({ rows }: SavedState) => rows.stashedMatters.every((check: StashedCheck) => check.isDraft);

const digestOf = (value: unknown) => hashStr(JSON.stringify(value));

/** What a batch said when it was saved last, whether it waits or was put aside since. */
const firstOf = ({ rows }: SavedState) => digestOf([...rows.matters, ...rows.stashedMatters]);

/** A tap on a row makes a point, which says nothing until it has a value or a place. */
function withoutEmptyPoints(matter: MatterRecord): MatterRecord {
  const says = (point?: TargetValuePoint) => hasValue(point) || !!point?.lat;
  const libraries = matter.libraries.map((library) => ({
    ...library,
    targets: library.targets.map((target) => ({ ...target, values: target.values.filter(says) })),
  }));
  return { ...matter, libraries };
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
