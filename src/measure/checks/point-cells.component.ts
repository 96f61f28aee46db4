/*
 * Draws a grid of buttons, one for each point of a row, and leaves text, classes and tap handling
 * to that row. A tap passes the event along with the index because `setValueIndex` stops it from
 * bubbling, then emits the index if the row takes values. Points are tracked by identity, so one
 * that is changed in place keeps its button.
 */
import { Component, Input } from '@angular/core';
import type { ValuesRow } from './values-row';

/** The points of a row. A tap on one asks for the keyboard. */
@Component({
  selector: 'point-cells',
  template: `
    @for (point of row.value.values; track point) {
      <button [class]="row.cellClasses(point, $index)" (click)="row.setValueIndex($event, $index)">
        {{ row.cellText(point, $index) }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(52px, 1fr));
      gap: 6px;
      padding: 0 var(--gap) 12px 48px;
    }
    button {
      min-height: 44px;
      border: 1px solid var(--line-strong);
      border-radius: var(--radius);
      color: var(--text-soft);
      font-size: 16px;
      overflow-wrap: anywhere;
    }
    .filled {
      color: var(--text);
      font-weight: 600;
    }
    :is(.pass, .exceeded, .burst) {
      border-color: var(--status);
      color: var(--status);
    }
    .exceeded {
      border-style: dashed;
    }
    .burst {
      background: var(--status);
      color: #fff;
    }
    .current {
      outline: 3px solid var(--highlight);
    }
  `,
  host: { class: 'values' },
})
export class PointCells {
  /**
   * An empty second point reads "P2" here, as `cellText` counts from 1.
   */
  @Input({ required: true }) row!: ValuesRow;
}
