/*
 * A tickable button that works both inside Angular forms and alone. A tap runs toggle, which flips
 * the state, hands it to the form through the registered callbacks and then emits an event for the
 * page. In the other direction the form sets the state through writeValue and setDisabledState,
 * which report nothing back.
 */
import { Component, EventEmitter, Input, Output, forwardRef } from '@angular/core';
import { NG_VALUE_ACCESSOR, type ControlValueAccessor } from '@angular/forms';
import { IonIcon } from '@ionic/angular/ion-icon';

export interface CheckboxChange {
  originalEvent: Event;
  checked: boolean;
  element: CheckboxControl;
}

/** A box to tick, for any form: `<checkbox-control [(ngModel)]="isUrgent">紧急</checkbox-control>`. */
@Component({
  selector: 'checkbox-control',
  imports: [IonIcon],
  template: `
    <button type="button" role="checkbox" [attr.aria-checked]="checked" [disabled]="disabled" (click)="toggle($event)">
      <span class="box">
        @if (checked) {
          <ion-icon name="checkmark" />
        }
      </span>
      <ng-content></ng-content>
    </button>
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      gap: 10px;
      width: 100%;
      min-height: 44px;
      padding: 0 var(--gap);
      font-size: 16px;
    }
    .box {
      display: flex;
      flex: none;
      width: 22px;
      height: 22px;
      border: 2px solid var(--line-strong);
      border-radius: 5px;
      color: #fff;
      font-size: 18px;
    }
    [aria-checked='true'] .box {
      border-color: var(--highlight);
      background: var(--highlight);
    }
    :disabled {
      opacity: 0.5;
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => CheckboxControl), multi: true }],
})
export class CheckboxControl implements ControlValueAccessor {
  @Input() checked = false;
  @Input() disabled = false;
  /**
   * Emits for taps only, after the form has the new value; a value written by the form doesn't
   * come through here.
   */
  @Output() readonly onChange = new EventEmitter<CheckboxChange>();

  /**
   * Does nothing until a form registers, so toggle also works where the box has just [checked] and
   * (onChange).
   */
  private report: (checked: boolean) => void = () => undefined;
  private touched: () => void = () => undefined;

  toggle(originalEvent: Event): void {
    // The disabled button gets no clicks by itself; this covers a call of toggle from code.
    if (this.disabled) return;
    this.checked = !this.checked;
    // Comes before touched, because a control that updates on blur commits its pending value in
    // that second call.
    this.report(this.checked);
    this.touched();
    this.onChange.emit({ originalEvent, checked: this.checked, element: this });
  }

  writeValue(value: unknown): void {
    // Forms write null at first or on a reset, which unticks the box. Any non-empty string ticks
    // it, even "false".
    this.checked = !!value;
  }

  registerOnChange(report: (checked: boolean) => void): void {
    this.report = report;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(isDisabled: boolean): void {
    // Shares its field with the input, so whichever is set last counts.
    this.disabled = isDisabled;
  }
}
