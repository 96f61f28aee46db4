/*
 * Shows the log of an approval in the order in which the entries are given, one timeline entry for
 * each. Two tables turn the numeric client and action codes into words; a code that they lack
 * shows as empty text between its brackets.
 */
import { Component, Input } from '@angular/core';
import { ClientType, MatterAction, type MatterLogEntry } from '@app/api/v2/safety/hoisting.model';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';

const CLIENTS: Record<number, string> = { [ClientType.Web]: 'web', [ClientType.App]: 'app' };
const ACTIONS: Record<number, string> = {
  [MatterAction.Start]: '发起',
  [MatterAction.Pass]: '通过',
  [MatterAction.Return]: '退回',
  [MatterAction.End]: '结束',
  [MatterAction.Revoke]: '撤回',
};

@Component({
  selector: 'approval-log',
  imports: [TimelineEntry],
  template: `
    @for (entry of entries; track $index) {
      <timeline-entry timeFormat="YYYY-MM-DD HH:mm:ss" [time]="entry.creationTime" [actor]="entry.operateName">
        <div>{{ entry.handlerName }}[{{ clients[entry.clientType] }}]</div>
        <div class="remark">【{{ actions[entry.action] }}】{{ entry.remark }}</div>
      </timeline-entry>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .remark {
      display: -webkit-box;
      overflow: hidden;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 3;
    }
  `,
})
export class ApprovalLog {
  @Input({ required: true }) entries: MatterLogEntry[] = [];

  /**
   * A template reads only members of its class, so the tables of the module are handed to it
   * through these fields.
   */
  protected readonly clients = CLIENTS;
  protected readonly actions = ACTIONS;
}
