/*
 * Draws a target that is measured on the drawing, and sums up its points when it is ticked and has
 * a remark. The row takes no values itself: a tap on the title emits pop, and the parent opens the
 * drawing. Once points are in the value, the counts and the rate follow from them on each
 * rendering, with nothing stored in between.
 */
import { DecimalPipe } from '@angular/common';
import { Component, EventEmitter, Output } from '@angular/core';
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import { countedPoints } from '@app/core/local/modules/measured-matter';
import { hasValue } from '@app/measure/checks/batch/checked-result';
import { CheckRow } from '@app/measure/checks/check-row';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';

/** A target that is measured on the drawing, with the count of its points. */
@Component({
  selector: 'measure-batchs-checks-values-v2',
  imports: [ChoiceMark, DecimalPipe],
  template: `
    <div class="line">
      <button role="checkbox" [attr.aria-checked]="checked" [attr.aria-label]="title" (click)="change($event)">
        <choice-mark [checked]="checked" [several]="true" />
      </button>
      <button class="row arrow" [class.unticked]="!checked" (click)="setMap()">
        <span class="text">{{ title }}</span>
      </button>
    </div>
    @if (checked && target.remark) {
      <p class="rule">
        <span>已测点数:{{ totalPoints() }}</span>
        <span>合格点数:{{ quaityPoints() }}</span>
        <span>爆点点数:{{ unquaityPoints() }}</span>
        <span>合格率:{{ rate() | number: '1.2-2' }}</span>
      </p>
    }
  `,
  styleUrl: '../../../measure/checks/check-row.css',
  styles: `
    .line {
      display: flex;
    }
    [role='checkbox'] {
      display: flex;
      flex: none;
      align-items: center;
      width: 48px;
      padding-left: var(--gap);
    }
    .row {
      padding-left: 0;
      border: 0;
    }
    .unticked {
      font-style: italic;
      text-decoration: line-through;
    }
    p.rule {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      gap: 0 8px;
      margin: 0 var(--gap) 10px;
      font-size: 14px;
    }
  `,
})
export class MeasureBatchsChecksValuesV2Component extends CheckRow {
  /** Asks for the drawing. */
  @Output() readonly pop = new EventEmitter<LibraryTarget>();
  /** The user has ticked or unticked the row. */
  @Output() readonly changed = new EventEmitter<void>();

  /**
   * A row starts ticked; the parent learns of a change only through the changed output.
   */
  private isChecked = true;

  /** What gets points on the drawing belongs to the batch. */
  get checked(): boolean {
    // The row reads as unticked only when the flag is off and no points are left.
    return this.isChecked || this.value.values.length > 0;
  }

  set checked(isChecked: boolean) {
    this.isChecked = isChecked;
    // The flag alone would not untick a row with points, so the points have to follow it.
    this.tickPoints(isChecked);
  }

  change(event?: Event): void {
    event?.stopPropagation();
    // Toggles what the user sees, not the flag: a row that is ticked only because of its points
    // gets unticked.
    this.checked = !this.checked;
    this.changed.emit();
  }

  setMap(): void {
    this.pop.emit(this.target);
  }

  /**
   * Points that are placed but have no value yet are left out.
   */
  totalPoints(): number {
    return countedPoints(this.value.values).filter(hasValue).length;
  }

  /** How many points pass, and how many are a burst. */
  quaityPoints(): number {
    return this.count(PointResult.Pass);
  }

  unquaityPoints(): number {
    return this.count(PointResult.Burst);
  }

  /** In percent. */
  rate(): number | undefined {
    // 7 passing points out of 9 give 77.78 in the row. With no measured point the rate is
    // undefined rather than a division by zero, and the number pipe then prints nothing.
    const total = this.totalPoints();
    return total ? (this.quaityPoints() * 100) / total : undefined;
  }

  /**
   * Applies the same two filters as totalPoints, so the rate cannot exceed 100. A measured point
   * with another result counts in the total only.
   */
  private count(result: number): number {
    return countedPoints(this.value.values).filter((point) => point.result === result && hasValue(point)).length;
  }
}
