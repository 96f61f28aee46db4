/*
 * Draws one chip for each option and emits the tapped option without changing its `isFilter`. The
 * parent decides whether a tap picks one option or toggles it, which lets the same group serve
 * both. Only the two dates are written here, straight into the chosen option's `tag`.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { DateRangeFields } from '@app/widgets/dates/date-range-fields.component';
import type { FilterOption } from './problem-filter';

/** A titled group of a filter's options. The days of a custom one show while it is chosen. */
@Component({
  selector: 'filter-options',
  imports: [DateRangeFields],
  template: `
    <div class="sub-title">{{ name }}</div>
    <div class="chips four">
      @for (option of options; track option.val) {
        <button
          class="chip"
          [class.selected]="option.isFilter"
          [attr.aria-pressed]="option.isFilter"
          (click)="tapped.emit(option)"
        >
          {{ option.des }}
        </button>
      }
    </div>
    @for (option of options; track option.val) {
      @if (option.isFilter && option.tag; as days) {
        <date-range-fields [(from)]="days.fromDate" [(to)]="days.toDate" />
      }
    }
  `,
  host: { role: 'group', '[attr.aria-label]': 'name', style: 'display: block' },
})
export class FilterOptions<Value> {
  /**
   * Serves as the visible title and as the group's accessible label.
   */
  @Input({ required: true }) name!: string;
  /**
   * Each `val` must be unique within the list, as the rows are tracked by it.
   */
  @Input({ required: true }) options!: FilterOption<Value>[];
  @Output() readonly tapped = new EventEmitter<FilterOption<Value>>();
}
