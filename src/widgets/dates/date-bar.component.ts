import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { today, type DateRange } from './date-range';
import { DateRangeFields } from './date-range-fields.component';
import type { ReportDates } from './report-dates';

/**
 * A page's quick ranges as tabs, and a last tab for dates of the user's own. Those count from 确定 on: until then the
 * page keeps the range that it has. Stands between the page's header and its content.
 */
@Component({
  selector: 'date-bar',
  imports: [DateRangeFields, IonButton, IonIcon],
  template: `
    <div class="nav-tabs">
      @for (quick of dates.ranges; track quick.code) {
        <button [class.active]="!custom && dates.dateType === quick.code" (click)="selectTime(quick.code)">
          {{ quick.label }}
        </button>
      }
      <button [class.active]="custom" [attr.aria-expanded]="custom" (click)="customed()">
        自定义
        <ion-icon name="qv-triangle-down" />
      </button>
    </div>
    @if (custom) {
      <date-range-fields [(from)]="draft.startDate" [(to)]="draft.endDate" [max]="max">
        <ion-button size="small" (click)="timeSure()">确定</ion-button>
      </date-range-fields>
    } @else if (dates.dateType === undefined) {
      <p>{{ dates.startDate ?? '不限' }} 至 {{ dates.endDate ?? '不限' }}</p>
    }
  `,
  styles: `
    :host {
      flex: none;
      background: var(--surface);
    }
    .nav-tabs button {
      gap: 2px;
      padding-inline: 4px;
      font-size: 15px;
    }
    [aria-expanded='true'] ion-icon {
      rotate: 180deg;
    }
    ion-button {
      margin: 0;
    }
    p {
      margin: 6px 0;
      color: var(--text-soft);
      font-size: 14px;
      text-align: center;
    }
  `,
})
export class DateBar {
  @Input({ required: true }) dates!: ReportDates;
  /** The page's rule for dates of the user's own. When it refuses them it says why, and they are not used. */
  @Input() accepts?: (range: DateRange) => boolean;
  /** The user's own range starts with today as its last day. */
  @Input() endsToday = false;
  /** The latest day that can be chosen. */
  @Input() max?: string;
  /** `dates` holds another range. */
  @Output() readonly changed = new EventEmitter<void>();

  custom = false;
  draft: DateRange = {};

  selectTime(code: number): void {
    this.dates.selectTime(code);
    this.custom = false;
    this.changed.emit();
  }

  /** Opens and closes the fields for days of one's own. */
  customed(): void {
    this.custom = !this.custom;
    this.draft = this.endsToday ? { endDate: today() } : {};
  }

  timeSure(): void {
    if (this.accepts?.(this.draft) === false) return;
    this.dates.set(this.draft);
    this.custom = false;
    this.changed.emit();
  }
}
