/*
 * Shows a problem's facts and its reply without a way to change them. It loads no problem itself:
 * both child components draw the object that the problem list has passed on, so the page keeps
 * showing that state while it is open. The problem list opens it where isReadOnly() holds for the
 * user's role.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { CheckTask, CheckTaskProblem } from '@app/api/v2/safety/check-task.model';
import { Navigator } from '@app/core/navigator';
import { PageHeader } from '@app/widgets/page-header.component';
import { CheckTaskFacts } from './check-task-facts.component';
import { CheckTaskReplyComponent } from './check-task-reply.component';

/** A problem with its reply, while it waits for somebody else. */
@Component({
  selector: 'check-task-rectify-detail',
  imports: [CheckTaskFacts, CheckTaskReplyComponent, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="整改详情"><ion-button (click)="log()">日志</ion-button></page-header>
    <ion-content>
      <check-task-facts [task]="task" [problem]="problem" />
      <div class="sub-title">整改回复</div>
      <check-task-reply class="list ion-padding" [reply]="problem" />
    </ion-content>
  `,
})
export default class CheckTaskRectifyDetailPage {
  task!: CheckTask;
  /**
   * Serves twice in the template, as the source of the facts and, since it carries the reply's
   * fields too, as the reply.
   */
  problem!: CheckTaskProblem;

  private readonly nav = inject(Navigator);

  log(): void {
    // The task isn't needed, because the problem carries its task id.
    this.nav.push(() => import('./check-task-problem-log.page'), { problem: this.problem });
  }
}
