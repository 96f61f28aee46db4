/*
 * Shows two chips for a problem's level and reports a tap through `levelChange`. It keeps no
 * choice of its own: the chip lights up only once the parent passes the new `level` back in.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';

/**
 * These numbers are compared elsewhere too: the problem filter takes 2 as urgent and a missing
 * level as 1.
 */
export const ProblemLevel = { Common: 1, Urgent: 2 } as const;

/** The row of a problem form that says how urgent it is. */
@Component({
  selector: 'level-field',
  template: `
    <div class="field">
      <span>问题级别</span>
      <div class="chips">
        @for (one of levels; track one.value) {
          <button
            class="chip"
            [class.selected]="one.value === level"
            [attr.aria-pressed]="one.value === level"
            (click)="levelChange.emit(one.value)"
          >
            {{ one.name }}
          </button>
        }
      </div>
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    .field {
      padding-block: 4px;
    }
    .chips {
      padding: 0;
    }
    .chip {
      min-width: 72px;
    }
  `,
})
export class LevelField {
  /**
   * A value other than 1 or 2 leaves both chips unselected.
   */
  @Input({ required: true }) level!: number;
  @Output() readonly levelChange = new EventEmitter<number>();

  protected readonly levels = [
    { name: '一般', value: ProblemLevel.Common },
    { name: '加急', value: ProblemLevel.Urgent },
  ];
}
