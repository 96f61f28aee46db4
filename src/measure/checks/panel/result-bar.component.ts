/*
 * Shows a batch's overall result as 合格 or 不合格 at the right edge, with the projected lines taking
 * the remaining width. It works nothing out itself: the verdict comes in through one boolean.
 */
import { Component, Input } from '@angular/core';

/** The verdict on a batch, beside the panel's own lines about it. */
@Component({
  selector: 'result-bar',
  template: `
    <div class="lines"><ng-content /></div>
    <div class="verdict" role="status">
      总体结果
      <b [class.failed]="!result">{{ result ? '合格' : '不合格' }}</b>
    </div>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      padding: 10px 0 10px var(--gap);
      border-bottom: 1px solid var(--line);
      background: var(--surface);
      font-size: 14px;
      line-height: 22px;
    }
    .lines {
      flex: 1;
    }
    .verdict {
      padding: 0 20px;
      border-left: 1px solid var(--line);
      color: var(--text-soft);
      text-align: center;
    }
    b {
      display: block;
      color: #333;
      font-size: 16px;
    }
    .failed {
      color: #e61024;
    }
  `,
})
export class ResultBar {
  /**
   * False shows 不合格 in red, so an undecided batch can't be told from a failed one here.
   */
  @Input({ required: true }) result!: boolean;
}
