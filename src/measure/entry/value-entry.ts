import { Directive, EventEmitter, Input, Output, inject, type OnChanges, type OnDestroy } from '@angular/core';
import { PointResult } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { typeKey } from '@app/widgets/keyboard/keyboard-text';
import { isNumber } from '../formula/deviation';
import { isInFormula, TargetFormula } from '../formula/measure-codes';
import type { SelectedMarker } from '../select/batch-selection.model';
import { EntryRows } from './entry-rows';
import { designValue, isPassFail } from './marker-points';
import { blocksOf, slotCount } from './point-layout';
import type { SecondaryInfo, ValueEntryChange, ValueEntryRow } from './value-entry.model';

/** A burst of changed inputs is followed by one rebuild. */
const REBUILD_DELAY = 50;

/**
 * The entry of a marker's values: a cursor in its rows, the keys that write there and the moves that lead on. It judges
 * and stores nothing: the drawing editor does so when it hears `changed` and `needSave`.
 */
@Directive()
export abstract class ValueEntry extends EntryRows implements OnChanges, OnDestroy {
  /** The editor shows the value cells in a popup at the marker. */
  @Input() popup = false;
  /** The marker has just been placed; the first version takes no notice. */
  @Input() isNew = false;
  /** The cursor has passed the marker's last value. */
  @Output() readonly complete = new EventEmitter<SelectedMarker>();
  /** Null when there is no marker. */
  @Output() readonly changed = new EventEmitter<ValueEntryChange | null>();
  @Output() readonly needSave = new EventEmitter<boolean | undefined>();

  /** The cursor: a row, a point of it, a slot of that; or, with `limitValue`, the row's design value. */
  targetIndex = 0;
  targetValueIndex = 0;
  valueIndex = 0;
  limitValue = false;
  /** The next key replaces what stands at the cursor. */
  currentFirstClick = true;
  /** The editor's list of secondaries is open. */
  isList = false;

  protected readonly Formula = TargetFormula;
  private readonly dialogs = inject(Dialogs);
  private waiting?: ReturnType<typeof setTimeout>;
  /** The design value as it is typed: its number alone would lose the point of "2." and the sign of "-". */
  private designText = '';

  ngOnChanges(): void {
    clearTimeout(this.waiting);
    this.waiting = setTimeout(() => this.rebuild(), REBUILD_DELAY);
  }

  ngOnDestroy(): void {
    clearTimeout(this.waiting);
  }

  get isPassFail(): boolean {
    return isPassFail(this.formula);
  }

  /** The strip has a cell for each value of the only target. */
  get hasValueCells(): boolean {
    const { ReferenceSpread, ValuesCompare } = TargetFormula;
    const isSeries = this.formula === ValuesCompare && this.inputs.length === 1 && this.slots().length > 1;
    return this.formula === ReferenceSpread || isSeries;
  }

  /** The strip has a cell for each target. */
  get hasTargetCells(): boolean {
    const { ValueCompare, MarkersSpread, ValuesCompare } = TargetFormula;
    return this.formula === ValueCompare || this.formula === MarkersSpread || this.formula === ValuesCompare;
  }

  /** Names a target whose value is still to come, and tells which one of several it is. */
  cellName({ target, value }: ValueEntryRow, index: number): string {
    const count = value.values.length;
    return index === this.targetIndex && count > 1 ? `${target.name} ${this.valueIndex + 1}/${count}` : target.name;
  }

  getClearText(): string {
    return '';
  }

  /** Null confirms. */
  onKey(key: string | null): void {
    // A quick finger must not write into the marker that was just left.
    if (this.waiting) this.rebuild();
    if (!this.inputs.length) return;
    if (key === null) this.confirm();
    else this.type(key);
  }

  setTargetIndex(index: number): void {
    const isPast = index >= this.inputs.length;
    if (!isPast) this.targetIndex = Math.max(0, index);
    const row = this.inputs[this.targetIndex];
    this.limitValue = this.isLimitValue() && !(row && isDesignFixed(row));
    this.targetValueIndex = Math.max(0, Math.min(this.targetValueIndex, (row?.values.length ?? 0) - 1));
    this.valueIndex = 0;
    this.moved(isPast);
  }

