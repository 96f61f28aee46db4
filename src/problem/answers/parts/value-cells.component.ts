/*
 * Shows the newest result of a problem either as a select or as a row of buttons, one for each
 * value. The select writes into the given array itself, while a button merely reports its index
 * and leaves the typing to the parent. With no values and no pass-or-fail problem, nothing is
 * rendered.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { isPassFail } from '../problem-texts';

/** What a problem measures now: cells for the keypad, or the choice that it passes. */
@Component({
  selector: 'value-cells',
  imports: [FormsModule],
  template: `
    @if (isPassFail(problem)) {
      <label class="field">
        <span>最新结果</span>
        <select [ngModel]="values[0] || ''" (ngModelChange)="values[0] = $event">
          <option value="">请选择</option>
          <option value="1">合格</option>
        </select>
      </label>
    } @else if (values.length) {
      <div class="field">
        <span>最新测量值</span>
        <div class="cells typed">
          @for (value of values; track $index) {
            <button [class.filled]="value" [class.current]="$index === current" (click)="chosen.emit($index)">
              {{ value || '值' + ($index + 1) }}
            </button>
          }
        </div>
      </div>
    }
  `,
  styleUrl: './cells.css',
})
export class ValueCells {
  @Input({ required: true }) problem!: ProblemResult;
  /**
   * Changed in place by the select, without an event, so the parent must keep using this same
   * array.
   */
  @Input({ required: true }) values!: string[];
  @Input() current?: number;
  @Output() readonly chosen = new EventEmitter<number>();

  /**
   * Templates reach members of the class, not imports, hence this field.
   */
  protected readonly isPassFail = isPassFail;
}
