import { Directive, Input } from '@angular/core';
import { PointResult, type TargetValuePoint, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { Velmor } from '@app/core/velmor';
import { isNumber } from '../formula/deviation';
import { filled } from '../formula/formula-provider';
import { isLimitValue, isPointsInput, isValuesInput, TargetFormula } from '../formula/measure-codes';
import { leadingNumber } from '../formula/read-number';
import { isMerged } from '../formula/secondaries';
import type { BatchSelection, SelectedMarker } from '../select/batch-selection.model';
import { designValue, isPassFail, newPoint, nextGroup, presetsOf, TAKES_LAST_DESIGN } from './marker-points';
import { blocksOf, countOptions, heldCount, resized, secondaryInfo, slotCount } from './point-layout';
import type { SecondaryInfo, ValueEntryRow } from './value-entry.model';

/**
 * The points of the current marker, a row for each chosen target: found in the matter or added to it, and given the
 * slots that their formula asks for. Opening a marker never takes a value or a secondary from a stored point.
 */
@Directive()
export abstract class EntryRows {
  @Input({ required: true }) local!: LocalMeasure;
  @Input() data?: BatchSelection | null;
  @Input() marker?: SelectedMarker | null;

  inputs: ValueEntryRow[] = [];
  /** The first target; its formula governs all rows. */
  target?: LibraryTarget;
  formula = 0;
  groupIndex = 1;
  childrenCount = 1;
  childrenInfo: SecondaryInfo[] = [];
  /** For the next marker: a target's last design value or reference value, whichever came last. */
  readonly lastValues: { targetId: string; value: string }[] = [];
  /** For the next marker: the design value of each merged secondary, by target. */
  readonly lastValues1 = new Map<string, string[]>();
  /** For the next marker: the secondary that was measured last, by target. */
  protected readonly lastKinds = new Map<string, string>();

  isValuesInput(): boolean {
    return isValuesInput(this.formula);
  }

  isPointsInput(): boolean {
    return isPointsInput(this.formula);
  }

  isLimitValue(): boolean {
    return isLimitValue(this.formula);
  }

  /** Remembers a value for the target when one is given; answers what is remembered. */
  bindLastValue(targetId: string, value?: string): string | undefined {
    const last = this.lastValues.find((one) => one.targetId === targetId);
    if (value === undefined) return last?.value;
    if (last) last.value = value;
    else this.lastValues.push({ targetId, value });
    return value;
  }

  /** A save may have dropped the target's entry while it was empty: then it is made again. */
  getTargetValue(target: LibraryTarget): TargetValueRecord {
    const { matter, event } = this.data!;
    const { region } = event;
    const libraryId = target.libraryId ?? event.library.id;
    const library =
      matter.libraries.find((one) => one.libraryId === libraryId && one.regionId === region.id) ??
      this.local.newLibraryValue(matter, region, libraryId, event.library.categoryId);
    return (
      this.local.getTarget(matter, libraryId, region, target.id) ??
      this.local.newTargetValue(library, region, target.id)
    );
  }

  /** A new point at the current marker, or at the one that is named. It is stored nowhere yet. */
  newTargetValue(
    target: LibraryTarget,
    groupIndex: number,
    position: number,
    pointId?: string,
    lat?: string,
    lng?: string,
  ): TargetValuePoint {
    const point = newPoint(this.data!, this.marker, target, position);
    const last = this.bindLastValue(target.id);
    return {
      ...point,
      geomeryPointId: pointId ?? point.geomeryPointId,
      lat: lat ?? point.lat,
      lng: lng ?? point.lng,
      groupIndex,
      limitValue: last ? designValue(last) : last,
    };
  }

  /** The group of a row's photos, which its point is given too. */
  groupId({ target, value }: ValueEntryRow): string {
    const { batch, event } = this.data!;
    const parts = [`biz${batch.batchType}`, this.local.bid, target.id, event.region.id, value.geomeryPointId];
    return (value.groupId = parts.filter(Boolean).join('-'));
  }

  /** Whether one secondary is chosen for all targets at once. */
  protected abstract readonly sharesSecondary: boolean;

  protected openRows(targets: LibraryTarget[], marker: SelectedMarker): void {
    [this.target] = targets;
    this.formula = this.target.formula;
    this.childrenCount = this.target.secondaries?.length || 1;
    this.childrenInfo = targets.map(secondaryInfo);
    const presets = presetsOf(marker, targets);
    const { extend, targetId = targets.length === 1 ? targets[0].id : undefined } = marker.tag;
    if (extend && targetId) this.lastValues1.set(targetId, extend.split(','));
    this.inputs = targets.map((target, index) => this.openRow(target, marker, presets[index]));
    this.groupIndex = marker.tag.groupIndex = this.inputs.at(-1)!.value.groupIndex;
    marker.tag.title = String(this.groupIndex);

    this.inputs.forEach((row, index) => {
      const reference = this.bindLastValue(row.target.id) ?? '';
      const child = this.childrenInfo[index].children.findIndex(({ name }) => name === row.value.description);
      this.chooseChild(index, Math.max(0, child), true);
      const slots = row.value.values;
      if (this.formula === TargetFormula.ReferenceSpread && !row.isOptional && designValue(reference) !== null)
        slots[slots.length - 1] ||= reference;
    });
  }

  /** The points name their secondary, and are judged by its tolerance; the target, which all markers share, keeps its own. */
  protected chooseChild(index: number, childIndex: number, keepsValues: boolean): void {
    const info = this.childrenInfo[index];
    const { target, value, values } = this.inputs[index];
    if (info.children[childIndex]) info.childrenIndex = childIndex;
    const child = info.children[info.childrenIndex];
    if (target.secondaries?.length && !info.merge) {
      for (const point of values) point.description = child.name;
      this.lastKinds.set(target.id, child.name);
    }

    info.values = countOptions(child);
    const present = this.isPointsInput() ? values.length : value.values.length;
    const blocks = blocksOf(target, this.formula);
    const option = info.values.findIndex(({ length }) => slotCount(length, blocks) === present);
    this.chooseCount(index, option >= 0 ? option : Math.min(info.valuesIndex, info.values.length - 1), keepsValues);
  }

  protected chooseCount(index: number, option: number, keepsValues: boolean): void {
    const info = this.childrenInfo[index];
    const row = this.inputs[index];
    const { target, value } = row;
    const blocks = blocksOf(target, this.formula);
    const { length } = info.values[option];
    const slots = this.isPointsInput() ? row.values.map(({ values }) => values[0]) : value.values;
    const count = keepsValues || !length ? Math.max(length, heldCount(slots, blocks)) : length;

    info.valuesIndex = option;
    target.singleGroup = info.merge ? count : length;
    if (info.merge) info.template = Array<boolean>(count).fill(false);
    if (this.isPointsInput()) this.resizePoints(row, Math.max(1, slotCount(count, blocks)));
    if (!this.isValuesInput()) return;

    value.values = resized(value.values, count, blocks);
    if (!blocks.head) return;
    const designs = (!row.isOptional && this.lastValues1.get(target.id)) || [];
    info.children.forEach((_, block) => (value.values[block * (count + 1)] ||= designs[block] ?? ''));
  }

  /** The points of a marker are one group, with one design value and one secondary. */
  protected resizePoints({ target, value, values }: ValueEntryRow, count: number): void {
    const stored = this.getTargetValue(target).values;
    const isStored = stored.includes(value);
    for (const surplus of values.splice(count)) if (stored.includes(surplus)) stored.splice(stored.indexOf(surplus), 1);
    while (values.length < count) {
      const { groupIndex, limitValue, description } = value;
      const point = { ...this.newTargetValue(target, groupIndex, values.length), limitValue, description };
      values.push(point);
      if (isStored) stored.push(point);
    }
  }

  /** The points of an optional row are stored as long as one of them has a value, or a switch that is off. */
  protected storeOptional({ target, values, isOptional }: ValueEntryRow): void {
    if (!isOptional) return;
    const stored = this.getTargetValue(target);
    const others = stored.values.filter((point) => !values.includes(point));
    const given = values.flatMap((point) => filled(point.values));
    const isGiven = isPassFail(this.formula) ? given.some((code) => Number(code) !== PointResult.Pass) : given.length;
    stored.values = isGiven ? [...others, ...values] : others;
  }

  private pointsAt(marker: SelectedMarker, target: LibraryTarget): TargetValuePoint[] {
    return this.getTargetValue(target).values.filter(({ geomeryPointId }) => geomeryPointId === marker.id);
  }

  private openRow(target: LibraryTarget, marker: SelectedMarker, presetText?: string): ValueEntryRow {
    const { formula } = this;
    const last = isMerged(target)
      ? ''
      : this.bindLastValue(target.id, presetText || this.bindLastValue(target.id) || '')!;
    const values = this.pointsAt(marker, target);
    const isStored = values.length > 0;
    if (!isStored) values.push(this.addPoint(target));
    const [value] = values;
    const preset = leadingNumber(presetText);
    const row = { target, value, values, preset, isOptional: presetText === undefined };

    const blocks = blocksOf(target, formula);
    value.values ??= [];
    if (this.isValuesInput() && !value.values.length) value.values = resized([], target.singleGroup ?? 1, blocks);
    if (isPassFail(formula)) {
      for (let slot = 0; slot < blocks.count; slot++) value.values[slot] ||= String(PointResult.Pass);
      if (this.local.config.showNoteInTogger || this.local.config.showCameraInTogger) this.groupId(row);
    }

    const hasDesign = value.limitValue != null && value.limitValue !== '' && !Number.isNaN(value.limitValue);
    if (!hasDesign && last && TAKES_LAST_DESIGN.includes(formula)) value.limitValue = designValue(last);
    const isRetyped = isStored && hasDesign && Velmor.config.get('biz:limitValue:change');
    if (isNumber(preset) && this.isLimitValue() && !isRetyped) for (const point of values) point.limitValue = preset;
    this.storeOptional(row);
    return row;
  }

  private addPoint(target: LibraryTarget): TargetValuePoint {
    const stored = this.getTargetValue(target).values;
    const point = this.newTargetValue(target, nextGroup(stored, this.formula, this.data!.event.targets), 0);
    const names = target.secondaries?.map(({ name }) => name) ?? [];
    const last = this.lastKinds.get(target.id) ?? '';
    if (names.length) point.description = isMerged(target) ? names.join('|') : names.includes(last) ? last : names[0];
    stored.push(point);
    return point;
  }
}
