/*
 * Edits a range of pass rates without keeping a copy: each change is merged into the given range
 * and emitted as a new object. The parent must hand that object back as `range`, or the next edit
 * starts from the old bounds.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';

/** Pass rates in percent, both ends included. A bound that is empty or 0 leaves its side open. */
export interface RateRange {
  /**
   * Null is what Angular gives for a number field that has been emptied.
   */
  minPercent?: number | null;
  maxPercent?: number | null;
}

/**
 * A minimum of 80 alone gives "80-100%", a maximum of 60 alone "0-60%", and no bounds an empty
 * text.
 */
export const rangeCaption = ({ minPercent, maxPercent }: RateRange) =>
  minPercent || maxPercent ? `${minPercent || 0}-${maxPercent || 100}%` : '';

/** The two bounds of a range, as they are typed. */
@Component({
  selector: 'rate-range-fields',
  imports: [FormsModule, IonButton],
  template: `
    <div class="field">
      <input
        type="number"
        inputmode="decimal"
        aria-label="最低合格率"
        placeholder="最低 %"
        [ngModel]="range.minPercent"
        (ngModelChange)="set({ minPercent: $event })"
      />
      —
      <input
        type="number"
        inputmode="decimal"
        aria-label="最高合格率"
        placeholder="最高 %"
        [ngModel]="range.maxPercent"
        (ngModelChange)="set({ maxPercent: $event })"
      />
      <ion-button fill="clear" (click)="clear()">清除</ion-button>
    </div>
  `,
  styles: `
    :host {
      flex: 1;
    }
    .field {
      gap: 8px;
    }
    input {
      flex: 1;
      width: 0;
    }
  `,
})
export class RateRangeFields {
  @Input({ required: true }) range!: RateRange;
  @Output() readonly rangeChange = new EventEmitter<RateRange>();

  set(bounds: RateRange): void {
    this.rangeChange.emit({ ...this.range, ...bounds });
  }

  clear(): void {
    // The nulls are needed: merging an empty object would keep both bounds.
    this.set({ minPercent: null, maxPercent: null });
  }
}
