/*
 * Connects a tick box to Angular forms while also working on its own through `checked` and
 * `onChange`. A click runs `toggle`, which reports to the form and then to listeners of the
 * output; a value from the form comes in through `writeValue` and is not reported back. The
 * provider uses `forwardRef` because the decorator names the class before it is defined.
 */
import { Component, EventEmitter, Input, Output, forwardRef } from '@angular/core';
import { NG_VALUE_ACCESSOR, type ControlValueAccessor } from '@angular/forms';
import { ChoiceMark } from './choice-mark.component';

export interface CheckboxChange {
  originalEvent: Event;
  checked: boolean;
  element: CheckboxControl;
}

/** A box to tick, for any form: `<checkbox-control [(ngModel)]="isUrgent">紧急</checkbox-control>`. */
@Component({
  selector: 'checkbox-control',
  imports: [ChoiceMark],
  template: `
    <button type="button" role="checkbox" [attr.aria-checked]="checked" [disabled]="disabled" (click)="toggle($event)">
      <choice-mark [checked]="checked" [several]="true" />
      <ng-content></ng-content>
    </button>
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      width: 100%;
      min-height: 44px;
      padding: 0 var(--gap);
      font-size: 16px;
    }
    choice-mark {
      margin-right: 10px;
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
  @Output() readonly onChange = new EventEmitter<CheckboxChange>();

  /**
   * Does nothing until a form registers its own function, so `toggle` can call it without a form
   * too.
   */
  private report: (checked: boolean) => void = () => undefined;
  private touched: () => void = () => undefined;

  toggle(originalEvent: Event): void {
    if (this.disabled) return;
    // Changed before anyone is told, so the form and the listeners find the new state on the
    // element. The form hears first, so its model is ahead of `onChange`.
    this.checked = !this.checked;
    this.report(this.checked);
    this.touched();
    this.onChange.emit({ originalEvent, checked: this.checked, element: this });
  }

  writeValue(value: unknown): void {
    // Forms may write null, for instance at the start or on a reset; that counts as not ticked.
    this.checked = !!value;
  }

  registerOnChange(report: (checked: boolean) => void): void {
    this.report = report;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(isDisabled: boolean): void {
    this.disabled = isDisabled;
  }
}
