/*
 * Draws a row for each value, coloured by pass or fail and tagged once its problem is closed. A
 * tap opens the log for the pair of point and value.
 */
import { Component, Input, inject } from '@angular/core';
import { Navigator } from '@app/core/navigator';
import type { PointTarget } from './point-checks';

/** The values of a point, each of which opens its rectification log. */
@Component({
  selector: 'point-targets',
  template: `
    @for (row of targets; track $index) {
      <button class="row arrow" (click)="log(row)">
        <span class="text">
          {{ row.name }}
          <small>操作日志</small>
        </span>
        @if (row.isClosed) {
          <span class="tag">已关闭</span>
        }
        <span class="status" [class]="row.isPassed ? 'pass' : 'fail'">{{ row.value }}</span>
      </button>
    }
  `,
})
export class PointTargets {
  @Input({ required: true }) targets: PointTarget[] = [];
  /**
   * Required means that a template must bind it; the bound value may still be undefined.
   */
  @Input({ required: true }) geomeryPointId?: string;

  private readonly nav = inject(Navigator);

  /**
   * A target's `id` is that of the recorded value, so it goes on as `resultId`.
   */
  log({ id: resultId, formula }: PointTarget): void {
    const item = { geomeryPointId: this.geomeryPointId, resultId, formula };
    this.nav.push(() => import('@app/problem/records/operate-records.component'), { item });
  }
}
