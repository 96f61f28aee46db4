/*
 * Shows a target whose values can be typed as soon as it is ticked, with no separate step to start
 * measuring. The tick is a stored flag, so it doesn't depend on the points.
 */
import { DecimalPipe } from '@angular/common';
import { Component } from '@angular/core';
import { CheckRowHead } from './check-row-head.component';
import { PointCells } from './point-cells.component';
import { ValuesRow } from './values-row';

/** A target with measured values. */
@Component({
  selector: 'measure-batchs-checks-values',
  imports: [CheckRowHead, DecimalPipe, PointCells],
  templateUrl: './measure-batchs-checks-values.component.html',
  styleUrl: './check-row.css',
  host: { '(click)': 'choose($event)' },
})
export class MeasureBatchsChecksValuesComponent extends ValuesRow {
  protected readonly takesValues = true;

  get checked(): boolean {
    return this.isChecked;
  }

  /**
   * `tickPoints` goes first; new points are added only if it leaves none, so existing values are
   * kept.
   */
  set checked(isChecked: boolean) {
    this.isChecked = isChecked;
    this.tickPoints(isChecked);
    if (isChecked && !this.value.values.length) this.addPoints([]);
  }
}

export { MeasureBatchsChecksValuesComponent as MeasureBatchsChecksValuesNewComponent };
