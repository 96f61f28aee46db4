import { Directive, ViewChild, inject, inputBinding, outputBinding, type Binding, type Type } from '@angular/core';
import { PointResult, type LibraryExtendField, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { toast } from '@app/core/toast';
import { typeKey } from '@app/widgets/keyboard/keyboard-text';
import { MeasureFormulaV1Service } from '../../formula/measure-formula-v1.service';
import { hasValue, isPassFail, type CheckedResult } from '../batch/checked-result';
import { PASS_MARK } from '../check-points';
import type { CheckRow, PositionRequest } from '../check-row';
import { judgePoints, takesNoNumbers } from '../judge-points';
import { MeasureBatchsChecksToggleComponent } from '../measure-batchs-checks-toggle.component';
import { MeasureBatchsChecksValuesComponent } from '../measure-batchs-checks-values.component';
import type { ValuesRow } from '../values-row';
import { CheckPanel, type CheckItem } from './check-panel';
import { markPosition } from './mark-position';
import { PanelFields } from './panel-fields.component';

const NONE = -1;
/** The rows up to this one are in sight without scrolling. */
const LAST_FORM_IN_SIGHT = 4;

const isTyped = ({ type, values, formula }: LibraryExtendField) => type !== 'field' && !values?.length && !formula;

/** The first point without a value, or else the first that only has its pass mark. */
function firstOpen(points: TargetValuePoint[]): number {
  const empty = points.findIndex((point) => !hasValue(point));
  return empty === NONE ? points.findIndex(({ values }) => values[0] === PASS_MARK) : empty;
}

/** A check panel whose values are typed on the app's keyboard, which one point or one form field has at a time. */
@Directive()
export abstract class KeypadPanel extends CheckPanel<ValuesRow> {
  targetIndex = NONE;
  valueIndex = NONE;
  formIndex = NONE;
  /** The next key replaces the text. */
  currentFirstClick = false;
  okText = '下一项';
  readonly nextText = '下一值';

  @ViewChild(PanelFields) private readonly fields?: PanelFields;

  protected readonly formulas = inject(MeasureFormulaV1Service);
  private point?: TargetValuePoint;

  /** The measured row that has the keyboard. */
  get row(): ValuesRow | undefined {
    return this.targetIndex === NONE ? undefined : this.rowOf(this.targetIndex);
  }

  /** The points of the current row take no numbers. */
  get isByEye(): boolean {
    return !!this.row && takesNoNumbers(this.row.target);
  }

  get hasKeyboard(): boolean {
    return this.targetIndex !== NONE || this.formIndex !== NONE;
  }

  rowType(target: LibraryTarget): Type<CheckRow> {
    return isPassFail(target) ? MeasureBatchsChecksToggleComponent : MeasureBatchsChecksValuesComponent;
  }

  override rowBindings(item: CheckItem): Binding[] {
    const { index, target } = item;
    const bindings = [
      ...super.rowBindings(item),
      outputBinding<PositionRequest>('position', (request) => this.showMap(request)),
    ];
    if (isPassFail(target)) return [...bindings, outputBinding('changed', () => this.checkResult(index))];
    return [
      ...bindings,
      inputBinding('active', () => this.targetIndex === index),
      inputBinding('targetIndex', () => index),
      inputBinding('valueIndex', () => this.valueIndex),
      outputBinding<number>('current', (valueIndex) => this.current(index, valueIndex)),
      outputBinding('changed', () => this.measuredChange()),
    ];
  }

  /** Gives the keyboard to a point, with -1 to the first empty one; what has it already gives it up. */
  current(targetIndex: number, valueIndex = NONE): void {
    const row = this.rowOf(targetIndex);
    const isAgain = targetIndex === this.targetIndex && (valueIndex === NONE || valueIndex === this.valueIndex);
    if (!row || isAgain) return this.hideKeyboard();
    this.focus(row, valueIndex);
  }

  /** Gives the keyboard to a field of the form, if it is one that is typed. */
  keyborad(formIndex: number, _valueIndex?: number): void {
    this.hideKeyboard();
    const forms = this.entry?.forms ?? [];
    if (!forms[formIndex] || !isTyped(forms[formIndex])) return;
    this.formIndex = formIndex;
    this.currentFirstClick = true;
    this.okText = forms.slice(formIndex + 1).some(isTyped) ? '下一项' : '确定';
    if (formIndex > LAST_FORM_IN_SIGHT) this.fields?.rows.get(formIndex)?.goTo();
  }

  hideKeyboard(): void {
    this.targetIndex = this.valueIndex = this.formIndex = NONE;
    this.point = undefined;
  }

  /** For taps on the list; those that ask for the keyboard don't get that far. */
  touched({ target }: Event): void {
    if (!(target as Element).closest?.('.pile-input')) this.hideKeyboard();
  }

  onKey(key: string | null): void {
    const { row, point } = this;
    if (key === 'hide') this.hideKeyboard();
    else if (this.formIndex !== NONE) this.onFieldKey(key);
    else if (!row || !point) return;
    else if (key === null) this.nextTarget(row);
    else if (key === 'next') this.nextPoint(row, point);
    else if (key === 'qualified' || key === 'unQualified') this.logicSet(key);
    else if (key === 'position') this.showMap();
    else this.type(row, point, key);
  }

  /** Judges the current point by eye. */
  logicSet(kind: 'qualified' | 'unQualified'): void {
    const { row, point } = this;
    if (!row || !point) return;
    this.write(row, point, kind === 'qualified' ? '合格' : '不合格');
    point.result = kind === 'qualified' ? PointResult.Pass : PointResult.Fail;
    judgePoints(this.formulas, row.target, row.value);
    this.currentFirstClick = true;
    this.checkResult();
  }

  /** The current point does not pass, so its place is worth marking. */
  isPosition(): boolean {
    return !!this.point && this.point.result !== PointResult.Pass;
  }

  /** With the index of a row that was judged, a failure without a place is marked at once. */
  override checkResult(index?: number): CheckedResult {
    const result = super.checkResult();
    const value = this.entry!.targetValues[index ?? NONE];
    const [point] = value?.values ?? [];
    if (point && value.result !== PointResult.Pass && !point.lat && !point.lng)
      this.showMap({ target: this.targets[index!], value });
    return result;
  }

  /** A measured row was ticked or unticked, or got or lost its points. */
  measuredChange(): void {
    if (!this.row?.value.values.length) this.hideKeyboard();
    this.checkResult();
  }

  /** Marks the place of a row's points; without a request, of the current row's. */
  showMap(request?: PositionRequest): void {
    const { row, entry } = this;
    request ??= row && { target: row.target, value: row.value, isYb: true };
    if (request && entry && this.local.config.position)
      markPosition(this.nav, this.local, entry.selection, request).subscribe();
  }

  /** Says what the first incomplete measured row lacks, and takes the keyboard there. */
  protected hasAllValues(needsCount = true): boolean {
    for (const row of this.values.filter(({ checked }) => checked)) {
      const { name, measurementsNumber: wanted = 0 } = row.target;
      const count = row.value.values.filter(hasValue).length;
      if ('isMeasured' in row && !row.isMeasured) {
        toast(`指标:${name}已勾选,但未测量`);
        row.scroll();
      } else if (!count) {
        toast('未去勾的必须录入指标值！');
        this.focus(row, 0);
      } else if (needsCount && count < wanted) {
        toast(`${name}要求至少${wanted}点`);
        this.focus(row);
      } else continue;
      return false;
    }
    return true;
  }

  /** Gives the keyboard to a point of the row, with -1 to the first empty one. A missing point is made. */
  protected focus(row: ValuesRow, valueIndex = NONE): void {
    const points = row.value.values;
    const index = valueIndex === NONE ? firstOpen(points) : valueIndex;
    this.point = points[index] ?? this.local.newTargetValuePoint(row.value, '', '', '', '', '');
    this.formIndex = NONE;
    this.targetIndex = row.targetIndex;
    this.valueIndex = points.indexOf(this.point);
    this.currentFirstClick = true;
    this.okText = this.rowAfter(row) ? '下一项' : '确定';
    row.scroll();
  }

  /** The row to which the confirm key leads. */
  protected rowAfter(row: ValuesRow): ValuesRow | undefined {
    const rows = this.values;
    return rows.slice(rows.indexOf(row) + 1).find(({ value }) => value.values.length);
  }

  /** How many empty points a row keeps when the confirm key leaves it. */
  protected keptPoints({ measurementsNumber }: LibraryTarget): number {
    return measurementsNumber ?? 0;
  }

  protected nextTarget(row: ValuesRow): void {
    const kept = this.keptPoints(row.target);
    row.value.values = row.value.values.filter((point, index) => index < kept || hasValue(point));
    const next = this.rowAfter(row);
    if (next) this.enter(next);
    else this.hideKeyboard();
    this.checkResult();
  }

  /** The confirm key has led to this row. */
  protected enter(row: ValuesRow): void {
    this.focus(row);
  }

  protected nextPoint(row: ValuesRow, point: TargetValuePoint): void {
    this.currentFirstClick = true;
    if (hasValue(point)) this.focus(row, row.value.values.indexOf(point) + 1);
  }

  protected override shut(): void {
    super.shut();
    this.hideKeyboard();
  }

  private rowOf(index: number): ValuesRow | undefined {
    return this.values.find(({ targetIndex }) => targetIndex === index);
  }

  private onFieldKey(key: string | null): void {
    const { forms } = this.entry!;
    const field = forms[this.formIndex];
    if (key === null) this.keyborad(forms.findIndex((one, index) => index > this.formIndex && isTyped(one)));
    else if (key !== 'next') field.value = this.typed(String(field.value ?? ''), key);
  }

  private type(row: ValuesRow, point: TargetValuePoint, key: string): void {
    this.write(row, point, this.typed(point.values[0] ?? '', key));
    judgePoints(this.formulas, row.target, row.value);
    this.checkResult();
  }

  private typed(text: string, key: string): string {
    const isFirstKey = this.currentFirstClick;
    this.currentFirstClick = false;
    return typeKey(text, key, isFirstKey);
  }

  /** A row drops empty points as it is written to. The keys stay with their own point, never with its neighbour. */
  private write(row: ValuesRow, point: TargetValuePoint, text: string): void {
    const { value } = row;
    if (!value.values.includes(point)) value.values.splice(this.valueIndex, 0, point);
    row.setValue(value.values.indexOf(point), text);
    if (value.values.includes(point)) this.valueIndex = value.values.indexOf(point);
  }
}
