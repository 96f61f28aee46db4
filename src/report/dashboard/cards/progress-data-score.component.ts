/*
 * Shows a composite score with two decimals and the class that `scoreMark` gives it, or a dash.
 */
import { DecimalPipe } from '@angular/common';
import { Component, Input } from '@angular/core';
import { scoreMark } from '../quality-scores';

/** The composite score of a card. */
@Component({
  selector: 'progress-data-score',
  imports: [DecimalPipe],
  template: `
    @if (scores) {
      <b [class]="scoreMark(scores)">{{ scores | number: '1.2-2' }}</b>
    } @else {
      <b>-</b>
    }
    综合分数
  `,
  styleUrl: '../score-marks.css',
  styles: `
    b {
      display: block;
      font-size: 24px;
      line-height: 48px;
    }
  `,
})
export class ProgressDataScoreComponent {
  /**
   * 0 is falsy, so it shows as a dash just like null.
   */
  @Input() scores?: number | null;

  protected readonly scoreMark = scoreMark;
}
