/*
 * Draws one task and reports taps to its parent; it changes nothing itself. Where the task lies
 * decides what it offers: one on the phone can be opened and uploaded, any other can only be
 * downloaded or deleted. While `progress` holds a text, the row is disabled and the text replaces
 * the buttons and the red dot for waiting records.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import type { ListedPackage } from '@app/core/local/packages/local-task-packages';
import { PackageProgress } from '@app/widgets/offline/package-progress.component';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';

/** A task with its buttons; its content becomes the first of them. During a transfer it only tells the progress. */
@Component({
  selector: 'task-card',
  imports: [IonButton, PackageProgress, RefusedNote],
  template: `
    <button class="row" [class.arrow]="isOnPhone" [disabled]="!isOnPhone || !!progress" (click)="opened.emit()">
      <span class="text">
        {{ task.name }}
        <small>评分月份：{{ month }}</small>
        <refused-note [text]="task.refusal" />
      </span>
      @if (isDone) {
        <span class="tag pass">已完成</span>
      }
    </button>
    <div class="actions">
      @if (progress) {
        <package-progress [text]="progress" />
      } @else {
        <ng-content />
        <ion-button size="small" fill="outline" color="danger" (click)="deleted.emit()">删除</ion-button>
        <ion-button size="small" (click)="transfer.emit()">{{ isOnPhone ? '上传' : '下载' }}</ion-button>
        @if (task.offline) {
          <i role="img" aria-label="有待上传的记录"></i>
        }
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    .actions {
      position: relative;
      display: flex;
      align-items: center;
      justify-content: flex-end;
      gap: 8px;
      min-height: 60px;
      padding: 4px 12px;
      border-top: 1px solid var(--line);
    }
    i {
      position: absolute;
      top: 4px;
      right: 8px;
      width: 14px;
      height: 14px;
      border: 2px solid var(--surface);
      border-radius: 50%;
      background: var(--red);
    }
  `,
  host: { class: 'card' },
})
export class TaskCard {
  /**
   * The entry's type is left `unknown` because the card reads only what listed packages have in
   * common, so it serves any kind of task.
   */
  @Input({ required: true }) task!: ListedPackage<unknown>;
  @Input({ required: true }) month?: string;
  /**
   * The parent has to bind it, but undefined is a valid value and means that no transfer runs. An
   * empty text counts the same.
   */
  @Input({ required: true }) progress?: string;
  @Input() isDone = false;
  @Output() readonly opened = new EventEmitter<void>();
  @Output() readonly deleted = new EventEmitter<void>();
  /**
   * One event for both directions: the parent has to look at where the task lies to tell an upload
   * from a download.
   */
  @Output() readonly transfer = new EventEmitter<void>();

  /**
   * Decides the arrow, whether the row can be opened and the label of the transfer button, so
   * these can't disagree.
   */
  get isOnPhone(): boolean {
    return this.task.sourceId === 'local';
  }
}
