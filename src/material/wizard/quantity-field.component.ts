/*
 * Shows one number of a line and lends the line to the shared keypad when tapped. It has no
 * output: the text is read from the line again at each change detection, so what is written there
 * appears by itself.
 */
import { Component, ElementRef, Injector, Input, afterNextRender, inject } from '@angular/core';
import type { ApproachDetail } from '@app/api/v2/materials/material.model';
import type { NumberKeypadComponent } from '@app/widgets/keyboard/number-keypad.component';

/** A quantity of a line, typed on the page's keypad. Its tap stays here: any other closes the keypad. */
@Component({
  selector: 'quantity-field',
  template: `
    <button class="field" [disabled]="isDisabled" (click)="setModelNum($event)">
      <span>{{ label }}</span>
      <span class="input" [class.editing]="keypad.edits(line, field)" [class.placeholder]="!text">
        {{ text || (isDisabled ? '' : placeholder) }}
      </span>
    </button>
  `,
  styles: `
    :host {
      display: block;
      /* Above the keypad. */
      scroll-margin-bottom: 200px;
    }
  `,
})
export class QuantityField {
  @Input({ required: true }) keypad!: NumberKeypadComponent;
  @Input({ required: true }) line!: ApproachDetail;
  @Input({ required: true }) field!: 'number' | 'receiveNumber';
  @Input({ required: true }) label!: string;
  @Input() placeholder = '请输入';
  @Input() max?: number | string;
  @Input() isDisabled = false;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  /**
   * A 0 is shown as "0"; only null, undefined or an empty text lets the placeholder through.
   */
  protected get text(): string {
    return String(this.line[this.field] ?? '');
  }

  setModelNum(event: Event): void {
    event.stopPropagation();
    // `max` is passed even when undefined, or the limit of the field edited before would still
    // hold.
    Object.assign(this.keypad, { model: this.line, filed: this.field, max: this.max, showKey: true });
    // Scrolls after the render that brings up the keypad. A click handler has no injection
    // context, hence the explicit injector.
    afterNextRender(() => this.host.scrollIntoView({ block: 'nearest', behavior: 'smooth' }), {
      injector: this.injector,
    });
  }
}
