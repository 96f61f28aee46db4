import { Component, Input } from '@angular/core';
import { Subject, take, type Observable } from 'rxjs';
import { toast } from '@app/core/toast';
import { BottomSheet } from '../dialog/bottom-sheet.component';
import { ChoiceMark } from '../form/choice-mark.component';

type Days = number | string;

/** Asks for a time limit in days. A page keeps one in its template and calls `open`. */
@Component({
  selector: 'days-select',
  imports: [BottomSheet, ChoiceMark],
  template: `
    @if (display) {
      <bottom-sheet [title]="header" (dismiss)="cancel()" (confirm)="submit()">
        <div class="list">
          @for (day of days; track $index) {
            @let isChosen = inputSelect && day.id === +selected;
            <button class="row" [class.selected]="isChosen" (click)="selectDay(day.id, true)">
              <span class="text">{{ day.name }}</span>
              <choice-mark [checked]="isChosen" />
            </button>
          }
          <label class="field">
            <span>其他天数</span>
            <input
              #field
              id="daysInputs"
              inputmode="numeric"
              placeholder="请输入天数"
              [value]="inputNumber"
              (input)="type(field)"
              (blur)="blur()"
              (focus)="selectDay(selected, false)"
            />
          </label>
        </div>
      </bottom-sheet>
    }
  `,
  styles: `
    .list {
      overflow-y: auto;
    }
  `,
})
export class DaysSelectComponent {
  /** Takes only digits as they are typed, instead of refusing the number at the end. */
  @Input() keepsDigits = false;

  selected: Days = '';
  header = '';
  days: { name: string; id: number }[] = [];
  display = false;
  /** False while the typed number counts. */
  inputSelect = true;
  inputNumber: Days = '';

  private subject?: Subject<{ selected: Days }>;
  private refusal?: ReturnType<typeof setTimeout>;

  /** Without a header the last one stays. Yields nothing when no days are chosen. */
  open(selected: Days, header?: string, days?: { name: string; id: number }[]): Observable<{ selected: Days }> {
    this.subject?.complete();
    this.subject = new Subject();
    this.selected = selected;
    this.header = header ?? this.header;
    this.days = days ?? [3, 7, 15, 30].map((id) => ({ name: `${id}天`, id }));
    this.inputSelect = !selected || this.days.some(({ id }) => id === Number(selected));
    this.inputNumber = this.inputSelect ? '' : selected;
    this.display = true;
    return this.subject.pipe(take(1));
  }

  selectDay(days: Days, isPreset: boolean): void {
    this.selected = days;
    this.inputSelect = isPreset;
  }

  type(field: { value: string }): void {
    if (!this.keepsDigits) return void (this.inputNumber = field.value);
    if (/\D/.test(field.value)) this.toast();
    this.inputNumber = Number(field.value.replace(/\D/g, '')) || '';
    field.value = String(this.inputNumber);
  }

  /** One notice for a burst of wrong keys. */
  toast(): void {
    clearTimeout(this.refusal);
    this.refusal = setTimeout(() => toast('整改时限必须是整数天'), 300);
  }

  /** The phone's keyboard leaves the window pushed up. */
  blur(): void {
    setTimeout(() => window.scrollTo(0, 0), 50);
  }

  submit(): void {
    if (!this.inputSelect && this.inputNumber) {
      if (!/^0*[1-9]\d*$/.test(String(this.inputNumber))) return toast('其他天数请输入整数！');
      this.selected = Number(this.inputNumber);
    }
    if (this.selected) this.subject?.next({ selected: this.selected });
    this.cancel();
  }

  cancel(): void {
    this.subject?.complete();
    this.display = false;
  }
}
