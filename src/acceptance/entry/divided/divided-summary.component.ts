/*
 * Puts the verdict on the open batch into a result bar, and shows nothing while the panel has no
 * checked result. The zk verdict and the yb verdict each need the panel's consent through
 * hasYbOrZk, with 1 and 2.
 */
import { DecimalPipe } from '@angular/common';
import { Component, Input } from '@angular/core';
import type { CheckPanel } from '@app/measure/checks/panel/check-panel';
import { ResultBar } from '@app/measure/checks/panel/result-bar.component';

/** How the open batch stands. */
@Component({
  selector: 'divided-summary',
  imports: [DecimalPipe, ResultBar],
  template: `
    @if (panel.checkedResult; as result) {
      <result-bar [result]="result.result">
        @if (panel.hasYbOrZk(1)) {
          <div>主控：{{ result.zk ? '合格' : '不合格' }}</div>
        }
        @if (panel.hasYbOrZk(2)) {
          <div>
            一般：{{ result.yb ? '合格' : '不合格' }}({{ 100 * result.ybp | number: '1.2-2' }}%) 总体({{
              100 * result.ztp | number: '1.2-2'
            }}%)
          </div>
        }
      </result-bar>
    }
  `,
})
export class DividedSummary {
  /**
   * The two rates in its result are fractions: a ybp of 0.875 reads 87.50%.
   */
  @Input({ required: true }) panel!: CheckPanel;
}
