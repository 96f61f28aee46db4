/*
 * Draws a labelled row of buttons, verdicts first and then handlings, and emits the one that is
 * tapped. It keeps no choice of its own: a tap shows only once the parent has passed the new value
 * back in `chosen`.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { LineState } from '@app/api/v2/materials/material.model';
import type { Verdict } from './result-lines';

/**
 * The class set beside `chosen` for a verdict. A new state offered as a verdict needs an entry
 * here; handlings do not use the table and look like a failure.
 */
const LOOKS: Record<number, string> = {
  [LineState.Passed]: 'pass',
  [LineState.Failed]: 'fail',
  [LineState.Tested]: 'review',
};

/** A row of a line: the verdicts of a check, or what can be done with a failed line. */
@Component({
  selector: 'result-chips',
  template: `
    <div class="field stacked" role="group" [attr.aria-label]="label">
      <span>{{ label }}</span>
      <div class="chips">
        @for (verdict of verdicts; track verdict.state) {
          <button
            class="chip"
            [class]="verdict.state === +chosen! ? 'chosen ' + looks[verdict.state] : ''"
            (click)="judged.emit(verdict)"
          >
            {{ verdict.text }}
          </button>
        }
        @for (handling of handlings; track handling.value) {
          <button
            class="chip"
            [class]="+handling.value === chosen ? 'chosen fail' : ''"
            [disabled]="isDisabled"
            (click)="handled.emit(+handling.value)"
          >
            {{ handling.key }}
          </button>
        }
      </div>
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    .chips {
      padding: 0;
    }
    .chip {
      flex: 1 0 auto;
    }
    .chip:disabled:not(.chosen) {
      color: var(--text-faint);
    }
    .chosen {
      background: var(--status);
      color: #fff;
    }
  `,
})
export class ResultChips {
  @Input({ required: true }) label!: string;
  @Input() verdicts: Verdict[] = [];
  /**
   * Each value is turned into a number before the strict comparison, so "8" matches a `chosen` of
   * 8.
   */
  @Input() handlings?: { key: string; value: number }[];
  /** The state of a verdict, or the value of a handling. */
  @Input() chosen?: number;
  /**
   * Blocks the handlings only; verdicts can still be tapped.
   */
  @Input() isDisabled = false;
  /**
   * Emitted also for the verdict already chosen; `choseType` relies on that second tap to take a
   * handling back.
   */
  @Output() readonly judged = new EventEmitter<Verdict>();
  @Output() readonly handled = new EventEmitter<number>();

  protected readonly looks = LOOKS;
}
