import { Component, EventEmitter, Input, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import type { FilesModule } from '@app/media/files/files-module';
import type { PendingAnswer } from '../pending-answer';

/** How long the phone's keyboard takes to come. */
const KEYBOARD_DELAY = 300;

/** The photos and the remark of an answer, below its values. */
@Component({
  selector: 'answer-fields',
  imports: [FormsModule, RemarkImagesCameraComponent],
  template: `
    <ng-content />
    <div class="field">
      <span>照片</span>
      <images-camera [group]="answer.groupId" [local]="local" [remark]="caption" />
    </div>
    <label class="field stacked">
      <span>备注</span>
      <textarea
        #box
        placeholder="请输入备注文字"
        [(ngModel)]="answer.remark"
        (focus)="focus(box)"
        (blur)="blur()"
      ></textarea>
    </label>
  `,
  styles: `
    :host {
      display: block;
    }
    :host([inert]) {
      opacity: 0.5;
    }
  `,
  host: { class: 'list' },
})
export class AnswerFields {
  @Input({ required: true }) answer!: PendingAnswer;
  @Input({ required: true }) local!: FilesModule;
  /** Of new photos. */
  @Input() caption = '';
  /** The user has left the remark. */
  @Output() readonly left = new EventEmitter<void>();

  focus(box: HTMLElement): void {
    setTimeout(() => box.scrollIntoView({ block: 'nearest' }), KEYBOARD_DELAY);
  }

  /** iOS leaves the window where its keyboard pushed it. */
  blur(): void {
    window.scrollTo(0, 0);
    this.left.emit();
  }
}
