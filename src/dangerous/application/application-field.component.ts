/*
 * Shows one form item as a row whose shape follows from the item's kind and from what the standing
 * allows: a typing field, a date picker, a button for a choice, or plain text. New values go
 * straight into the `FormItem` that the parent passed in; only the wish to choose leaves through
 * an output, and the parent has to act on it. A kind without a branch, such as `Several`, renders
 * nothing, in keeping with `isMissing`, which never asks for it.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { DateField } from '@app/widgets/dates/date-field.component';
import { ItemKind, keptNumber, keyvalue, type FormItem } from './form-items';
import type { Standing } from './standing';

/** The row of a form item. It writes into the item. */
@Component({
  selector: 'application-field',
  imports: [DateField],
  template: `
    @let name = item.target.name;
    @let isRequired = item.check && standing.isBeingFilled;
    @if (isTyped) {
      <label class="field" [class.required]="isRequired">
        <span>{{ name }}</span>
        <input
          #field
          [attr.inputmode]="item.kind === kind.Number ? 'decimal' : null"
          [placeholder]="standing.locksTexts ? '' : '请输入'"
          [readonly]="standing.locksTexts"
          [value]="item.value"
          (input)="take(field)"
        />
      </label>
    } @else if (item.kind === kind.Date && standing.picksDates) {
      <div class="field" [class.required]="isRequired">
        <span>{{ name }}</span>
        <date-field [label]="name" [value]="item.value" (valueChange)="item.value = $event ?? ''" />
      </div>
    } @else if (item.kind === kind.One && standing.isBeingFilled) {
      <button class="field arrow" [class.required]="isRequired" (click)="choose.emit()">
        <span>{{ name }}</span>
        <span [class.placeholder]="!text">{{ text || '请选择' }}</span>
      </button>
    } @else if (item.kind === kind.Date || item.kind === kind.One) {
      <div class="field" [class.required]="isRequired">
        <span>{{ name }}</span>
        <span>{{ text }}</span>
      </div>
    }
  `,
})
export class ApplicationField {
  @Input({ required: true }) item!: FormItem;
  @Input({ required: true }) standing!: Standing;
  @Output() readonly choose = new EventEmitter<void>();

  protected readonly kind = ItemKind;

  protected get isTyped(): boolean {
    const { kind } = this.item;
    return kind === ItemKind.Number || kind === ItemKind.Text || kind === ItemKind.OtherText;
  }

  /**
   * A choice stores its keys, so their names are looked up; an empty result makes the button show
   * its placeholder.
   */
  protected get text(): string {
    return this.item.kind === ItemKind.One ? keyvalue(this.item) : this.item.value;
  }

  /**
   * The trimmed number is written into the element itself: when `12.34` grows to `12.345`, the
   * item's value stays the same, so the binding alone would not take the extra digit off the
   * screen.
   */
  protected take(field: HTMLInputElement): void {
    if (this.item.kind === ItemKind.Number) field.value = keptNumber(field.value);
    this.item.value = field.value;
  }
}
