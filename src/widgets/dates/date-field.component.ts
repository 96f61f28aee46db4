import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { BottomSheet } from '../dialog/bottom-sheet.component';
import { DAY, today } from './date-range';

const MONTH = 'YYYY-MM';

/** Shows a day as "YYYY-MM-DD", or a month as "YYYY-MM", and opens a calendar to change it. */
@Component({
  selector: 'date-field',
  imports: [BottomSheet, IonDatetime],
  template: `
    @if (hasButton) {
      <button class="value" [class.placeholder]="!value" [attr.aria-label]="label" (click)="open()">
        {{ value ? cut(value) : placeholder }}
      </button>
    }
    @if (draft) {
      <bottom-sheet [title]="label" (dismiss)="draft = undefined" (confirm)="answer(draft)">
        @if (value && canClear) {
          <button barButton (click)="answer(undefined)">清除</button>
        }
        <ion-datetime
          locale="zh-CN"
          size="cover"
          [presentation]="isMonth ? 'month-year' : 'date'"
          [firstDayOfWeek]="1"
          [min]="min ? cut(min) : undefined"
          [max]="cut(max || latest)"
          [value]="draft"
          (ionChange)="draft = $any($event).detail.value ?? draft"
          (pointerdown)="stopGliding($any($event).currentTarget)"
        />
      </bottom-sheet>
    }
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }
    .value {
      width: 100%;
      min-height: 44px;
      border: 1px solid var(--line-strong);
      border-radius: var(--radius);
      background: var(--surface);
      font-size: 15px;
    }
    .placeholder {
      color: var(--text-faint);
      font-size: 14px;
    }
    /* In a form it reads like the inputs around it. */
    :host-context(.field) .value {
      padding: 0 10px;
      font-size: inherit;
      text-align: start;
    }
    ion-datetime {
      --background: var(--surface);
      /* No colour, so no veil over the months that are not chosen. */
      --wheel-fade-background-rgb: none;
      --wheel-highlight-background: var(--pressed);
      overflow-y: auto;
    }
    ion-datetime::part(calendar-day),
    ion-datetime::part(navigation-button) {
      min-width: 44px;
      min-height: 44px;
    }
    ion-datetime::part(calendar-days-of-week) {
      color: var(--text-soft);
      font-size: 14px;
    }
  `,
})
export class DateField {
  @Input() value?: string | null;
  /** Names the field to a screen reader, and heads the calendar. */
  @Input({ required: true }) label = '';
  @Input() placeholder = '请选择';
  @Input() min?: string | null;
  @Input() max?: string | null;
  @Input() isMonth = false;
  /** False where a date is needed. */
  @Input() canClear = true;
  /** False where a button of the page calls `open`: the calendar can't rise from inside a header. */
  @Input() hasButton = true;
  @Output() readonly valueChange = new EventEmitter<string | undefined>();

  /** Set while the calendar is open. */
  protected draft?: string;
  /** Left to itself the calendar ends with this year. */
  protected readonly latest = `${new Date().getFullYear() + 20}-12-31`;

  open(): void {
    const day = this.cut(this.value || today());
    if (this.max && day > this.max) this.draft = this.cut(this.max);
    else if (this.min && day < this.cut(this.min)) this.draft = this.cut(this.min);
    else this.draft = day;
  }

  protected answer(date: string | undefined): void {
    this.draft = undefined;
    this.valueChange.emit(date && this.cut(date));
  }

  /**
   * A wheel glides to the month that is tapped. On a busy phone it rests on its way, and would take the month that it has
   * reached there: so it jumps.
   */
  protected stopGliding({ shadowRoot }: Element): void {
    for (const column of shadowRoot?.querySelectorAll('ion-picker-column') ?? []) {
      const wheel = column.shadowRoot?.querySelector('[role=slider]');
      if (wheel) Object.assign(wheel, { scroll: ({ top }: ScrollToOptions) => wheel.scrollTo({ top }) });
    }
  }

  protected cut(date: string): string {
    return date.slice(0, (this.isMonth ? MONTH : DAY).length);
  }
}
