/*
 * Changes two things about the row for measured values that it extends: a point left without
 * values is removed from the record, and adding points adds a single empty one.
 */
import { DecimalPipe } from '@angular/common';
import { Component } from '@angular/core';
import { setPointValue } from '@app/measure/checks/check-points';
import { CheckRowHead } from '@app/measure/checks/check-row-head.component';
import { MeasureBatchsChecksValuesComponent } from '@app/measure/checks/measure-batchs-checks-values.component';
import { PointCells } from '@app/measure/checks/point-cells.component';

/** A target with measured values that begins with one point, however many the target names. */
@Component({
  selector: 'measure-batchs-checks-values-epc',
  imports: [CheckRowHead, DecimalPipe, PointCells],
  templateUrl: '../../../measure/checks/measure-batchs-checks-values.component.html',
  styleUrl: '../../../measure/checks/check-row.css',
})
export class MeasureBatchsChecksValuesEpcComponent extends MeasureBatchsChecksValuesComponent {
  override setValue(index: number, text: string): void {
    const { value } = this;
    // An index without a point is ignored, so no point is created by typing.
    if (!value.values[index]) return;
    setPointValue(value, {}, index, text);
    // Later points move up when one goes: if index 1 of three is dropped, the former index 2
    // becomes 1. Indexes taken before the call may no longer fit.
    value.values = value.values.filter(({ values }) => values.length);
  }

  protected override addPoints(): void {
    this.addPoint([]);
  }
}
