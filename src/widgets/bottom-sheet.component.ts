import { Component, EventEmitter, Input, Output } from '@angular/core';
import { CloseOnBack } from './close-on-back.directive';

/**
 * A panel that rises over the lower part of its page, with 取消 and 确定. Stands inside an `@if`, best beside
 * `ion-content`, where it covers the header too. Its content fills it; a `[barButton]` joins the bar.
 */
@Component({
  selector: 'bottom-sheet',
  imports: [CloseOnBack],
  template: `
    <div class="cover" (closeOnBack)="dismiss.emit()">
      <div class="sheet" role="dialog" [attr.aria-label]="title">
        @if (hasBar) {
          <div class="sheet-bar">
            <button (click)="dismiss.emit()">{{ cancelText }}</button>
            <b>{{ title }}</b>
            <ng-content select="[barButton]"></ng-content>
            <button (click)="confirm.emit()">{{ confirmText }}</button>
          </div>
        }
        <ng-content></ng-content>
      </div>
    </div>
  `,
  styles: `
    .cover {
      position: fixed;
    }
  `,
  host: { '[attr.title]': 'null' },
})
export class BottomSheet {
  @Input() title = '';
  @Input() cancelText = '取消';
  @Input() confirmText = '确定';
  /** False when the page has its own buttons for it. */
  @Input() hasBar = true;
  @Output() readonly dismiss = new EventEmitter<void>();
  @Output() readonly confirm = new EventEmitter<void>();
}
