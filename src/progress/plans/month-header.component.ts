/*
 * Draws the heading of a plan chart, one cell for each month of the scale. Cells take the width
 * with which MonthScale computes its bars, so both must keep using the same constant. Months count
 * from 0, hence the 1 added for display.
 */
import { Component, Input } from '@angular/core';
import { MONTH_WIDTH, type MonthScale } from './month-scale';

@Component({
  selector: 'month-header',
  template: `
    @for (one of scale.dateLength; track $index) {
      <span [style.width.px]="width">
        <small>{{ one.year }}年</small>
        <b>{{ one.month + 1 }}月</b>
      </span>
    }
  `,
  styles: `
    :host {
      display: flex;
    }
    span {
      display: grid;
      justify-items: center;
      padding-block: 4px;
      overflow: hidden;
      border-right: 1px solid var(--line);
      white-space: nowrap;
    }
    small {
      color: var(--text-soft);
      font-size: 14px;
      letter-spacing: -1px;
    }
  `,
})
export class MonthHeader {
  @Input({ required: true }) scale!: MonthScale;

  protected readonly width = MONTH_WIDTH;
}
