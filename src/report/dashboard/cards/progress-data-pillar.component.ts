/*
 * Draws category scores as a bar chart with CSS alone. The wrapper of a category is `display:
 * contents`, so its figure and its name become items of the host's two-row grid: the bars stand on
 * one line, and the names start below it however many lines they take.
 */
import { DecimalPipe } from '@angular/common';
import { Component, Input } from '@angular/core';
import { scoreMark, type CategoryScore } from '../quality-scores';

/** A bar for each category, a pixel high for each point of its score. */
@Component({
  selector: 'progress-data-pillar',
  imports: [DecimalPipe],
  template: `
    @for (pillar of data; track $index) {
      <div>
        @if (pillar.scores; as score) {
          <b [class]="scoreMark(score)">
            {{ score | number: '1.2-2' }}
            <i [style.height.px]="score"></i>
          </b>
        } @else {
          <b>-</b>
        }
        <span>{{ pillar.name }}</span>
      </div>
    }
  `,
  styleUrl: '../score-marks.css',
  styles: `
    :host {
      display: grid;
      grid-template-rows: 1fr auto;
      grid-auto-columns: 1fr;
      grid-auto-flow: column;
      align-items: end;
    }
    div {
      display: contents;
    }
    b,
    i,
    span {
      display: block;
    }
    b {
      padding-inline: 2px;
    }
    i {
      width: 22px;
      margin-inline: auto;
      border-radius: 3px 3px 0 0;
      background: currentColor;
    }
    span {
      padding-top: 4px;
      border-top: 1px solid var(--line-strong);
      align-self: stretch;
      letter-spacing: -0.5px;
      text-wrap: balance;
    }
  `,
})
export class ProgressDataPillarComponent {
  /**
   * A score of 0 counts as none and gets a dash instead of a bar.
   */
  @Input() data: CategoryScore[] = [];

  /**
   * A template reaches only members of its class, hence the field.
   */
  protected readonly scoreMark = scoreMark;
}
