import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { CheckTaskProblem } from '@app/api/v2/safety/check-task.model';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { CheckTaskApi } from './check-task-api';
import { CheckTaskReplyComponent } from './check-task-reply.component';
import { stateLabels } from './check-task-rules';

/** The replies and reviews of a problem, the newest first. */
@Component({
  selector: 'check-task-problem-log',
  imports: [CheckTaskReplyComponent, IonContent, LoadState, PageHeader, TimelineEntry],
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
      <load-state [of]="recordList" empty="暂无整改或确认记录" />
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
  problem!: CheckTaskProblem;

  protected readonly states = stateLabels;
  private readonly service = inject(CheckTaskApi);

  readonly recordList = loader(() => this.service.log(this.problem), []);

  ngOnInit(): void {
    this.recordList.load();
  }
}
