/*
 * A page with one large text area, whose content goes back to the opener through the navigator
 * when the user taps 确定. The opener may preset both fields.
 */
import { Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { PageHeader } from '../page-header.component';

/** Edits one long text and answers it. */
@Component({
  selector: 'text-input',
  imports: [FormsModule, IonButton, IonContent, PageHeader],
  template: `
    <page-header [title]="title">
      <ion-button (click)="nav.close(text)">确定</ion-button>
    </page-header>
    <ion-content class="ion-padding">
      <textarea [attr.aria-label]="title" [placeholder]="'请输入' + title" [(ngModel)]="text"></textarea>
    </ion-content>
  `,
  styles: `
    textarea {
      width: 100%;
      height: 50vh;
      padding: 12px;
      border: 1px solid var(--line-strong);
      border-radius: var(--radius);
      background: var(--surface);
      font-size: 16px;
      line-height: 24px;
      resize: none;
    }
  `,
})
export default class TextInputPage {
  /**
   * Serves as header, as the name for screen readers and within the placeholder, which reads 请输入描述
   * by default.
   */
  title = '描述';
  /**
   * Follows each keystroke through ngModel. It is answered as it stands, untrimmed, and may be
   * empty.
   */
  text = '';

  protected readonly nav = inject(Navigator);
}
