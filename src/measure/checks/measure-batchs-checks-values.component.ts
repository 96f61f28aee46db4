import { DecimalPipe } from '@angular/common';
import { Component } from '@angular/core';
import type { TargetValuePoint } from '@app/api/v2/checks/batch.model';
import { CheckRowHead } from './check-row-head.component';
import { ValuesRow } from './values-row';

/** A target with measured values. Its points come back when it is ticked again. */
@Component({
  selector: 'measure-batchs-checks-values',
  imports: [CheckRowHead, DecimalPipe],
  templateUrl: './measure-batchs-checks-values.component.html',
  styleUrl: './check-row.css',
  host: { '(click)': 'choose($event)' },
})
export class MeasureBatchsChecksValuesComponent extends ValuesRow {
  protected readonly takesValues = true;
  private kept: TargetValuePoint[] = [];

  get checked(): boolean {
    return this.isChecked;
  }

  set checked(isChecked: boolean) {
    const { value } = this;
    this.isChecked = isChecked;
    if (value.values.length) this.kept = value.values;
    value.values = isChecked ? this.kept : [];
    if (isChecked && !value.values.length) this.addPoints([]);
  }

  protected override forgetPoints(): void {
    this.kept = [];
  }
}
