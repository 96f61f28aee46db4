import { Component, EventEmitter, Input, Output } from '@angular/core';
import type { DaysSelectComponent } from '../filter/days-select.component';
import { ChoiceField } from './choice-field.component';

/** The row of a problem form that says in how many days it must be put right. */
@Component({
  selector: 'time-limit-field',
  imports: [ChoiceField],
  template: `
    <div class="field-line"></div>
    <choice-field
      label="整改时限"
      [value]="days ? days + '天' : ''"
      [isRequired]="isRequired"
      (choose)="openDaySelect()"
    />
  `,
  styles: `
    .field-line {
      margin-left: var(--gap);
      border-top: 1px solid var(--line);
    }
  `,
})
export class TimeLimitField {
  @Input({ required: true }) days?: number | string | null;
  /** The page's popup, which stands beside its `ion-content`. */
  @Input({ required: true }) popup!: DaysSelectComponent;
  @Input() isRequired = false;
  @Output() readonly daysChange = new EventEmitter<number>();

  openDaySelect(): void {
    this.popup.open(this.days ?? '', '整改时限').subscribe(({ selected }) => this.daysChange.emit(Number(selected)));
  }
}
