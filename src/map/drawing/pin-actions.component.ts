import { Component, EventEmitter, Output } from '@angular/core';

/** What a long press on a marker offers. It waits in a hidden element until the drawing opens it as a popup. */
@Component({
  selector: 'pin-actions',
  template: `
    <button (click)="move.emit()">移动</button>
    <button (click)="delete.emit()">删除</button>
  `,
  styles: `
    :host {
      display: flex;
    }
    button {
      min-width: 72px;
      min-height: 44px;
      color: var(--primary);
      font-size: 16px;
      font-weight: 600;
    }
    button + button {
      border-left: 1px solid var(--line);
      color: var(--red);
    }
  `,
})
export class PinActions {
  @Output() readonly move = new EventEmitter<void>();
  @Output() readonly delete = new EventEmitter<void>();
}
