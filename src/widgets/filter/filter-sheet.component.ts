/*
 * Shows the projected filters in a side panel while `open` is true. The backdrop, the back action
 * and 确定 all go through `close`, which tells the parent; 重置 just emits and leaves the panel open.
 * On 确定 the panel closes first and `confirm` follows, so a handler of `confirm` finds it already
 * closed.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { CloseOnBack } from '../dialog/close-on-back.directive';

/** A panel of filters that slides in over its page from the right. Stands in the template beside `ion-content`. */
@Component({
  selector: 'filter-sheet',
  imports: [IonButton, CloseOnBack],
  template: `
    @if (open) {
      <div class="backdrop" animate.enter="fading-in" animate.leave="fading-out" (click)="close()"></div>
      <section
        role="dialog"
        (closeOnBack)="close()"
        animate.enter="sliding-in"
        animate.leave="sliding-out"
        [attr.aria-label]="title"
      >
        <h2>{{ title }}</h2>
        <div class="filters"><ng-content></ng-content></div>
        <footer class="bottom-bar">
          <ion-button fill="outline" (click)="reset.emit()">重置</ion-button>
          <ion-button color="secondary" (click)="close(); confirm.emit()">确定</ion-button>
        </footer>
      </section>
    }
  `,
  styleUrl: './filter-sheet.component.css',
})
export class FilterSheet {
  @Input() title = '筛选';
  @Input() open = false;
  /**
   * The name has to be `open` plus `Change` for `[(open)]` to work.
   */
  @Output() readonly openChange = new EventEmitter<boolean>();
  @Output() readonly reset = new EventEmitter<void>();
  @Output() readonly confirm = new EventEmitter<void>();

  close(): void {
    // Set here too, so that the panel also closes for a parent that does not listen to
    // `openChange`.
    this.open = false;
    this.openChange.emit(false);
  }
}
