/*
 * Loads the log of one problem once on opening and shows it as a timeline with the first entry
 * accented. An entry whose verdict is true or false counts as a review and shows just its state,
 * person and organisation. One without a verdict also shows the reply, drawn by the reply
 * component with dates cut to the day.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { CheckTaskProblem } from '@app/api/v2/safety/check-task.model';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';
import { loader } from '@app/widgets/loading/loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { CheckTaskApi } from './check-task-api';
import { CheckTaskReplyComponent } from './check-task-reply.component';
import { stateLabels } from './check-task-rules';

/** The replies and reviews of a problem, the newest first. */
@Component({
  selector: 'check-task-problem-log',
  imports: [CheckTaskReplyComponent, IonContent, PageHeader, TimelineEntry, StationLoadState],
  template: `
    <page-header title="问题日志" />
    <ion-content class="plain">
      @for (step of recordList.value; track $index) {
        <timeline-entry
          [time]="step.creationTime"
          [actor]="step.operateUserName"
          [label]="step.operatePhoneNumber"
          [isAccented]="$first"
        >
          <b end>{{ states[step.thenState] }}</b>
          <div class="unit">{{ step.organizeName }}</div>
          @if (step.isQualified !== true && step.isQualified !== false) {
            <check-task-reply [reply]="step" [cutsDate]="true" />
          }
        </timeline-entry>
      }
      <station-load-state [server]="service.server" [of]="recordList" empty="暂无整改或确认记录" />
    </ion-content>
  `,
  styles: `
    .unit {
      color: var(--text-soft);
      font-size: 14px;
    }
  `,
})
export default class CheckTaskProblemLogPage implements OnInit {
  /**
   * Its task id and its own id make up the address of the log, so both must be filled.
   */
  problem!: CheckTaskProblem;

  /**
   * Looked up by the state to which the entry led, not by the problem's present one.
   */
  protected readonly states = stateLabels;
  protected readonly service = inject(CheckTaskApi);

  /**
   * The problem is read inside the function, since it isn't there yet when the fields are
   * initialized.
   */
  readonly recordList = loader(() => this.service.log(this.problem), []);

  ngOnInit(): void {
    // The first moment at which the problem is set. No page is pushed from here, so there is no
    // return that would need a reload.
    this.recordList.load();
  }
}
