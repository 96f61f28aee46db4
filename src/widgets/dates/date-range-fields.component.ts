import { Component, EventEmitter, Input, Output } from '@angular/core';
import { DateField } from './date-field.component';

/** The first and the last day of a range, side by side. Neither can pass the other. Its content follows them. */
@Component({
  selector: 'date-range-fields',
  imports: [DateField],
  template: `
    <date-field
      label="开始时间"
      placeholder="请输入开始时间"
      [value]="from"
      [max]="to || max"
      (valueChange)="fromChange.emit($event)"
    />
    —
    <date-field
      label="结束时间"
      placeholder="请输入结束时间"
      [value]="to"
      [min]="from"
      [max]="max"
      (valueChange)="toChange.emit($event)"
    />
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 6px;
      padding: 8px var(--gap);
      background: var(--surface);
    }
    date-field {
      flex: 1;
    }
  `,
})
export class DateRangeFields {
  @Input() from?: string | null;
  @Input() to?: string | null;
  /** The latest day that can be chosen. */
  @Input() max?: string;
  @Output() readonly fromChange = new EventEmitter<string | undefined>();
  @Output() readonly toChange = new EventEmitter<string | undefined>();
}
