/*
 * Lays out the editable part of an answer and binds it straight to the page's pending answer,
 * without a copy of its own. Typing changes `answer.remark` at once, and leaving the box asks the
 * page to flush it. A locked page makes the whole list inert, while the button for a wrong
 * assignment stands outside the list and depends on `answer.value` alone.
 */
import { Component, Input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import type { AnswerPage } from '../answer-page';
import { ValueCells } from './value-cells.component';

/** How long the phone's keyboard takes to come. */
const KEYBOARD_DELAY = 300;

/** The values, photos and remark of an answer. Its content stands first. */
@Component({
  selector: 'answer-fields',
  imports: [FormsModule, IonButton, RemarkImagesCameraComponent, ValueCells],
  template: `
    <div class="sub-title">
      {{ heading }}
      @if (!page.answer.value) {
        <ion-button fill="clear" size="small" (click)="page.unitRemark()">反馈分配错误</ion-button>
      }
    </div>
    <div class="list" [inert]="page.isLocked">
      <ng-content />
      @if (page.takesValues && !page.remeasures) {
        <value-cells
          [problem]="page.data"
          [values]="page.answer.values"
          [current]="page.currentIndex"
          (chosen)="page.showKeyBorad($event)"
        />
      }
      <div class="field">
        <span>照片</span>
        <images-camera [group]="page.answer.groupId" [local]="page.local" [remark]="page.remark" />
      </div>
      <label class="field stacked">
        <span>备注</span>
        <textarea
          #box
          placeholder="请输入备注文字"
          [(ngModel)]="page.answer.remark"
          (focus)="focus(box)"
          (blur)="blur()"
        ></textarea>
      </label>
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    .list[inert] {
      opacity: 0.5;
    }
  `,
})
export class AnswerFields {
  @Input({ required: true }) heading!: string;
  @Input({ required: true }) page!: AnswerPage;

  focus(box: HTMLElement): void {
    // Scrolling at once would measure the window before the keyboard has shrunk it. With "nearest"
    // a box already in full view stays put.
    setTimeout(() => box.scrollIntoView({ block: 'nearest' }), KEYBOARD_DELAY);
  }

  /** iOS leaves the window where its keyboard pushed it. */
  blur(): void {
    window.scrollTo(0, 0);
    // Not awaited, as nothing here depends on the outcome: the page flushes again before it closes
    // or uploads, and stays open if that yields false.
    void this.page.flush();
  }
}
