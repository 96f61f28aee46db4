/*
 * Shows either the projected action buttons or, once the page has a `recordedText`, those words in
 * their place. A recorded action can be undone through the page's `rectifyStatus` until the answer
 * is taken; from then on a note replaces the undo button. The bar keeps no state of its own and
 * reads everything from the page, so a change to the answer there is what switches it.
 */
import { Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { RectifyAction } from '@app/api/v2/checks/problem.model';
import type { AnswerPage } from '../answer-page';

/** The buttons of the actions, or the action that is recorded with its undo. */
@Component({
  selector: 'answer-bar',
  imports: [IonButton, IonIcon],
  template: `
    @if (page.recordedText; as recorded) {
      <b role="status">
        {{ recorded }}
        @if (!page.answer.isTaken) {
          <small>上传后生效</small>
        }
      </b>
      @if (page.answer.isTaken) {
        <span>已上传，再次上传后更新</span>
      } @else {
        <ion-button fill="clear" (click)="page.rectifyStatus(UNDO)">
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
  // What is on its way to the server can't be changed.
  host: { class: 'bottom-bar', '[attr.inert]': 'page.isOnItsWay ? "" : null' },
})
export class AnswerBar {
  @Input({ required: true }) page!: AnswerPage;

  /**
   * Templates reach only members of their class, so the imported enum value needs a field.
   */
  protected readonly UNDO = RectifyAction.Undo;
}
