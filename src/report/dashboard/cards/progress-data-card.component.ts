/*
 * Puts together one score card: title row, composite score beside the category bars, date, and
 * whatever the parent places inside. Scores and date depend on `data.arr`; without it the card
 * says that there are none, while title row and projected content remain. A click on the title row
 * is passed up, which leaves navigation to the parent.
 */
import { DatePipe } from '@angular/common';
import { Component, EventEmitter, Input, Output } from '@angular/core';
import type { QualityScoreSet } from '../quality-scores';
import { ProgressDataPillarComponent } from './progress-data-pillar.component';
import { ProgressDataScoreComponent } from './progress-data-score.component';
import { ProgressDataTittleComponent, type CardSubject } from './progress-data-tittle.component';

/** The scores of one project or enterprise. Its content stands at its foot. */
@Component({
  selector: 'progress-data-card',
  imports: [DatePipe, ProgressDataPillarComponent, ProgressDataScoreComponent, ProgressDataTittleComponent],
  template: `
    <div class="card">
      <progress-data-tittle [data]="data" (entered)="entered.emit()" />
      @if (data?.arr; as arr) {
        <div class="scores">
          <progress-data-score [scores]="data?.score" />
          <progress-data-pillar [data]="arr" />
        </div>
        <p>更新于 {{ data?.date | date: 'yyyy年MM月dd日' }}</p>
      } @else {
        <p>暂无评分</p>
      }
      <ng-content />
    </div>
  `,
  styles: `
    .scores,
    p {
      color: var(--text-soft);
      font-size: 14px;
      line-height: 20px;
    }
    .scores {
      display: flex;
      flex-wrap: wrap;
      align-items: end;
      padding-right: 4px;
      text-align: center;
    }
    /* Below each other where the phone's text is too large for both. */
    progress-data-score {
      flex: 1 0 30%;
      min-width: max-content;
    }
    progress-data-pillar {
      flex: 1 0 70%;
      min-width: min-content;
    }
    p {
      margin: 10px var(--gap);
    }
  `,
})
export class ProgressDataCardComponent {
  /**
   * An empty `arr` is still truthy: the card then shows composite score and date, but no bars.
   */
  @Input() data?: CardSubject & Partial<QualityScoreSet>;
  /**
   * Carries no value, as the parent knows which subject it bound.
   */
  @Output() readonly entered = new EventEmitter<void>();
}
