/*
 * Draws a label with its signature images, or a prompt while there are none, as one button whose
 * click goes to the parent through `sign`.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';

/** A row of a report that shows who has signed in one role. */
@Component({
  selector: 'signature-slot',
  template: `
    <button class="field arrow" (click)="sign.emit()">
      <span>{{ label }}</span>
      <span>
        @for (signature of signatures; track $index) {
          <img alt="签名" [src]="signature" />
        } @empty {
          <span class="placeholder">点击签名</span>
        }
      </span>
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    img {
      width: 88px;
      height: 56px;
      object-fit: contain;
    }
  `,
})
export class SignatureSlot {
  @Input({ required: true }) label!: string;
  /**
   * Shown and not changed here. The images are tracked by position, so the same image may occur
   * twice.
   */
  @Input({ required: true }) signatures!: string[];
  @Output() readonly sign = new EventEmitter<void>();
}
