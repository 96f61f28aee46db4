/*
 * Draws one row of a form and picks its control from the field itself: plain text, a button that
 * asks for the keypad, a button that asks for the options, or a computed number. The row changes
 * nothing on its own. Taps leave through two outputs, and the new value comes back through the
 * same inputs. A form from the server disables both kinds of button, while a fixed field loses
 * only its keypad button.
 */
import { DecimalPipe } from '@angular/common';
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { LibraryExtendField } from '@app/api/v2/checks/batch.model';

/** One field of a library's form: typed on the page's keypad, chosen from its options, computed, or only shown. */
@Component({
  selector: 'form-field',
  imports: [DecimalPipe, IonIcon],
  template: `
    @let hasOptions = !!field.values?.length;
    <span class="name">{{ field.name }}</span>
    @if (field.type === 'field' && !hasOptions && !field.formula) {
      <span>{{ field.value }}</span>
    }
    @if ((field.type === 'text' && !hasOptions) || (field.type === 'number' && !field.formula)) {
      <button
        class="pile-input"
        [class.active]="active"
        [attr.aria-label]="field.name"
        [disabled]="isOnline || isFixed"
        (click)="edit.emit($event)"
      >
        {{ field.value }}
      </button>
    }
    @if (hasOptions) {
      <button class="options" [disabled]="isOnline" (click)="choose.emit()">
        {{ field.value || '请选择' }}
        <ion-icon name="qv-arrow-right" />
      </button>
    }
    @if (field.formula) {
      <b>{{ computed | number: '1.0-2' }}</b>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 12px;
      min-height: var(--row);
      padding: 4px var(--gap);
      border-bottom: 1px solid var(--line);
      background: var(--surface);
      font-size: 16px;
    }
    .name {
      flex: 1;
      color: var(--text-soft);
    }
    button {
      min-width: 128px;
      max-width: 60%;
      min-height: 44px;
      overflow-wrap: anywhere;
      text-align: end;
    }
    .pile-input {
      padding: 0 12px;
      border: 1px solid var(--line-strong);
      border-radius: var(--radius);
      font-size: 18px;
    }
    .active {
      border-color: var(--highlight);
      box-shadow: 0 0 0 2px var(--highlight);
    }
    .pile-input:disabled {
      border-color: transparent;
      background: var(--page);
    }
    .options {
      display: flex;
      align-items: center;
      justify-content: flex-end;
      gap: 4px;
      color: var(--primary);
    }
    button:disabled {
      color: var(--text-soft);
    }
    b {
      padding-right: 13px;
      font-size: 18px;
    }
  `,
})
export class FormField {
  /**
   * Read afresh at each rendering and not written here. With a formula, a number field shows
   * `computed` in place of its own value, rounded to two decimals at most: 6.256 reads 6.26.
   */
  @Input({ required: true }) field!: LibraryExtendField;
  /** The keypad writes here. */
  @Input() active = false;
  /** The form came from the server. */
  @Input() isOnline = false;
  /** The box can't be typed in. */
  @Input() isFixed = false;
  /** The result of the field's formula. */
  @Input() computed = 0;
  /**
   * Carries the click, so that a handler such as `showborad` can stop it before the document
   * listener gets it. That listener, `touched`, also looks for the class `pile-input`, so renaming
   * the class would let a tap on this button close the keypad.
   */
  @Output() readonly edit = new EventEmitter<Event>();
  /**
   * Carries no value, as the dialog and the writing are left to the handler.
   */
  @Output() readonly choose = new EventEmitter<void>();
}