  setTargetValueIndex(index: number, exact = false): void {
    const isPast = index >= (this.inputs[this.targetIndex]?.values.length ?? 0);
    this.limitValue = false;
    if (!isPast) this.targetValueIndex = exact ? index : Math.max(0, index);
    this.moved(isPast);
  }

  /** `skipFilled` passes over one slot that holds a value already. */
  setValueIndex(index: number, skipFilled = false): void {
    const row = this.inputs[this.targetIndex];
    if (!row) return;
    const { target, value } = row;
    this.limitValue = false;
    this.valueIndex = Math.max(0, target.singleGroup ? index : closeGaps(value.values, index));

    const count = Math.max(slotCount(target.singleGroup ?? 0, blocksOf(target, this.formula)), value.values.length);
    if (target.singleGroup && this.valueIndex >= count) return this.nextTarget();
    const slots = this.slots();
    if (skipFilled && slots[this.valueIndex]) return this.setValueIndex(this.valueIndex + 1);
    slots[this.valueIndex] ??= '';
    this.moved();
  }

  setTargetAndValueIndex(target: number, point: number, slot: number): void {
    this.setTargetIndex(target);
    this.setTargetValueIndex(point);
    this.setValueIndex(slot);
  }

  setLimitValue(index: number): void {
    if (isDesignFixed(this.inputs[index])) return;
    this.setTargetIndex(index);
    this.limitValue = true;
    this.fireChagned();
  }

  /** Chooses the secondary that is measured, also for the other targets that have one of its name. */
  setChildrenInfo(target: number, child: number): void {
    this.chooseSecondary(this.sharesSecondary ? [...this.inputs.keys()] : [target], this.childrenInfo[target], child);
  }

  /** Chooses how many values are measured. */
  setChildrenInfoValue(target: number, option: number): void {
    this.chooseCount(target, option, option === this.childrenInfo[target].valuesIndex);
    this.restart();
  }

  setPointCount(count: number): void {
    this.resizePoints(this.inputs[this.targetIndex], Math.max(1, count));
    this.restart();
  }

  /** Flips a switch. Where a share of the points may fail, one failure is no burst. */
  change(row: ValueEntryRow, event?: Event, slot = 0): void {
    event?.stopPropagation();
    const { target, value } = row;
    const { Pass, Fail, Burst } = PointResult;
    const failure = (target.qualifiedRate || 100) >= 100 ? Burst : Fail;
    value.values[slot] = String(Number(value.values[slot] || Pass) === Pass ? failure : Pass);
    this.storeOptional(row);
    this.autoSave();
  }

  /** Moves the marker to the next group, or to the one before. */
  addOrminus(step: number): void {
    this.groupIndex += step;
    if (this.marker) Object.assign(this.marker.tag, { title: String(this.groupIndex), groupIndex: this.groupIndex });
    for (const { value } of this.inputs) value.groupIndex = this.groupIndex;
    this.autoSave();
  }

  /** Asks which secondary a switch is about. */
  chooleSecondaries({ target, value }: ValueEntryRow, event: Event): void {
    event.stopPropagation();
    const choices = (target.secondaries ?? []).map(({ name }) => ({ text: name, value: name }));
    this.dialogs.choose(choices, target.name).subscribe((name) => {
      value.description = name;
      this.lastKinds.set(target.id, name);
      this.autoSave();
    });
  }

  fireChagned(none = false): void {
    if (none) return this.changed.emit(null);
    this.rememberMergedDesigns();
    const { formula, valueIndex, targetIndex, targetValueIndex, limitValue, inputs } = this;
    this.changed.emit({ formula, valueIndex, targetIndex, targetValueIndex, limitValue, inputs });
  }

  autoSave(flag?: boolean): void {
    this.needSave.emit(flag);
  }

  protected chooseSecondary(targets: number[], { children }: SecondaryInfo, child: number): void {
    this.isList = false;
    for (const index of targets) {
      const info = this.childrenInfo[index];
      const own = info.merge ? -1 : info.children.findIndex(({ name }) => name === children[child]?.name);
      if (own >= 0) this.chooseChild(index, own, own === info.childrenIndex);
    }
    this.restart();
  }

