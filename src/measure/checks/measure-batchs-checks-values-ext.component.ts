/*
 * Shows a target that is first ticked and then measured, as two separate states. The tick is a
 * stored flag, while being measured means having points. The button flips `isMeasured`, whose
 * setter either makes pass-marked points or removes them all, asking first if typed values would
 * be lost.
 */
import { DecimalPipe } from '@angular/common';
import { Component, EventEmitter, Output, inject } from '@angular/core';
import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import { PASS_MARK } from './check-points';
import { CheckRowHead } from './check-row-head.component';
import { PointCells } from './point-cells.component';
import { ValuesRow } from './values-row';

/** A target with measured values, which has no points until the user says that he measures it. */
@Component({
  selector: 'measure-batchs-checks-values-ext',
  imports: [CheckRowHead, DecimalPipe, PointCells],
  template: `
    <check-row-head [row]="this" [caption]="title" (ticked)="change($event)">
      <button class="chip danger" (click)="switchMeasured($event)">{{ isMeasured ? '撤销' : '测量' }}</button>
      <span class="rule">
        {{ tolerance }}
        @if (isMeasured) {
          ({{ value.rate || 0 | number: '1.2-2' }})
        }
      </span>
    </check-row-head>
    @if (value.values.length) {
      <point-cells [row]="this" />
    }
  `,
  styleUrl: './check-row.css',
  host: { '(click)': 'choose($event)' },
})
export class MeasureBatchsChecksValuesExtComponent extends ValuesRow {
  /** The switch has been turned. */
  @Output() readonly measuredChange = new EventEmitter<boolean>();

  private readonly dialogs = inject(Dialogs);

  get checked(): boolean {
    return this.isChecked;
  }

  /**
   * Makes no first points itself, so a row can be ticked and not yet measured; `hasAllValues` in
   * the keypad panel reports that state.
   */
  set checked(isChecked: boolean) {
    this.isChecked = isChecked;
    this.tickPoints(isChecked);
  }

  get isMeasured(): boolean {
    return this.value.values.length > 0;
  }

  /**
   * Only a ticked row can start measuring; otherwise the call falls through to `undo`. Points that
   * are empty or hold just the pass mark are dropped without a question, since nothing typed is
   * lost.
   */
  set isMeasured(isMeasured: boolean) {
    if (isMeasured && this.checked) this.measure();
    else if (!this.value.values.some(({ values: [text] }) => text && text !== PASS_MARK)) this.undo();
    else
      this.dialogs
        .confirm('撤销将重置该指标下的所有点,您确定撤销吗？', { header: '更新提示', isDestructive: true })
        .subscribe(() => this.undo());
  }

  /**
   * The result alone is not enough, because `judgePoints` also gives Pass to points without a
   * value.
   */
  isOk({ result, values }: TargetValuePoint): boolean {
    return result === PointResult.Pass && values.some(Boolean);
  }

  protected get takesValues(): boolean {
    return this.isMeasured;
  }

  /**
   * The host listens for clicks too, so without the stop this tap would also call `choose`.
   */
  protected switchMeasured(event: Event): void {
    event.stopPropagation();
    this.isMeasured = !this.isMeasured;
  }

  /**
   * A point that has only its mark shows its place, counted from 1: index 0 reads "P1".
   */
  override cellText(point: TargetValuePoint, index: number): string {
    return point.values[0] === PASS_MARK ? `P${index + 1}` : super.cellText(point, index);
  }

  /**
   * Spread first, so that this `pass` replaces one from the base class.
   */
  override cellClasses(point: TargetValuePoint, index: number): Record<string, boolean> {
    return { ...super.cellClasses(point, index), pass: this.isOk(point) };
  }

  /**
   * The guard keeps a second call from adding points again. The rate is set before the events, so
   * listeners already find it.
   */
  private measure(): void {
    if (this.isMeasured) return;
    this.addPoints([PASS_MARK]);
    this.value.rate = 1;
    this.measuredChange.emit(true);
    this.changed.emit();
  }

  /**
   * The points go before the events: the keypad panel hides its keyboard on `changed` if the
   * current row has none left.
   */
  private undo(): void {
    this.value.values = [];
    this.measuredChange.emit(false);
    this.changed.emit();
  }
}

export { MeasureBatchsChecksValuesExtComponent as MeasureBatchsChecksValuesExtNewComponent };
