/*
 * Shows the given values in a grid of six columns. A missing entry, a null value and an empty
 * string each leave a dash, so the other values keep their places, while '0' is shown as it is.
 */
import { Component } from '@angular/core';

/** For `Dialogs.popover`: the values that were measured of one item. */
@Component({
  selector: 'measured-values-popover',
  template: `
    <p>实测实量实查</p>
    <div>
      @for (entry of data; track $index) {
        <span>{{ entry?.value === '' ? '-' : (entry?.value ?? '-') }}</span>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      padding: 8px;
      font-size: 14px;
      text-align: center;
    }
    p {
      margin: 0 0 8px;
      color: var(--text-soft);
    }
    div {
      display: grid;
      grid-template-columns: repeat(6, minmax(0, 1fr));
    }
    span {
      padding: 8px 0;
      border: 1px solid #e0e0e0;
      overflow-wrap: anywhere;
    }
  `,
})
export class MeasuredValuesPopover {
  /**
   * The default is an empty list, which leaves only the heading.
   */
  data: ({ value?: string | null } | undefined)[] = [];
  close!: () => void;
}
