/*
 * Keeps the deductions and ticked problems of a sheet in step with the locally stored check.
 * Opening reads the library items, the current batch and matter and the uploaded matters, and
 * builds the displayed items from them. Typing, plus, minus and ticking end in deduct, which
 * creates the stored value where needed, updates the item and writes. Clearing and the last untick
 * go through unscore, which removes what has become empty. Batch and matter are created and
 * dropped together, and once they are gone write empties their tables.
 */
import { firstValueFrom, forkJoin, map, type Observable } from 'rxjs';
import {
  PointResult,
  type BatchRecord,
  type LibraryValueRecord,
  type MatterRecord,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import { ScoringItemKind, TICKED_ONLY } from '@app/api/v2/safety/safety-scoring.model';
import { notSaved } from '@app/core/local/local-table';
import { bareId } from '@app/core/local/modules/joined-check';
import type { Place } from '@app/core/local/modules/measure-records';
import { toast } from '@app/core/toast';
import { math } from '@app/core/values/decimal-math';
import { Velmor } from '@app/core/velmor';
import { typeKey } from '@app/widgets/keyboard/keyboard-text';
import type { LocalSecMonth } from '../local-sec-month';
import { addedUp } from './category-score';

/** A text while it is typed. 0 is a score, null is none. */
type Deduction = string | number | null;

export interface SheetProblem extends LibraryTarget {
  checked?: boolean;
  /** It was ticked in a check that has gone up. */
  isUploaded?: boolean;
  /** Of a problem that the user has named; its `id` is its name. */
  _id?: string;
}

export interface SheetItem extends LibraryRecord {
  targets: SheetProblem[];
  /**
   * Typed text is kept as it is, so that "2." can grow to "2.5"; plus, minus and ticks leave a
   * number.
   */
  avgDescribe: Deduction;
  /** The full score less the deduction, and less what has gone up already. */
  actual: number | typeof UNSCORED;
  /** The deduction that has gone up already; a further one is added to it. */
  uploaded?: number;
  /** The problems whose points the deduction holds. One that is ticked again takes them off only once. */
  counted: Set<string>;
}

/** Who scores, and what. */
export interface Scorer {
  region: Place;
  roleType: number;
  memberId?: string;
}

const UNSCORED = ' - ';

/** One score sheet as it is filled in. Every change is written at once to the task's one check, which holds all sheets. */
export class ScoreSheet {
  readonly items: SheetItem[];

  constructor(
    private readonly local: LocalSecMonth,
    private readonly scorer: Scorer,
    libraries: LibraryRecord[],
    /** Both are missing while nothing of the task is scored. */
    public batch?: BatchRecord,
    public matter?: MatterRecord,
    private readonly uploaded: MatterRecord[] = [],
  ) {
    // restored reads matter and uploaded, which the constructor's parameters have already set at
    // this point.
    this.items = libraries.map((library) => this.restored(library));
  }

  static open(local: LocalSecMonth, sheetId: string, scorer: Scorer): Observable<ScoreSheet> {
    const id = local._getBatchId();
    // The results are spread into the constructor, so their order must stay that of its
    // parameters: libraries, batch, matter, uploaded.
    return forkJoin([
      local.libraries.findAll(({ categoryId }) => categoryId === sheetId),
      local.batchs.get(id),
      local.matters.find(({ batchId }) => batchId === id),
      local.uploaded.findAll(),
    ]).pipe(map((stored) => new ScoreSheet(local, scorer, ...stored)));
  }

  /**
   * A deduction of 0 is enough to fulfil an item, whether it is in the current check or has gone
   * up; only a missing one counts.
   */
  get lacksGuaranteeItem(): boolean {
    return this.items.some(
      ({ flags, avgDescribe, uploaded }) =>
        flags === ScoringItemKind.Guarantee && avgDescribe === null && uploaded === undefined,
    );
  }

  type(item: SheetItem, key: string): void {
    // A numeric 0 left by plus or minus turns into empty text, so the next key starts afresh,
    // while a typed "0" stays and can become "0.5".
    const text = typeKey(String(item.avgDescribe || ''), key, false, { replacesLoneMinus: true });
    // A lone "-" is NaN and passes this comparison, to be ignored by the last test along with text
    // that starts with a point. The old deduction then stays: deleting the digit of "-3" leaves
    // "-3".
    if (Number(text) > mostOf(item)) toast(`输入分数不能大于${mostOf(item)}`);
    else if (!text) this.clear(item);
    else if (!/^([-+]$|\.)/.test(text)) this.enter(item, text);
  }

  minus(item: SheetItem): void {
    // math.sub takes its first argument from its second, so this is the deduction less 1. The
    // first press gives 0 and the next -1, which lifts a 5-point item to 6.
    this.enter(item, item.avgDescribe === null ? 0 : math.sub(1, item.avgDescribe));
  }

  plus(item: SheetItem): void {
    // The -1 makes the first press give 0, the full score. At 5 of 5 the next press would give 6
    // and changes nothing.
    const deduction = math.add(item.avgDescribe ?? -1, 1);
    if (deduction <= mostOf(item)) this.enter(item, deduction);
  }

  tick(item: SheetItem, problem: SheetProblem): void {
    if (problem.checked) return;
    const { local, scorer } = this;
    problem.checked = true;
    // The target belongs to the item's stored value, so ensureValue first creates batch, matter
    // and value where they are missing.
    const target = local.newTargetValue(this.ensureValue(item), scorer.region, problem.id);
    const point = local._newTargetValuePoint(scorer.region, target);
    target.values.push({ ...point, status: TICKED_ONLY, result: PointResult.Pass });
    // untick leaves the points in the deduction, so a problem that is ticked again must add
    // nothing.
    const points = item.counted.has(problem.id) ? 0 : problem.weights;
    item.counted.add(problem.id);
    // A missing deduction adds up as 0. On a 5-point item, 3 and then 4 give 7, which is cut to 5.
    this.deduct(item, Math.min(math.add(item.avgDescribe, points), mostOf(item)));
  }

  addProblem(item: SheetItem, name: string): void {
    // The name serves as the id, so naming a listed problem ticks that one and adds no second.
    if (!item.targets.some(({ id }) => id === name)) item.targets.push(ownProblem(item, name));
    this.tick(
      item,
      item.targets.find(({ id }) => id === name)!,
    );
  }

  hasRecords(item: SheetItem, problem: SheetProblem): boolean {
    return !!this.targetOf(item, problem)?.values.some(({ status }) => status !== TICKED_ONLY);
  }

  /** Fails where the server may have the problem already. */
  checkDeletion(item: SheetItem, problem: SheetProblem): Promise<void> {
    return this.local.checkDeletion((this.targetOf(item, problem)?.values ?? []).map(bareId));
  }

  /** The deduction stays as it is, and goes with the item's last tick. */
  untick(item: SheetItem, problem: SheetProblem): void {
    const value = this.valueOf(item);
    if (!value) return;
    problem.checked = false;
    // The target has to go before the length is tested, because unscore also keeps a value that
    // still has targets.
    value.targets = value.targets.filter(({ targetId }) => targetId !== problem.id);
    if (!value.targets.length) this.unscore(item);
    this.local.withTraces(() => this.write()).catch(notSaved());
  }

  /** The user's own figure, which speaks for all that is ticked by now. */
  private enter(item: SheetItem, deduction: string | number): void {
    // If 4 is typed while only a 3-point problem is ticked, that problem adds nothing when ticked
    // again, but another one still adds its points.
    item.counted = tickedOf(item.targets);
    this.deduct(item, deduction);
  }

  private deduct(item: SheetItem, deduction: string | number): void {
    Object.assign(this.ensureValue(item), { avgDescribe: deduction });
    item.avgDescribe = deduction;
    item.actual = scoreOf(item, deduction);
    this.write().catch(notSaved());
  }

  private clear(item: SheetItem): void {
    // unscore takes matter and value for granted, so an item without a stored value must stop
    // here.
    if (!this.valueOf(item)) return;
    this.unscore(item);
    this.write().catch(notSaved());
  }

  /** An item stays in the check while one of its problems is ticked. */
  private unscore(item: SheetItem): void {
    const [matter, value] = [this.matter!, this.valueOf(item)!];
    Object.assign(value, { avgDescribe: null });
    item.avgDescribe = null;
    item.actual = scoreOf(item, null);
    item.counted.clear();
    if (!value.targets.length) matter.libraries = matter.libraries.filter((other) => other !== value);
    // With the last value gone the check is dropped too: write then deletes the stored rows, and
    // the next deduction starts a check with a new matter.
    if (!matter.libraries.length) this.batch = this.matter = undefined;
  }

  /**
   * Rejects when a table fails. The callers do not wait for it; they pass the error to notSaved,
   * and the items on the sheet keep their new state.
   */
  private async write(): Promise<void> {
    const { batch, matter, local } = this;
    const writes: Observable<unknown>[] =
      batch && matter
        ? [local.batchs.addOrUpdate(batch), local.matters.addOrUpdate(matter)]
        : [local.matters.removeAll(), local.batchs.removeAll()];
    await firstValueFrom(forkJoin(writes));
  }

  private ensureValue(item: SheetItem): LibraryValueRecord {
    const { region, roleType, memberId } = this.scorer;
    const enterprise = Velmor.user?.enterprise;
    this.batch ??= this.local._newBatch(region, roleType, memberId);
    this.matter ??= {
      ...this.local._newMatter(this.batch.id, region, roleType, memberId),
      enterpriseType: enterprise?.type,
      checkedUnit: enterprise?.name,
    };
    // tick comes here twice, once itself and once through deduct. newLibraryValue therefore has to
    // return the value that the matter already holds for the item, or the deduction would part
    // from the ticked target.
    const value = this.local.newLibraryValue(this.matter, region, item.id, item.categoryId);
    value.passStatus = item.flags;
    return value;
  }

  private valueOf({ id }: LibraryRecord): LibraryValueRecord | undefined {
    return this.matter?.libraries.find(({ libraryId }) => libraryId === id);
  }

  private targetOf(item: LibraryRecord, { id }: LibraryTarget): TargetValueRecord | undefined {
    return this.valueOf(item)?.targets.find(({ targetId }) => targetId === id);
  }

  private restored(library: LibraryRecord): SheetItem {
    const value = this.valueOf(library);
    const listed = library.targets ?? [];
    // Stored targets that the library does not list are problems the user named; they can be
    // rebuilt from targetId alone, since it is the name.
    const own = (value?.targets ?? [])
      .filter(({ targetId }) => !listed.some(({ id }) => id === targetId))
      .map(({ targetId }) => ownProblem(library, targetId));
    const sent = this.uploaded.flatMap(({ libraries }) =>
      libraries.filter(({ libraryId }) => libraryId === library.id),
    );
    const sentTargets = new Set(sent.flatMap(({ targets }) => targets.map(({ targetId }) => targetId)));
    const targets = [...listed, ...own].map((problem) => ({
      ...problem,
      libraryId: library.id,
      checked: !!this.targetOf(library, problem),
      isUploaded: sentTargets.has(problem.id),
    }));
    const avgDescribe = value?.avgDescribe ?? null;
    // Stays undefined when nothing has gone up, which scoreOf and lacksGuaranteeItem tell apart
    // from an uploaded 0.
    const item = { ...library, targets, avgDescribe, uploaded: addedUp([{ libraries: sent }])[0]?.avgDescribe };
    const counted = avgDescribe === null ? new Set<string>() : tickedOf(targets);
    // A value that is kept only for its ticks has a null deduction. It counts as 0 for the score,
    // so the full score shows, while the item itself still has no deduction.
    return { ...item, counted, actual: scoreOf(item, value ? (avgDescribe ?? 0) : null) };
  }
}

const tickedOf = (problems: SheetProblem[]) => new Set(problems.flatMap(({ id, checked }) => (checked ? id : [])));

type Scored = Pick<SheetItem, 'weights' | 'uploaded'>;

/** What can still be taken off. */
const mostOf = ({ weights, uploaded }: Scored) => math.sub(uploaded, weights);

/**
 * With a weight of 5 and 4 uploaded, a null deduction gives 5 - 4 - 0 = 1. The dash shows only
 * when nothing is uploaded either.
 */
const scoreOf = (item: Scored, deduction: Deduction) =>
  deduction === null && item.uploaded === undefined ? UNSCORED : math.sub(deduction, mostOf(item));

function ownProblem({ id, type, targets }: LibraryRecord, name: string): SheetProblem {
  // The item's first problem lends the remaining fields, and an item without problems gets a bare
  // set. The weight of 0 keeps a named problem from taking points off.
  const like = targets?.length ? Velmor.copy(targets[0], true) : { libraryId: id, type, formula: 0 };
  return { ...like, id: name, name, remark: name, weights: 0, checked: false, _id: `${id}${Date.now()}` };
}
