/*
 * Shows special-check tasks by group and runs their download, upload and deletion. Each listing is
 * joined with the local state of its tasks, grouped, and shown through `groups`; entering the
 * page, a finished transfer and a deletion load it anew. Transfers run in a shared service, so
 * their progress is read from there and not kept here. An uploaded task is removed from the phone
 * only after a second look finds nothing left in it.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { catchError, concatMap, filter, firstValueFrom, of, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { groupedBy } from '@app/core/values/grouped-by';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { withReason } from '@app/widgets/sender';
import { LocalSpecialCheckPackages, type TaskPackage } from './local-special-check-packages';
import { SpecialTaskCard } from './special-task-card.component';

/**
 * The two flags belong to the list alone; `sync` rebuilds the package from its entry before it
 * goes to a transfer.
 */
interface ShownTask extends TaskPackage {
  isLocal: boolean;
  isReady: boolean;
}

/** The special-check tasks in their groups: first those on the phone, then those that can be downloaded. */
@Component({
  selector: 'special-task-list',
  imports: [IonButton, IonContent, LoadState, MoreRows, PageHeader, PullRefresh, SlicePipe, SpecialTaskCard],
  template: `
    <page-header title="专项检查" (back)="close()">
      @if (!region) {
        <ion-button (click)="openProjects()">项目</ion-button>
      }
    </page-header>
    <ion-content>
      <pull-refresh (pulled)="groups.reload($event)" />
      @for (group of groups.value | slice: 0 : more.shown; track group[0].id) {
        <div class="sub-title">
          {{ group[0].entry.group.name }}
          @if (group[0].isLocal) {
            <span class="tag pass">已下载</span>
          }
        </div>
        @for (task of group; track task.id) {
          <special-task-card
            [task]="task.entry"
            [isLocal]="task.isLocal"
            [isReady]="task.isReady"
            [isPartial]="task.isLocal && !task.isReady && !!task.isPartial"
            [progress]="progress(task)"
            (opened)="goTo(task)"
            (deleted)="deleted(task)"
            (transfer)="sync(task)"
          />
        }
      }
      <more-rows #more [of]="groups.value.length" />
      <load-state [of]="groups" empty="暂无数据" />
    </ion-content>
  `,
})
export default class SpecialTaskListComponent {
  /** Only the tasks of this project. */
  region?: { id: string };

  readonly groups = loader(() => this.query(), []);

  private readonly local = new LocalSpecialCheckPackages(inject(Api), Velmor.enterpriseId);
  private readonly transfers = inject(PackageTransfers);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);

  constructor() {
    // The service also reports transfers of other packages, so they are told apart by `model`.
    // `takeUntilDestroyed` without an argument needs the injection context that the constructor
    // provides.
    this.transfers.ended
      .pipe(
        filter((model) => model === this.local.model),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.groups.reload());
  }

  ionViewWillEnter(): void {
    // Ionic calls this on each entry, also on the way back from a task, whose check may have
    // become ready meanwhile.
    this.groups.reload();
  }

  progress({ id }: ShownTask): string | undefined {
    return this.transfers.progress(this.local, id);
  }

  goTo(task: ShownTask): void {
    // A running transfer works on the same local data that the task page would open.
    if (this.progress(task)) return toast('正在传输，请稍候');
    this.nav.push(() => import('./special-task.page'), { task: task.entry, local: this.local.getItem(task.id) });
  }

  /** Uploads a check that is ready; any other task is downloaded, for the first time or again. */
  sync({ isReady, entry, orderNo, pinnedAt }: ShownTask): void {
    // `packageOf` is given only the entry, so the order and the pin have to be carried over from
    // the row.
    const task = { ...this.local.packageOf(entry), orderNo, pinnedAt };
    // `complete` is async: without the catch, a failure in it would be an unhandled rejection.
    if (isReady) this.complete(task).catch(Velmor.error());
    else void this.transfers.download(this.local, [], task);
  }

  deleted({ id }: ShownTask): void {
    // Unsent records would be lost with the task, so the question mentions them when there may be
    // some.
    const ask = (isAny: boolean) =>
      this.dialogs.confirm(isAny ? '是否删除该任务？未上传的记录将一并删除。' : '是否删除该任务？', { ok: '删除' });
    // The order matters: `catchError` stands before the question, so it covers only the reading of
    // the local state. A failure while clearing still reaches the error handler below, and nothing
    // is cleared until the confirmation emits.
    this.local
      .getItem(id)
      .hasOfflineAndStash()
      .pipe(
        // What cannot be read may hold records, too.
        catchError(() => of(true)),
        concatMap(ask),
        concatMap(() => this.local.clearItem(id)),
      )
      .subscribe({
        next: () => this.groups.reload(),
        error: Velmor.error((failure) => toast(withReason('删除失败', failure))),
      });
  }

  openProjects(): void {
    this.nav.push(() => import('./special-check-project-list.page'));
  }

  close(): void {
    Velmor.events.emit('offline:refresh', {});
    this.nav.close();
  }

  /** The task leaves the phone once the server has all of it. */
  private async complete(task: TaskPackage): Promise<void> {
    // The package is passed as both project and task. A falsy outcome ends here and leaves
    // everything on the phone.
    if (!(await this.transfers.upload(this.local, task, task))) return;
    // Looks at the store again after the upload, since clearing would also drop whatever is still
    // offline or stashed.
    if (await firstValueFrom(this.local.getItem(task.id).hasOfflineAndStash())) return;
    await firstValueFrom(this.local.clearItem(task.id));
    this.groups.reload();
  }

  private query(): Observable<ShownTask[][]> {
    return this.local.list().pipe(
      concatMap(async (packages, index) => {
        // Waits for the local state of all tasks, so a group never appears with flags still
        // missing.
        const listed = await Promise.all(packages.map((one) => this.shown(one)));
        // Only the first emission, index 0, is filled up with tasks from the previous listing.
        // Later ones stand alone, so a task that the server no longer offers disappears.
        const tasks = [...listed, ...(index ? [] : this.offeredBefore(listed))];
        // The project is matched by prefix, so a region takes in every project whose id begins
        // with its own. The key joins place and group: with a task on the phone and another not,
        // group 'g1' yields 'true g1' and 'false g1', two separate sections.
        return groupedBy(
          tasks.filter(({ entry }) => entry.projectId.startsWith(this.region?.id ?? '')),
          ({ isLocal, entry }) => `${isLocal} ${entry.group.id}`,
        );
      }),
    );
  }

  private async shown(task: TaskPackage): Promise<ShownTask> {
    const isLocal = task.sourceId === 'local';
    // The local check is opened only for a task on the phone; for the others `&&` stops before it,
    // and they are never ready.
    return { ...task, isLocal, isReady: isLocal && (await firstValueFrom(this.local.getItem(task.id).isReady())) };
  }

  /** The server's tasks stay in sight until it answers anew. */
  private offeredBefore(onPhone: ShownTask[]): ShownTask[] {
    // A task downloaded since the last listing would otherwise appear twice, once as local and
    // once as still on offer. Old local rows are left out because `onPhone` brings them fresh.
    return this.groups.value.flat().filter(({ isLocal, id }) => !isLocal && !onPhone.some((task) => task.id === id));
  }
}
