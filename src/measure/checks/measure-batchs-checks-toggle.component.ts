/*
 * Shows a target with one verdict for the whole and keeps that verdict in its points and its
 * record. The points are the only state: a row is ticked while it has one, and the first point
 * decides what the switch shows. User actions write the record first and then emit it, so a
 * listener reads the new result.
 */
import { Component, EventEmitter, Output } from '@angular/core';
import { PointResult, type TargetValuePoint, type TargetValueRecord } from '@app/api/v2/checks/batch.model';
import { CheckRow } from './check-row';
import { CheckRowHead } from './check-row-head.component';

/** A target that passes or fails as a whole. It is ticked while it has a point. */
@Component({
  selector: 'measure-batchs-checks-toggle',
  imports: [CheckRowHead],
  template: `
    <check-row-head [row]="this" [caption]="title" (ticked)="change($event)">
      <button
        class="chip"
        role="switch"
        [class]="isPassed ? 'pass' : 'burst'"
        [attr.aria-checked]="isPassed"
        (click)="toggle($event)"
      >
        {{ isPassed ? '合格' : '不合格' }}
      </button>
    </check-row-head>
  `,
  styleUrl: './check-row.css',
})
export class MeasureBatchsChecksToggleComponent extends CheckRow {
  @Output() readonly changed = new EventEmitter<TargetValueRecord>();

  /**
   * There is no flag of its own, so emptying the points also unticks the row.
   */
  get checked(): boolean {
    return this.value.values.length > 0;
  }

  /**
   * A first point that is there after `tickPoints` keeps its verdict, so a failed target stays
   * failed; only without one is a passing point added.
   */
  set checked(isChecked: boolean) {
    this.tickPoints(isChecked);
    if (isChecked) this.value.result = (this.value.values[0] ?? this.addPoint([String(PointResult.Pass)])).result;
  }

  get isPassed(): boolean {
    return this.value.values[0]?.result === PointResult.Pass;
  }

  change(event?: Event): void {
    event?.stopPropagation();
    this.checked = !this.checked;
    this.changed.emit(this.value);
  }

  /**
   * An unticked row has no point to judge, so its record stays as it is, but `changed` is still
   * emitted.
   */
  toggle(event?: Event): void {
    event?.stopPropagation();
    if (this.checked) this.judge(this.value.values.slice(0, 1), !this.isPassed);
    this.changed.emit(this.value);
  }

  /** Lets all points pass, or fail. */
  getResult(isPassed: boolean): void {
    this.judge(this.value.values, isPassed);
    this.changed.emit(this.value);
  }

  /**
   * A failure is stored as Burst. Points are changed in place, with the result also as text, and
   * the record's result follows them.
   */
  private judge(points: TargetValuePoint[], isPassed: boolean): void {
    const result = isPassed ? PointResult.Pass : PointResult.Burst;
    for (const point of points) Object.assign(point, { result, values: [String(result)] });
    this.value.result = result;
  }
}
