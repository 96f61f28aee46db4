import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';

/** The buttons of the actions, or the action that is recorded with its undo. */
@Component({
  selector: 'answer-bar',
  imports: [IonButton, IonIcon],
  template: `
    @if (recorded) {
      <b role="status">
        {{ recorded }}
        @if (!isTaken) {
          <small>上传后生效</small>
        }
      </b>
      @if (isTaken) {
        <span>已上传，再次上传后更新</span>
      } @else {
        <ion-button fill="clear" (click)="undo.emit()">
          <ion-icon slot="start" name="undo" />
          撤销操作
        </ion-button>
      }
    } @else {
      <ng-content />
    }
  `,
  styles: `
    :host([inert]) {
      opacity: 0.5;
    }
    b {
      flex: 1;
      align-self: center;
      font-size: 16px;
    }
    small {
      display: block;
      color: var(--text-soft);
      font-weight: 400;
      font-size: 14px;
    }
    span {
      align-self: center;
      font-size: 14px;
    }
    ion-button {
      flex: none;
    }
  `,
  host: { class: 'bottom-bar', '[attr.inert]': 'disabled || null' },
})
export class AnswerBar {
  @Input() recorded?: string;
  /** The server has the action, which can't be taken back. */
  @Input() isTaken = false;
  /** What is on its way to the server can't be changed. */
  @Input() disabled = false;
  @Output() readonly undo = new EventEmitter<void>();
}
