/*
 * Shows the scoring tasks in two groups, those on the phone and those only on the server, and
 * starts what can be done with them. Loading, transfers and deletion run in the TaskList base
 * class, which gets its answers from the overrides and the packages here. Opening a task pushes
 * the sheet list with the task's entry. Completing one is a chain of its own: look for unsent
 * scores, ask the user, change the server, then the local package, and refresh.
 */
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap } from 'rxjs';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { PlanStatus, type SpecialTaskGroup } from '@app/api/v2/safety/special-check.model';
import type { ListedPackage } from '@app/core/local/packages/local-task-packages';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { TaskCard } from '../rated-tasks/task-card.component';
import { TaskList } from '../rated-tasks/task-list';
import { LocalSecMonthPackages } from './local-sec-month-packages';

type Task = ListedPackage<SpecialTaskGroup>;

/** Where monthly scoring begins. */
@Component({
  selector: 'smi-task-list',
  imports: [IonButton, IonContent, LoadState, PageHeader, PullRefresh, TaskCard],
  template: `
    <page-header title="检查评分"><ion-button (click)="creatTask()">创建任务</ion-button></page-header>
    <ion-content>
      <pull-refresh (pulled)="doRefresh($event)" />
      @if (onPhone.length) {
        <div class="sub-title">已下载</div>
      }
      @for (task of onPhone; track task.id) {
        <task-card
          [task]="task"
          [month]="task.entry.missionTime"
          [progress]="progress(task)"
          [isDone]="isDone(task.entry)"
          (opened)="goTo(task)"
          (deleted)="deleted(task)"
          (transfer)="sync(task)"
        >
          <ion-button size="small" fill="outline" (click)="done(task)">完成</ion-button>
        </task-card>
      }
      @if (onServer.length) {
        <div class="sub-title">未下载</div>
      }
      @for (task of onServer; track task.id) {
        <task-card
          [task]="task"
          [month]="task.entry.missionTime"
          [progress]="progress(task)"
          (deleted)="deletePlan(task)"
          (transfer)="download(task)"
        />
      }
      <load-state [of]="tasks" empty="暂无评分任务" />
    </ion-content>
  `,
})
export default class SmiTaskListComponent extends TaskList<SpecialTaskGroup> {
  /**
   * Uses api from the base class, which is set before this field is initialised.
   */
  readonly packages = new LocalSecMonthPackages(this.api, Velmor.enterpriseId);

  isDone({ status }: SpecialTaskGroup): boolean {
    return status === PlanStatus.Done;
  }

  creatTask(): void {
    this.nav.push(() => import('./smi-create-task.component'));
  }

  goTo({ entry }: Task): void {
    // The next page gets the entry alone, without the package data around it.
    this.nav.push(() => import('./sheets/check-library-list.component'), { navData: entry });
  }

  done({ id, entry }: Task): void {
    const [site, task, status] = [Velmor.enterpriseId, entry.id, PlanStatus.Done];
    // Nothing is sent when complete is defined; it is called by sending.run after the user has
    // answered.
    const complete = () =>
      this.api.safe.patchSpecialTaskGroups(site, task, { id: task, status }).pipe(
        // Asking for the scores makes the server sum them up.
        concatMap(() => this.api.reports.querySafeCheckSumCategoryDetail(site, task, BatchType.SafetyScoring, status)),
        concatMap(() => this.packages.update({ ...entry, status })),
      );
    // Unsent scores do not block completion, they only change the question.
    const ask = (isWaiting: boolean) =>
      this.dialogs.confirm(isWaiting ? '本机还有未上传的评分，是否仍要完成计划' : '是否完成计划');
    this.packages
      .getItem(id)
      .hasOfflineAndStash()
      .pipe(
        concatMap(ask),
        concatMap(() => this.sending.run(complete, { done: '计划完成' })),
      )
      .subscribe({ next: () => this.doRefresh(), error: notLoaded() });
  }

  protected upload(task: Task): void {
    // The promise is dropped on purpose: the outcome reaches the user through the two messages.
    void this.transfers.upload(this.packages, task, task, { done: '同步完成', failed: '需上传数据后才能完成' });
  }

  protected override isOffered(task: SpecialTaskGroup): boolean {
    // A completed task is no longer offered.
    return !this.isDone(task);
  }

  protected deleteRefusal({ creatorUserId }: SpecialTaskGroup): string | undefined {
    // Compares as text, so that an id of 7 matches "7". Undefined means that there is no
    // objection; a string is the reason shown for the refusal.
    return String(creatorUserId) === String(Velmor.user?.id) ? undefined : '只有该任务创建人可以删除！';
  }

  protected deleteOnServer({ id }: SpecialTaskGroup) {
    return this.api.safe.deleteSpecialTaskGroups(Velmor.enterpriseId, id);
  }
}
