/*
 * Draws one month as a grid of days and marks those found in two lists of dates. The parent
 * supplies the lists; the component holds only the month and its days, which show replaces
 * together before it emits the new period, so that the parent can fetch matching dates.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import dayjs, { type Dayjs } from 'dayjs';
import type { Period } from '@app/api/video-platform';

/**
 * The form of every day here. Dots are found by comparing text, so the dates passed in must have
 * exactly this form, without a time.
 */
const DAY = 'YYYY-MM-DD';

/** The first and the last day of a month. */
export const monthPeriod = (month: Dayjs = dayjs()): Period => ({
  startDate: month.startOf('month').format(DAY),
  endDate: month.endOf('month').format(DAY),
});

/** A month, some days of which carry a red or a blue dot. */
@Component({
  selector: 'event-calendar',
  imports: [IonIcon],
  template: `
    <header>
      <button aria-label="上个月" (click)="show(month.subtract(1, 'month'))">
        <ion-icon name="qv-arrow-left"></ion-icon>
      </button>
      <b>{{ month.format('YYYY年M月') }}</b>
      <button class="now" (click)="show(today)">本月</button>
      <button aria-label="下个月" (click)="show(month.add(1, 'month'))">
        <ion-icon name="qv-arrow-right"></ion-icon>
      </button>
    </header>
    <div class="days">
      @for (name of '日一二三四五六'; track name) {
        <small>{{ name }}</small>
      }
      @for (day of days; track day.date) {
        <button
          [class.today]="day.date === today.format('YYYY-MM-DD')"
          [style.grid-column]="$first ? month.day() + 1 : null"
          (click)="selectDate.emit(day.date)"
        >
          <b>{{ day.number }}</b>
          <span class="dots">
            @if (dates.includes(day.date)) {
              <i class="red"></i>
            }
            @if (onlineDates.includes(day.date)) {
              <i></i>
            }
          </span>
        </button>
      }
    </div>
  `,
  styleUrl: './event-calendar.component.css',
})
export class EventCalendarComponent {
  /** Days with a red dot: "2026-05-20". */
  @Input() dates: string[] = [];
  /** Days with a blue dot. */
  @Input() onlineDates: string[] = [];
  /** The month that is shown now. */
  @Output() readonly date = new EventEmitter<Period>();
  /**
   * The day that was tapped, in the same form as the inputs.
   */
  @Output() readonly selectDate = new EventEmitter<string>();

  readonly today = dayjs();
  /**
   * The month in view when the component is created is not emitted; a parent has to start with the
   * current month by itself.
   */
  month = this.today.startOf('month');
  days = daysOf(this.month);

  show(month: Dayjs): void {
    // Must be the first of the month, because its weekday places the first button: 2026-05-01 is a
    // Friday, day() gives 5, and the grid starts in column 6 under a week that begins on Sunday.
    this.month = month.startOf('month');
    this.days = daysOf(this.month);
    this.date.emit(monthPeriod(this.month));
  }
}

function daysOf(month: Dayjs) {
  return Array.from({ length: month.daysInMonth() }, (_, index) => ({
    number: index + 1,
    date: month.date(index + 1).format(DAY),
  }));
}
