/*
 * Draws one grid bar: a label across the full width, then four score cells and one for the safe
 * days. The scores arrive already reduced to `CategoryScore` entries, so the template only formats
 * them and chooses between given scores, four dashes and one wide dash. `hasNames` decides two
 * things at once: whether names stand under the figures, and whether the host takes the heading
 * colours.
 */
import { DecimalPipe } from '@angular/common';
import { Component, Input } from '@angular/core';
import type { CategoryScore } from './quality-scores';

/**
 * The `null` score makes the template print a dash, just as a score of 0 does.
 */
const NO_SCORE: CategoryScore = { name: '', scores: null };

/** Four scores and the safe days under a label. Bars that stand one below the other form columns. */
@Component({
  selector: 'quality-index-bar',
  imports: [DecimalPipe],
  template: `
    <span class="label">{{ label }}</span>
    @if (scores || !hasSingleDash) {
      @for (cell of scores ?? noScores; track $index) {
        <span class="cell" [class.ruled]="$index === 0 || $index === 3">
          <b>{{ cell.scores ? (cell.scores | number: '1.1-2') : '-' }}</b>
          {{ hasNames ? cell.name : '' }}
        </span>
      }
    } @else {
      <span class="cell ruled whole"><b>-</b></span>
    }
    <span class="cell">
      <b>{{ days || 0 }}</b>
      {{ hasNames ? '安全天数' : '' }}
    </span>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(5, 1fr);
      row-gap: 4px;
      padding-block: 10px;
      font-size: 14px;
      line-height: 20px;
    }
    .label {
      grid-column: 1 / -1;
      padding-inline: var(--gap);
      font-size: 16px;
      font-weight: 600;
      text-align: start;
    }
    .cell {
      min-width: 0;
      color: var(--text-soft);
      text-align: center;
      text-wrap: balance;
    }
    .ruled {
      border-right: 1px solid var(--line);
    }
    .whole {
      grid-column: span 4;
    }
    b {
      display: block;
      color: var(--text);
      font-size: 16px;
      font-variant-numeric: tabular-nums;
      line-height: 28px;
    }
    :host(.heading) {
      border-bottom: 1px solid var(--line);
      background: var(--surface);
      color: var(--text);

      b {
        color: var(--primary);
      }
    }
  `,
  host: { '[class.heading]': 'hasNames' },
})
export class QualityIndexBar {
  @Input() label = '质量指数';
  /**
   * Expected in column order, four entries, as the rules are drawn after the first and the fourth.
   * Figures get one or two decimals: 85 prints as 85.0 and 85.256 as 85.26. Only a missing value
   * brings out the dashes; an empty array would draw no score cells.
   */
  @Input() scores?: CategoryScore[];
  /**
   * Missing days show as 0, not as a dash.
   */
  @Input() days?: number;
  /** False in a row below the bar that names the columns. */
  @Input() hasNames = true;
  /** Without scores one dash stands for all four. */
  @Input() hasSingleDash = false;

  /**
   * The same object stands here four times, which is why the loop tracks by `$index` and not by
   * the cell.
   */
  protected readonly noScores = [NO_SCORE, NO_SCORE, NO_SCORE, NO_SCORE];
}
