/*
 * Fills the shared placed-problem form for one library item and stores the answer as a scoring
 * point among the values of the matching target in `data.matter`. `ngOnInit` finds that target,
 * starts reading the drawings and hands the draft to `begin`. `keep` and `remove` each work out a
 * new list of values and pass it to `write`, which puts it on the target and stores the batch,
 * then the matter. The target is shared with the caller's record, so whatever is put on it shows
 * there too.
 */
import { Component, type OnInit } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import {
  BatchType,
  type BatchRecord,
  type MatterRecord,
  type TargetValuePoint,
  type TargetValueRecord,
} from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { TICKED_ONLY, type ScoringPoint } from '@app/api/v2/safety/safety-scoring.model';
import { bareId } from '@app/core/local/modules/joined-check';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { Place } from '@app/core/local/modules/measure-records';
import { Velmor } from '@app/core/velmor';
import { packageDrawings, preferredDrawing } from '@app/map/drawing/find-drawing';
import { PLACED_PROBLEM_PARTS, PlacedProblemForm, type Mark } from '@app/media/problem-form/placed-problem-form';
import { needs, type Need } from '@app/widgets/form/first-missing';
import { notLoaded } from '@app/widgets/loading/not-loaded';

/** The units that can answer for problems. */
const ANSWERABLE = 1;

/**
 * Narrows the local store to the one extra method used here, which builds the basic point that
 * `point` then completes.
 */
interface ScoringStore extends LocalMeasure {
  _newTargetValuePoint(
    region: Place,
    target: TargetValueRecord,
    geomeryPointId: string,
    groupId: string,
    lat?: string | number,
    lng?: string | number,
    drawingId?: string,
    id?: string,
  ): TargetValuePoint;
}

/** Records a problem of an item that was ticked on a score sheet, in the check that the sheet holds. */
@Component({
  selector: 'problem-edit',
  imports: PLACED_PROBLEM_PARTS,
  templateUrl: '../../../media/problem-form/placed-problem-form.html',
})
export default class ProblemEditPage extends PlacedProblemForm implements OnInit {
  local!: ScoringStore;
  /**
   * Absent for a new problem. `remove` needs it set.
   */
  value?: ScoringPoint;
  data!: { matter?: MatterRecord; bathch?: BatchRecord };
  /** The problem item. */
  item!: LibraryTarget;

  readonly needsPlace = true;
  /**
   * The object inside `data.matter`, not a copy: assigning its `values` changes the record that
   * `write` stores.
   */
  private target?: TargetValueRecord;
  /** Missing until they have been read. */
  private drawings?: RegionDrawing[];

  get subject(): string {
    return this.item.name;
  }

  /**
   * A mark is waived only when the drawings have been read and the chosen region has none. While
   * they are still loading, or no region is chosen, it stays required, so a slow read cannot let
   * an unmarked problem through.
   */
  override get needsMark(): boolean {
    const { draft, drawings } = this;
    return !draft.region || !drawings || !!preferredDrawing(drawings, draft.region.id);
  }

  ngOnInit(): void {
    const { data, item, local, value } = this;
    const prefix = `biz${BatchType.SafetyScoring}_`;
    // Matched by library first, then by item id within that library.
    this.target = data.matter?.libraries
      .find(({ libraryId }) => libraryId === item.libraryId)
      ?.targets.find(({ targetId }) => targetId === item.id);
    // Without a target there is nothing to write to, so neither the drawings nor the draft is
    // prepared.
    if (!this.target) return;
    packageDrawings(local).subscribe({ next: (drawings) => (this.drawings = drawings), error: notLoaded() });
    const proposedUnit = local.constructionUser.find(({ partnerType }) => partnerType === ANSWERABLE);
    // Undefined for a new problem, and spreading that below adds no fields. A stored point without
    // a time limit takes the draft's.
    const said = value && {
      id: value.id,
      region: value.region,
      mark: value,
      unit: { id: value.accountabilityUnitId ?? '', name: value.accountabilityUnitName ?? '' },
      timeLimit: Number(value.timeLimit ?? this.draft.timeLimit),
      group: value.groupId,
    };
    const description = value?.description ?? '';
    this.begin([item.libraryId!, item.id], prefix, { ...said, description }, proposedUnit);
  }

  protected units() {
    return this.local.constructionUser.findAll();
  }

  /**
   * A mark counts only with both its point id and `lng`. The last entry covers the batch and the
   * target that `write` relies on through its non-null assertions.
   */
  protected needs(): Need[] {
    const { region, mark, unit } = this.draft;
    return [
      needs.region(region),
      [!this.needsMark || (mark?.geomeryPointId && mark.lng), '请在图纸上标记问题位置!'],
      needs.unit(unit?.id),
      needs.records(this.data.bathch, this.target),
    ];
  }

  /** The first recorded problem takes the place of the mere tick. */
  protected async keep(): Promise<void> {
    const point = await this.point();
    // Entries with the status `TICKED_ONLY` are dropped before the look-up. Values [tick] become
    // [point], while editing B in [A, B] gives [A, new B] with the order kept.
    const points = this.target!.values.filter(({ status }) => status !== TICKED_ONLY);
    const isKnown = points.some(({ id }) => id === point.id);
    await this.write(isKnown ? points.map((one) => (one.id === point.id ? point : one)) : [...points, point]);
  }

  protected remove(): Promise<void> {
    const value = this.value!;
    // Passed on as a function, so the values are filtered when `withTraces` runs it and not
    // before.
    const remove = () => this.write(this.target!.values.filter(({ id }) => id !== value.id));
    return this.local.withTraces(remove, [bareId(value)]);
  }

  private async point(): Promise<ScoringPoint> {
    const { item, local, target } = this;
    const { id, region, mark, unit, description, timeLimit, group } = this.draft;
    // Without a mark the point still gets a fresh id, but no coordinates and no drawing.
    const { geomeryPointId, lat, lng, drawingId }: Mark = mark ?? { geomeryPointId: Velmor.uuid() };
    const library = await firstValueFrom(local.libraries.get(item.libraryId!));
    // The basic point is spread first so that the form's own fields win. The library is attached
    // without its `targets`, which keeps the whole item list out of each point; the item itself
    // goes in as a shallow copy.
    return {
      ...local._newTargetValuePoint(region!, target!, geomeryPointId, group, lat, lng, drawingId, id),
      description,
      timeLimit,
      accountabilityUnitId: unit!.id,
      accountabilityUnitName: this.unitName,
      targetName: item.name,
      region,
      _library: (library ? [library] : []).map(({ targets, ...bare }) => bare),
      _target: [{ ...item }],
    };
  }

  /** The sheet's check keeps only what has been stored. */
  private async write(points: TargetValuePoint[]): Promise<void> {
    const target = this.target!;
    // Keeping the old array is enough for going back, because the callers build new arrays and
    // leave this one unchanged.
    const before = target.values;
    target.values = points;
    try {
      await firstValueFrom(this.local.batchs.addOrUpdate(this.data.bathch!));
      await firstValueFrom(this.local.matters.addOrUpdate(this.data.matter!));
    } catch (failure) {
      // Puts the old values back in memory, then throws again so that the caller learns of the
      // failure.
      target.values = before;
      throw failure;
    }
  }
}
