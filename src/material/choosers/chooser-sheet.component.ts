/*
 * Frames the content of a chooser with a bar of its own: manual entry on the left, the heading,
 * and on the right the projected button and the cross. It holds no open state. Cross and cover
 * merely emit `dismiss`, and the parent has to remove the sheet.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { BottomSheet } from '@app/widgets/dialog/bottom-sheet.component';

/** A sheet on which something is chosen or typed in. A `[barButton]` stands before its cross; a tap beside it closes it. */
@Component({
  selector: 'chooser-sheet',
  imports: [BottomSheet, IonIcon],
  template: `
    <bottom-sheet [title]="heading" [hasBar]="false" (dismiss)="dismiss.emit()" (click)="tapped($event)">
      <div class="sheet-bar">
        <span>
          @if (canType) {
            <button (click)="typeIn.emit()">手动录入</button>
          }
        </span>
        <b>{{ heading }}</b>
        <span class="end">
          <ng-content select="[barButton]" />
          <button class="cross" aria-label="关闭" (click)="dismiss.emit()"><ion-icon name="qv-close" /></button>
        </span>
      </div>
      <ng-content />
    </bottom-sheet>
  `,
  styles: `
    span {
      display: flex;
      flex: 1;
    }
    .end {
      justify-content: flex-end;
    }
    .cross {
      min-width: 48px;
      padding: 6px 0 0;
      color: var(--text-soft);
      font-size: 22px;
    }
  `,
})
export class ChooserSheet {
  @Input({ required: true }) heading!: string;
  /**
   * When false the button goes but its span stays, which keeps the heading in the middle.
   */
  @Input() canType = true;
  @Output() readonly typeIn = new EventEmitter<void>();
  @Output() readonly dismiss = new EventEmitter<void>();

  /**
   * Clicks from the whole sheet bubble up to here. The target tells them apart: the cover closes
   * the sheet, while a tap on a row or the bar has another target and passes.
   */
  protected tapped({ target }: Event): void {
    if ((target as Element).matches('.cover')) this.dismiss.emit();
  }
}
