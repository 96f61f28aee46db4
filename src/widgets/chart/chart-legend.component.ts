/*
 * Lists the entries in the order given, each as a coloured dot or a star followed by its label,
 * and wraps them over several lines when they don't fit.
 */
import { Component, Input } from '@angular/core';

/**
 * Objects with further fields fit too, such as those of `sidesLegend` with their `value`.
 */
export interface LegendEntry {
  label: string;
  /** Without one it explains the star. */
  color?: string;
}

/** The strip that says what a chart's colours mean. */
@Component({
  selector: 'chart-legend',
  template: `
    @for (entry of entries; track $index) {
      <span>
        @if (entry.color) {
          <i [style.background]="entry.color"></i>
        } @else {
          <b aria-hidden="true">☆</b>
        }
        {{ entry.label }}
      </span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      flex-wrap: wrap;
      justify-content: center;
      gap: 4px 16px;
      padding: 10px var(--gap);
      background: var(--surface);
      font-size: 14px;
      line-height: 20px;
    }
    span {
      display: flex;
      align-items: center;
      gap: 4px;
    }
    i {
      width: 14px;
      height: 14px;
      border-radius: 50%;
    }
  `,
})
export class ChartLegend {
  /**
   * An empty colour string counts as none and shows the star.
   */
  @Input({ required: true }) entries: readonly LegendEntry[] = [];
}
