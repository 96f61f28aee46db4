import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, filter, from } from 'rxjs';
import type { EvaluationTaskRecord } from '@app/api/v2/safety/safety-evaluation.model';
import type { ListedPackage } from '@app/core/local/packages/local-task-packages';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { TaskCard } from '../rated-tasks/task-card.component';
import { TaskList } from '../rated-tasks/task-list';
import { ENDS, isLedByUser } from './evaluation-leader';
import { LocalSafetyEvaluationPackages } from './local-safety-evaluation-packages';

type Task = ListedPackage<EvaluationTaskRecord>;

/** Where the standardization evaluation begins. */
@Component({
  selector: 'safety-evaluation-plan-list',
  imports: [IonButton, IonContent, LoadState, PageHeader, PullRefresh, TaskCard],
  template: `
    <page-header title="标准化评价">
      <ion-button (click)="creatPlan()">创建任务</ion-button>
    </page-header>
    <ion-content>
      <pull-refresh (pulled)="doRefresh($event)" />
      @for (task of onPhone; track task.id) {
        <task-card
          [task]="task"
          [month]="task.entry.evaluationQuarter"
          [progress]="progress(task)"
          (opened)="goTo(task)"
          (deleted)="deleted(task)"
          (transfer)="sync(task)"
        >
          <ion-button size="small" fill="outline" (click)="creatPlan(task.entry)">编辑</ion-button>
        </task-card>
      }
      @for (task of onServer; track task.id) {
        <task-card
          [task]="task"
          [month]="task.entry.evaluationQuarter"
          [progress]="progress(task)"
          (deleted)="deletePlan(task)"
          (transfer)="download(task)"
        />
      }
      <load-state [of]="tasks" empty="暂无数据" />
    </ion-content>
  `,
})
export default class SafetyEvaluationPlanListComponent extends TaskList<EvaluationTaskRecord> {
  readonly packages = new LocalSafetyEvaluationPackages(this.api, Velmor.enterpriseId);

  /** Sets up a new task, or changes the given one. */
  creatPlan(item?: EvaluationTaskRecord): void {
    this.nav.push(() => import('./setup/safety-evaluation-plan.page'), { item });
  }

  goTo({ entry }: Task): void {
    this.nav.push(() => import('./check/safety-evaluation-category.page'), { item: entry });
  }

  protected upload(task: Task): void {
    if (!isLedByUser(task.entry)) this.send(task);
    else this.dialogs.confirm(ENDS, { ok: '上传' }).subscribe(() => this.send(task));
  }

  /** Others may have rated everything. */
  protected override renew(task: Task): void {
    if (!isLedByUser(task.entry)) super.renew(task);
    else this.dialogs.yesOrNo(ENDS, '上传').subscribe((isOver) => (isOver ? this.send(task) : super.renew(task)));
  }

  /** The leader's upload ends the task, and its package leaves the phone once the server has all of it. */
  private send(task: Task): void {
    const { packages } = this;
    from(this.transfers.upload(packages, task, task))
      .pipe(
        // Who leads may have turned out before the upload.
        filter((isSent) => isSent && isLedByUser(task.entry)),
        concatMap(() => packages.getItem(task.id).hasOfflineAndStash()),
        filter((isWaiting) => !isWaiting),
        concatMap(() => packages.clearItem(task.id)),
      )
      .subscribe({ next: () => this.doRefresh(), error: Velmor.error() });
  }

  protected deleteRefusal(task: EvaluationTaskRecord): string | undefined {
    return isLedByUser(task) ? undefined : '只有组长可以删除！';
  }

  protected deleteOnServer({ id }: EvaluationTaskRecord) {
    return this.api.safe.deleteSafetyEvaluation(Velmor.enterpriseId, id!);
  }
}
