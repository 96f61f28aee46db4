/*
 * Draws one task and reports what the user taps, without touching any store or transfer itself.
 * `isLocal` decides the shape: a task on the phone can be opened, deleted and refreshed or
 * completed, any other can only be downloaded. The list page works out the inputs and acts on the
 * outputs.
 */
import { DatePipe, NgTemplateOutlet } from '@angular/common';
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { RETURNED, type SpecialCheckTask } from '@app/api/v2/safety/special-check.model';
import { PackageProgress } from '@app/widgets/offline/package-progress.component';

/** A task with its controls. */
@Component({
  selector: 'special-task-card',
  imports: [DatePipe, IonButton, NgTemplateOutlet, PackageProgress],
  template: `
    <ng-template #facts>
      <span class="text">
        {{ task.taskName }}
        <small>{{ task.projectName }}</small>
        <small>{{ isLocal ? '发布日期：' : '开始时间：' }}{{ task.startTime | date: 'yyyy-MM-dd' }}</small>
        @if (task.shipState === returned) {
          <small class="status fail">(监督员已退回需重新下载提交)</small>
        }
        @if (isPartial && !progress) {
          <small class="status fail">上次更新中断，请刷新</small>
        }
      </span>
      <span class="status" [class]="task.restDay > 3 ? 'closed' : 'waiting'">剩余{{ task.restDay }}天</span>
    </ng-template>
    @if (isLocal) {
      <button class="row arrow" (click)="opened.emit()"><ng-container [ngTemplateOutlet]="facts" /></button>
    } @else {
      <div class="row"><ng-container [ngTemplateOutlet]="facts" /></div>
    }
    <div class="controls">
      @if (isLocal) {
        <ion-button fill="clear" color="danger" [disabled]="!!progress" (click)="deleted.emit()">删除</ion-button>
      }
      @if (progress) {
        <package-progress [text]="progress" />
      } @else {
        <ion-button fill="clear" (click)="transfer.emit()">
          {{ !isLocal ? '下载' : isReady ? '完成' : '刷新' }}
          @if (isReady) {
            <i class="dot"></i>
          }
        </ion-button>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      margin-top: 0;
    }
    small.fail {
      color: var(--red);
    }
    .controls {
      display: flex;
      min-height: 48px;
      border-top: 1px solid var(--line);
    }
    .controls > * {
      flex: 1;
      justify-content: center;
      margin: 0;
    }
    .dot {
      width: 8px;
      height: 8px;
      margin: 0 0 10px 4px;
      border-radius: 50%;
      background: var(--red);
    }
  `,
  host: { class: 'card' },
})
export class SpecialTaskCard {
  /**
   * The style of the days left turns at 3: with 4 days it is 'closed', with 3 or fewer 'waiting'.
   */
  @Input({ required: true }) task!: SpecialCheckTask;
  /** It is on the phone. */
  @Input() isLocal = false;
  /** Its check waits for the upload. */
  @Input() isReady = false;
  /** A refresh has broken off. */
  @Input() isPartial = false;
  /**
   * While it holds a text, the text replaces the transfer button, deleting is disabled and the
   * note about a broken-off refresh is hidden. An empty text counts as no transfer.
   */
  @Input() progress?: string;
  /**
   * Emitted only for a local task, because the row is a plain block without a click otherwise.
   */
  @Output() readonly opened = new EventEmitter<void>();
  /**
   * Its button exists only for a local task, and is disabled during a transfer.
   */
  @Output() readonly deleted = new EventEmitter<void>();
  /** 下载, 刷新 or 完成. */
  @Output() readonly transfer = new EventEmitter<void>();

  /**
   * A template reaches only members of its class, so the imported constant needs a field.
   */
  protected readonly returned = RETURNED;
}
