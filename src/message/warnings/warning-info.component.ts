/*
 * Draws one loaded warning as a card and requests nothing itself. The description comes from the
 * task, or from the message if the task has none, and passes through the markup pipe before it is
 * set as HTML. Recorded text appears only if there is some, labelled by whether the status is
 * `Disputed`.
 */
import { Component, Input } from '@angular/core';
import { TaskStatus } from '@app/api/v2/messages/push.model';
import { SimpleMarkupPipe } from '../simple-markup.pipe';
import { levelHash, type Warning } from './warning';

/** What a warning is about, and what has been said of it. */
@Component({
  selector: 'warning-info',
  imports: [SimpleMarkupPipe],
  template: `
    <div class="card info-box">
      <div class="field">
        <span>工程名称</span>
        <span>{{ of.task.engineeringName }}</span>
      </div>
      <div class="field">
        <span>预警级别</span>
        <span class="status" [class]="colors[of.task.level ?? '']">{{ levelHash[of.task.level ?? ''] }}</span>
      </div>
      <div class="field">
        <span>事件类型</span>
        <span>{{ of.task.eventType }}</span>
      </div>
      <div class="field">
        <span>事件描述</span>
        <span [innerHTML]="of.task.content || of.message.content | simpleMarkup"></span>
      </div>
      @if (of.task.processContent; as text) {
        <div class="field">
          <span>{{ +(of.task.status ?? 0) === disputed ? '错误反馈' : '处置情况' }}</span>
          <span class="lines" [textContent]="text"></span>
        </div>
      }
    </div>
  `,
  styles: `
    .lines {
      white-space: pre-line;
    }
  `,
})
export class WarningInfo {
  @Input({ required: true }) of!: Warning;

  readonly levelHash = levelHash;
  /**
   * Keyed by level like `levelHash`. A missing or unknown level finds no entry in either, so the
   * field stays blank and uncoloured.
   */
  readonly colors: Record<string, string> = { 1: 'danger', 2: 'waiting', 3: 'review' };
  readonly disputed = TaskStatus.Disputed;
}