  protected type(key: string): void {
    const row = this.inputs[this.targetIndex];
    const { target, value, values } = row;
    const isFirstKey = this.currentFirstClick;
    this.currentFirstClick = false;
    if (this.isOnDesign()) {
      this.designText = typeKey(isFirstKey ? String(value.limitValue || '') : this.designText, key, isFirstKey);
      for (const point of values) point.limitValue = designValue(this.designText);
      this.bindLastValue(target.id, this.designText);
    } else {
      const slots = this.slots();
      const text = (slots[this.valueIndex] = typeKey(slots[this.valueIndex] ?? '', key, isFirstKey));
      const isReference = this.formula === TargetFormula.ReferenceSpread && this.valueIndex === slots.length - 1;
      if (isReference) this.bindLastValue(target.id, text);
      this.storeOptional(row);
    }
    this.fireChagned();
  }

  private confirm(): void {
    const { formula } = this;
    const after = (index: number) => (this.isOnDesign() ? 0 : index + 1);
    const hasOneValue = formula === TargetFormula.ValueCompare && !this.childrenInfo[this.targetIndex].merge;
    if (hasOneValue || formula === TargetFormula.MarkersSpread) this.nextTarget();
    else if (this.isValuesInput())
      this.setValueIndex(after(this.valueIndex), formula === TargetFormula.ReferenceSpread);
    else if (this.isPointsInput()) this.setTargetValueIndex(after(this.targetValueIndex));
    this.autoSave(true);
  }

  /** The confirm key passes over the rows of other targets than the marker's own. */
  private nextTarget(): void {
    const next = this.inputs.findIndex(({ isOptional }, index) => index > this.targetIndex && !isOptional);
    this.setTargetIndex(next < 0 ? this.inputs.length : next);
  }

  private rebuild(): void {
    clearTimeout(this.waiting);
    this.waiting = undefined;
    const { data, marker } = this;
    this.targetIndex = this.targetValueIndex = this.valueIndex = 0;
    this.currentFirstClick = true;
    this.isList = false;
    if (marker && data?.event.region && data.event.targets?.length) {
      this.openRows(data.event.targets, marker);
      this.targetIndex = this.inputs.findIndex(({ isOptional }) => !isOptional);
      const slots = this.slots();
      slots[0] ??= '';
      // Whoever goes on with a point half measured must not type over what it has.
      if (isInFormula(this.formula, TargetFormula.ReferenceSpread | TargetFormula.ValuesSpread))
        this.valueIndex = Math.max(
          0,
          slots.findIndex((text) => !text),
        );
      const { value, preset } = this.inputs[this.targetIndex];
      this.limitValue = this.isLimitValue() && !value.limitValue && !isNumber(preset);
    } else {
      this.inputs = [];
      this.groupIndex = 1;
    }
    this.fireChagned(!this.inputs.length);
    this.autoSave(true);
  }

  /** After the slots have changed. */
  private restart(): void {
    this.targetValueIndex = Math.min(this.targetValueIndex, this.inputs[this.targetIndex].values.length - 1);
    this.setValueIndex(0);
    this.autoSave(false);
  }

  private moved(isPastEnd = false): void {
    this.currentFirstClick = true;
    if (isPastEnd) this.complete.emit(this.marker ?? undefined);
    else this.fireChagned();
  }

  private slots(): string[] {
    const { value, values } = this.inputs[this.targetIndex];
    return (values[this.targetValueIndex] ?? value).values;
  }

  /** The design values of merged secondaries are ordinary slots. */
  private isOnDesign(): boolean {
    return this.limitValue && !this.childrenInfo[this.targetIndex].merge;
  }

  private rememberMergedDesigns(): void {
    for (const { target, value, isOptional } of this.inputs) {
      const { head, count } = blocksOf(target, this.formula);
      const isDesign = (_: string, index: number) => index % (value.values.length / count) === 0;
      if (head && !isOptional) this.lastValues1.set(target.id, value.values.filter(isDesign));
    }
  }
}

/** A design value that was set in advance is not typed anew, unless the enterprise allows it. */
function isDesignFixed({ preset }: ValueEntryRow): boolean {
  return isNumber(preset) && !Velmor.config.get('biz:limitValue:change');
}

/** Takes the empty slots out of a point without a fixed number of them, all but the last; answers where a slot is then. */
function closeGaps(slots: string[], index: number): number {
  for (let slot = slots.length - 2; slot >= 0; slot--) {
    if (slots[slot]) continue;
    slots.splice(slot, 1);
    if (slot <= index) index--;
  }
  return index;
}
