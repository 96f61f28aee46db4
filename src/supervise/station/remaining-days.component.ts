/*
 * Words a number of days as time left, due today or overdue, and colours it by a class.
 */
import { Component, Input } from '@angular/core';

/** What is left of a time limit. */
@Component({
  selector: 'remaining-days',
  template: '{{ text }}',
  styles: `
    :host {
      flex: none;
      align-self: flex-start;
      font-size: 14px;
    }
  `,
  host: { class: 'status', '[class.waiting]': '(days ?? 0) > 0', '[class.overdue]': '(days ?? 0) < 0' },
})
export class RemainingDays {
  @Input({ required: true }) days?: number;

  protected get text(): string {
    const { days } = this;
    // Comes before the falsy check, which would leave 0 blank like a missing value. 3 gives 剩余3天,
    // -2 gives 逾期2天.
    if (days === 0) return '今天到期';
    if (!days) return '';
    return days > 0 ? `剩余${days}天` : `逾期${-days}天`;
  }
}
