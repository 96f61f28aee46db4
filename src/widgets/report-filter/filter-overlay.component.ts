import { Component, EventEmitter, Input, Output } from '@angular/core';
import { CloseOnBack } from '../dialog/close-on-back.directive';

/** Lets a filter panel hang over the `ion-content` that it stands in. The panel lives on while it is hidden. */
@Component({
  selector: 'filter-overlay',
  imports: [CloseOnBack],
  template: `
    @if (open) {
      <div class="cover" (click)="dismiss.emit()" (closeOnBack)="dismiss.emit()"></div>
    }
    <div class="panel" [class.away]="!open"><ng-content /></div>
  `,
  styles: `
    :host {
      display: contents;
    }
    .panel {
      position: absolute;
      z-index: 100;
      inset: 0 0 12%;
      display: grid;
      grid-template: minmax(0, 1fr) / minmax(0, 1fr);
    }
    .away {
      display: none;
    }
  `,
  host: { slot: 'fixed' },
})
export class FilterOverlay {
  @Input() open = false;
  /** A tap beside the panel, or the phone's back button. */
  @Output() readonly dismiss = new EventEmitter<void>();
}
