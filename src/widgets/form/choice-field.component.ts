/*
 * Shows a label with its value, or a placeholder, as one button and emits `choose` when pressed.
 * It does not change the value itself: the parent opens the picker and passes the result in.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';

/** A row of a form whose value comes from a picker. */
@Component({
  selector: 'choice-field',
  template: `
    <button class="field arrow" [class.required]="isRequired" (click)="choose.emit()">
      <span>{{ label }}</span>
      <span [class.placeholder]="!value">{{ value || placeholder }}</span>
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class ChoiceField {
  @Input({ required: true }) label!: string;
  /**
   * Has to be bound but may be empty: null, undefined and an empty text all show the placeholder.
   */
  @Input({ required: true }) value?: string | null;
  @Input() placeholder = '未选择';
  @Input() isRequired = false;
  @Output() readonly choose = new EventEmitter<void>();
}
