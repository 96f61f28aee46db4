/*
 * Keeps the problems that are pinned in a region and stores every change to them. `open` picks up
 * the stored matter or prepares one in memory; `reSet`, `patch` and `remove` then all go through
 * `change`, which edits a copy, writes or deletes it, and only afterwards makes it the current
 * one. Readers therefore see the state before a change until its storage has succeeded.
 */
import { firstValueFrom } from 'rxjs';
import type { BatchRecord, TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import type { HousePart } from '@app/core/values/house-parts';
import { Velmor } from '@app/core/velmor';
import type { Responsible } from '@app/widgets/form/responsible-choice';
import { bareItem, checkingUnit, including, pointsOf, removePoints } from '../entry/steps/matter-points';
import type { ProblemItem } from '../library/problem-tree';
import type { LocalBizProblems, ProblemMatter } from '../store/local-biz-problems';

/** One problem at a pin. */
export type PinPoint = TargetValuePoint & Pick<ProblemItem, '_id' | '_self'>;

/** What the user has said of a pin. */
export interface PinAnswer extends Responsible {
  part: HousePart;
  problems: ProblemItem[];
  timeLimit: string;
  level: string | number;
}

export interface PinPlace {
  id: string;
  /** Of its photos. */
  group: string;
  latlng: [number, number];
  drawingId: string;
}

/** The problems at the pins of one region: one batch with one check, which are stored only while they hold any. */
export class PinRecord {
  /**
   * The end of the queue of changes. It never rejects, so a failed change doesn't block the next.
   */
  private turn: Promise<unknown> = Promise.resolve();

  private constructor(
    private readonly local: LocalBizProblems,
    readonly region: Region,
    readonly batch: BatchRecord,
    private matter: ProblemMatter,
  ) {}

  /** The one that waits for its upload, or a new one. */
  static async open(local: LocalBizProblems, region: Region, roleType: number): Promise<PinRecord> {
    // `_pins`, which is set on the record below, tells this matter from others of the same region.
    const stored = await firstValueFrom(local.mattersEx.local.find((one) => one._pins && one.regionId === region.id));
    const memberId = Velmor.user?.enterprise.mid;
    const fresh = local.newBatch(region, null, null, roleType, memberId, 0);
    // The new batch also steps in when a matter is stored but its batch can't be found.
    const batch = (stored && (await firstValueFrom(local.batchs.get(stored.batchId)))) ?? fresh;
    const matter = stored ?? local.newMatter(batch.id, region, null, null, roleType, memberId, 0);
    // The spreads come after the stored matter, so the current checking unit and the given region
    // replace what was stored. Nothing is written before the first change.
    return new PinRecord(local, region, batch, { ...matter, ...checkingUnit(), region, _pins: true });
  }

  /**
   * Read this anew after a change, since `change` replaces the matter and points taken earlier
   * belong to the old one.
   */
  get targetValues(): PinPoint[] {
    return pointsOf(this.matter);
  }

  pointsAt(pinId: string): PinPoint[] {
    return pointsAt(this.matter, pinId);
  }

  /** The answer takes the place of what the pin had. Each problem is filed under its own library. */
  reSet({ id, group, latlng: [lat, lng], drawingId }: PinPlace, answer: PinAnswer): Promise<void> {
    const { local, region } = this;
    const { part, problems, level, ...said } = answer;
    // Part id 7 with the name 厨房 gives "7-厨房". `afterDash` cuts at the first dash, so the id
    // itself must not contain one.
    const common = { ...said, problemLevel: Number(level), description: `${part.id}-${part.partName}` };
    return this.change((matter) => {
      // Taken before the removal, because the loop looks up old point ids here: a problem that is
      // chosen again keeps its id, a new one passes undefined.
      const before = pointsAt(matter, id);
      removePoints(matter, before);
      for (const problem of problems) {
        const { id: targetId, name: targetName, _lib, _id, _self } = problem;
        // A problem without `_lib` must bring its own `libraryId`; the assertion doesn't check
        // that.
        const library = local.newLibraryValue(matter, region, _lib?.id ?? problem.libraryId!);
        const value = local.newTargetValue(library, region, targetId);
        const pointId = before.find((point) => point.targetId === targetId)?.id;
        const point = local.newTargetValuePoint(value, id, group, String(lat), String(lng), drawingId, pointId);
        Object.assign(point, common, { targetName, _id, _self });
        matter._target = including(matter._target, bareItem(problem));
        if (_lib) matter._library = including(matter._library, _lib);
      }
    });
  }

  /** Changes all problems at the pin. */
  patch(pinId: string, changes: Partial<TargetValuePoint>): Promise<void> {
    // The points are edited in place, so this depends on `pointsOf` handing out the matter's own
    // points and not copies.
    return this.change((matter) => pointsAt(matter, pinId).forEach((point) => Object.assign(point, changes)));
  }

  /** Its photos go too. */
  remove(pinId: string): Promise<void> {
    const remove = () => this.change((matter) => removePoints(matter, pointsAt(matter, pinId)));
    return this.local.withTraces(remove, [this.matter.id]);
  }

  /** One after the other; a change that can't be written leaves the record as it was. */
  private change(edit: (matter: ProblemMatter) => void): Promise<void> {
    const changed = this.turn.then(async () => {
      // Copied inside the queued step, when the change before it has settled. Copied earlier, two
      // quick changes would start from the same state and the second would undo the first.
      const matter = Velmor.copy(this.matter, true);
      edit(matter);
      await (matter.libraries.length ? this.write(matter) : this.delete());
      this.matter = matter;
    });
    // Only the queue swallows the error; the caller gets `changed`, which still rejects.
    this.turn = changed.catch(() => undefined);
    return changed;
  }

  private async write(matter: ProblemMatter): Promise<void> {
    // The batch goes first: if it can't be written, no matter is stored that refers to it. The
    // matter then takes this batch's id, which differs from its old one when the batch was made
    // anew.
    await firstValueFrom(this.local.batchs.addOrUpdate(this.batch));
    await firstValueFrom(this.local.matters.addOrUpdate({ ...matter, batchId: this.batch.id }));
  }

  private async delete(): Promise<void> {
    const { matters, mattersEx, batchs } = this.local;
    // The matter has to go before the search, as it bears the same batch id and would itself count
    // as another user of the batch, which would then stay.
    await firstValueFrom(matters.delete(this.matter.id));
    const other = await firstValueFrom(mattersEx.find(({ batchId }) => batchId === this.batch.id));
    if (!other) await firstValueFrom(batchs.delete(this.batch.id));
  }
}

/**
 * Takes the matter as an argument so that the edits in `change` can read their working copy, while
 * the method of the same name reads the current matter.
 */
function pointsAt(matter: ProblemMatter, pinId: string): PinPoint[] {
  return pointsOf(matter).filter(({ geomeryPointId }) => geomeryPointId === pinId);
}

/**
 * Points hold their coordinates as text: [12.5, 30] becomes "12.5" and "30", and `pinsOf` turns
 * them back into numbers.
 */
export const placeTexts = ([lat, lng]: [number, number]) => ({ lat: String(lat), lng: String(lng) });
