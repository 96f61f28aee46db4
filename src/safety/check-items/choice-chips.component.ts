/*
 * Draws one button for each choice and marks the one whose value equals `value`. A tap only emits;
 * the mark moves once the parent passes the new value back in.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';

export interface ChipChoice {
  name: string;
  value: string;
}

/** The few conclusions of an item, side by side. Tells only a change. */
@Component({
  selector: 'choice-chips',
  template: `
    @for (choice of choices; track $index) {
      <button
        class="chip"
        [class.selected]="choice.value === value"
        [attr.aria-pressed]="choice.value === value"
        (click)="choose(choice)"
      >
        {{ choice.name }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: 8px;
    }
    .chip {
      flex: 1;
      padding-inline: 4px;
    }
  `,
})
export class ChoiceChips {
  @Input({ required: true }) choices!: ChipChoice[];
  /**
   * Compared strictly with the strings of the choices, so a number 1 would not mark the choice
   * '1'.
   */
  @Input({ required: true }) value: unknown;
  @Output() readonly valueChange = new EventEmitter<string>();

  protected choose({ value }: ChipChoice): void {
    // Tapping the marked chip emits nothing, so a choice can be changed here but not taken back.
    if (value !== this.value) this.valueChange.emit(value);
  }
}
