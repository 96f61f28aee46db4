/*
 * Draws one approval matter as a button of label and value pairs, so the page around it handles a
 * tap with an ordinary click. The state beside the matter's type is looked up by `approvalStatus`,
 * and a status without an entry falls back to `OTHER`.
 */
import { DatePipe } from '@angular/common';
import { Component, Input } from '@angular/core';
import { ApprovalStatus, type ApprovalItem } from '@app/api/v2/messages/approval.model';
import { darkened } from '@app/theme/contrast';

const RUNNING = { text: '进行中', color: darkened('#ff7f12') };
const OTHER = { text: '', color: darkened('#1EBE6E') };

/**
 * Started and in progress read the same to the user. The value type admits undefined, which makes
 * a lookup provide for other numbers.
 */
const TAGS: Record<number, typeof OTHER | undefined> = {
  [ApprovalStatus.Started]: RUNNING,
  [ApprovalStatus.InProgress]: RUNNING,
  [ApprovalStatus.Completed]: { ...OTHER, text: '已完成' },
};

@Component({
  selector: 'button[approvalCard]',
  imports: [DatePipe],
  template: `
    <span class="label">事项名称</span>
    <b>
      {{ item.typeName }}
      @if (item.approvalStatus) {
        <span class="state" [style.color]="tag.color">【{{ tag.text }}】</span>
      }
    </b>
    <span class="label">工程名称</span>
    <span>{{ item.engineeringName }}</span>
    <span class="label">发起人</span>
    <span>{{ item.startUserName }}</span>
    <span class="label">发起时间</span>
    <span>{{ item.startTime | date: 'yyyy-MM-dd HH:mm' }}</span>
    <span class="label">备注</span>
    <span>{{ item.operateName }}</span>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: auto 1fr;
      gap: 4px 16px;
      width: calc(100% - 20px);
      margin: 10px;
      padding: 12px var(--gap);
      font-size: 16px;
      line-height: 22px;
      text-align: start;
      overflow-wrap: anywhere;
    }
    .label {
      color: var(--text-soft);
    }
    .label,
    .state {
      white-space: nowrap;
    }
  `,
  host: { class: 'card' },
})
export class ApprovalCard {
  @Input({ required: true }) item!: ApprovalItem;

  /**
   * The template reads this inside its check of `approvalStatus`, so the `!` holds there; with
   * status 0 or none no state is drawn.
   */
  protected get tag() {
    return TAGS[this.item.approvalStatus!] ?? OTHER;
  }
}
