import { Component, EventEmitter, Input, Output } from '@angular/core';
import type { DateDraft } from '../dates/date-draft';
import { DateRangeFields } from '../dates/date-range-fields.component';

/** The block 时间 of a filter page. Changes the draft that it is given. */
@Component({
  selector: 'filter-dates',
  imports: [DateRangeFields],
  template: `
    <div class="sub-title">时间</div>
    <date-range-fields
      [(from)]="dates.fromDate"
      [(to)]="dates.toDate"
      (fromChange)="edited.emit()"
      (toChange)="edited.emit()"
    />
    <div class="chips">
      @for (quick of dates.ranges; track quick.code) {
        <button class="chip" [class.selected]="dates.dateType === quick.code" (click)="dates.selectTime(quick.code)">
          {{ quick.label }}
        </button>
      }
    </div>
  `,
  styles: `
    .chip {
      flex: 1;
    }
  `,
})
export class FilterDates {
  @Input({ required: true }) dates!: DateDraft;
  /** A date was changed by hand. */
  @Output() readonly edited = new EventEmitter<void>();
}
