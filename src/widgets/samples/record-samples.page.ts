/*
 * Shows the tab bar with three sets of tabs, a status bar that reports its choice through
 * `change`, and a history made of fixed entries. The first tab bar drives the history: its choice
 * goes to `show`, which filters the entries again. The other bars just store their value in a
 * field. Nothing is loaded, so the page works without the server.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TimelineEntry } from '../display/timeline-entry.component';
import { PageHeader } from '../page-header.component';
import { AcceptStatusNavComponent } from '../tabs/accept-status-nav.component';
import { StateTabs, type StateTab } from '../tabs/state-tabs.component';
import { withinState } from '../tabs/within-state';

/**
 * Keep these from oldest to newest: the template accents the last row and tags it '最新'. An entry
 * without a remark gets no remark line, and state 8 is what the template passes on as `isClosing`.
 */
const steps = [
  { time: '2026-03-02T09:10', actor: '李明-恒信监理', label: '提出问题', state: 1, remark: '墙面空鼓，约0.3平方米' },
  { time: '2026-03-03T15:05', actor: '王强-宏远建设', label: '提交整改', state: 2, remark: '已凿除并重新抹灰' },
  { time: '2026-03-04T08:30', actor: '李明-恒信监理', label: '关闭问题', state: 8 },
  { time: '2026-03-09T16:40', actor: '赵敏-城投置业发展集团有限公司第一分公司', label: '退回整改', state: 1 },
];
/**
 * Gives both the counts on the tabs and the rows below them, so the two cannot disagree.
 */
const stepsOf = (state: number) => withinState(steps, state, (step) => step.state);

/** State tabs in their three forms, and a history. */
@Component({
  selector: 'record-samples',
  imports: [AcceptStatusNavComponent, IonContent, PageHeader, StateTabs, TimelineEntry],
  template: `
    <page-header title="状态与日志"></page-header>
    <state-tabs [tabs]="states" [value]="state" (selected)="show($event.value)"></state-tabs>
    <ion-content>
      <div>
        @for (step of shown; track step) {
          <timeline-entry
            class="divided"
            [time]="step.time"
            [actor]="step.actor"
            [label]="step.label"
            [isAccented]="$last"
            [isClosing]="step.state === 8"
          >
            @if ($last) {
              <span end class="tag waiting">最新</span>
            }
            @if (step.remark) {
              <div>备注：{{ step.remark }}</div>
            }
          </timeline-entry>
        }
      </div>
      <div class="sub-title">两行</div>
      <state-tabs [tabs]="notices" [value]="notice" (selected)="notice = $event.value"></state-tabs>
      <div class="sub-title">未读</div>
      <state-tabs [tabs]="messages" [value]="message" (selected)="message = $event.value"></state-tabs>
      <div class="sub-title">验收状态：{{ acceptance }}</div>
      <accept-status-nav (change)="acceptance = $event" />
    </ion-content>
  `,
})
export default class RecordSamplesPage {
  /**
   * The counts are worked out once, when the page is created, which is enough because `steps` does
   * not change.
   */
  readonly states: StateTab[] = [
    { name: '全部', value: 0 },
    { name: '待整改', value: 1, dot: '#ff9903' },
    { name: '待验证', value: 2, dot: '#2c91fc' },
    { name: '退回', value: 4, dot: '#ff5554' },
    { name: '已关闭', value: 8, dot: '#8bc34a' },
  ].map((tab) => ({ ...tab, count: stepsOf(tab.value).length }));
  /**
   * The position serves as the value, from 0 to 6. '待验证' has 5, so five tabs come before the row
   * that it starts, and two stand in it.
   */
  readonly notices: StateTab[] = ['待签收', '待整改', '已逾期', '已退回', '已整改补资料', '待验证', '待验证资料'].map(
    (name, value) => ({ name, value, startsRow: name === '待验证' }),
  );
  /**
   * Here the values do not follow the positions: the second tab has 4 and the third 2. The unread
   * numbers cover a small one, one of three digits and zero.
   */
  readonly messages: StateTab[] = [
    { name: '预警', value: 1, unread: 3 },
    { name: '消息', value: 4, unread: 120 },
    { name: '通知', value: 2, unread: 0 },
  ];

  /**
   * These start values must each equal the value of a tab in their bar. `notice = 1` is '待整改', the
   * second tab, since the notices count from 0.
   */
  state = 0;
  notice = 1;
  message = 1;
  acceptance = '全部';
  /**
   * Starts with the full list because `show` runs only on a choice; it has to suit the start value
   * of `state`.
   */
  shown = steps;

  /**
   * Sets the tab and its rows together, as the bar takes its `value` from the page.
   */
  show(state: number): void {
    this.state = state;
    this.shown = stepsOf(state);
  }
}
