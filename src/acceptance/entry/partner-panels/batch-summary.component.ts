/*
 * Shows the result of the open batch in a bar, with a verdict for the main and the general items
 * where the panel has them, and the lowest and average rates. Nothing is drawn while the panel has
 * no checked result. The rates are fractions, so 0.8567 reads 85.67%.
 */
import { DecimalPipe } from '@angular/common';
import { Component, Input } from '@angular/core';
import type { CheckPanel } from '@app/measure/checks/panel/check-panel';
import { ResultBar } from '@app/measure/checks/panel/result-bar.component';

/** How the open batch stands. */
@Component({
  selector: 'batch-summary',
  imports: [DecimalPipe, ResultBar],
  template: `
    @if (panel.checkedResult; as checked) {
      <result-bar [result]="checked.result">
        @if (panel.hasYbOrZk('1')) {
          <div>主控项目：{{ checked.zk ? '合格' : '不合格' }}</div>
        }
        @if (panel.hasYbOrZk('2')) {
          <div>一般项目：{{ checked.yb ? '合格' : '不合格' }}</div>
        }
        <div>最小：{{ 100 * checked.ybp | number: '1.2-2' }}% 平均：{{ 100 * checked.ztp | number: '1.2-2' }}%</div>
      </result-bar>
    }
  `,
})
export class BatchSummary {
  @Input({ required: true }) panel!: CheckPanel;
}
