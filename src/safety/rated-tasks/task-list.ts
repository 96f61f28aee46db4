import { Directive, inject, type OnDestroy } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { concatMap, filter, map, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import type { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { ListedPackage, LocalTaskPackages } from '@app/core/local/packages/local-task-packages';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import type { Refresher } from '@app/widgets/loading/pull-refresh.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { sender } from '@app/widgets/sender';

const DELETE_QUESTION = '是否删除计划';

/** A page of tasks, each with a package of its own: those on the phone, and those that only the server has. */
@Directive()
export abstract class TaskList<Entry> implements OnDestroy {
  protected readonly api = inject(Api);
  protected readonly nav = inject(Navigator);
  protected readonly dialogs = inject(Dialogs);
  protected readonly transfers = inject(PackageTransfers);
  protected readonly sending = sender();

  abstract readonly packages: LocalTaskPackages<LocalBizModule, Entry>;
  readonly tasks = loader<ListedPackage<Entry>[]>(() => this.list(), []);
  onPhone: ListedPackage<Entry>[] = [];
  onServer: ListedPackage<Entry>[] = [];

  constructor() {
    this.transfers.ended
      .pipe(
        filter((model) => model === this.packages.model),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.doRefresh());
  }

  protected abstract upload(task: ListedPackage<Entry>): void;
  /** Why the user may not delete the task; nothing when he may. */
  protected abstract deleteRefusal(entry: Entry): string | undefined;
  protected abstract deleteOnServer(entry: Entry): Observable<unknown>;

  /** Whether a task that is not on the phone is worth downloading. */
  protected isOffered(_entry: Entry): boolean {
    return true;
  }

  /** The workbench marks its tiles, also when a form leads straight back to it. */
  ngOnDestroy(): void {
    Velmor.events.emit('offline:refresh', {});
  }

  ionViewWillEnter(): void {
    this.doRefresh();
  }

  doRefresh(refresher?: Refresher): void {
    if (this.transfers.isDownloading(this.packages)) refresher?.complete();
    else this.tasks.reload(refresher);
  }

  progress({ id }: ListedPackage<Entry>): string | undefined {
    return this.transfers.progress(this.packages, id);
  }

  download(task: ListedPackage<Entry>): void {
    void this.transfers.download(this.packages, [], task);
  }

  /** Uploads what waits; when nothing does, renews the package. */
  sync(task: ListedPackage<Entry>): void {
    this.packages
      .getItem(task.id)
      .hasOffline()
      .subscribe({ next: (isWaiting) => (isWaiting ? this.upload(task) : this.renew(task)), error: notLoaded() });
  }

  protected renew(task: ListedPackage<Entry>): void {
    this.download(task);
  }

  /** Of a task that only the server has. */
  deletePlan({ entry }: ListedPackage<Entry>): void {
    const refusal = this.deleteRefusal(entry);
    if (refusal) return toast(refusal);
    this.dialogs
      .confirm(DELETE_QUESTION, { ok: '删除' })
      .pipe(concatMap(() => this.sending.run(() => this.deleteOnServer(entry), { failed: '删除失败' })))
      .subscribe(() => this.doRefresh());
  }

  /** Of a task on the phone. */
  deleted(task: ListedPackage<Entry>): void {
    const choices = [
      { text: '删除离线包', value: false },
      { text: '删除', value: true, isDestructive: true },
    ];
    this.dialogs.choose(choices, DELETE_QUESTION).subscribe((isWhole) => {
      const refusal = isWhole && this.deleteRefusal(task.entry);
      if (refusal) toast(refusal);
      else this.delete(task, isWhole);
    });
  }

  private delete({ id, entry }: ListedPackage<Entry>, isWhole: boolean): void {
    const remove = () =>
      (isWhole ? this.deleteOnServer(entry) : of(true)).pipe(concatMap(() => this.packages.clearItem(id, isWhole)));
    const warn = () => this.dialogs.confirm('本任务有未上传的记录，删除后无法恢复，是否删除？', { ok: '删除' });
    this.packages
      .getItem(id)
      .hasOfflineAndStash()
      .pipe(
        concatMap((isWaiting) => (isWaiting ? warn() : of(true))),
        concatMap(() => this.sending.run(remove, { failed: '删除失败' })),
      )
      .subscribe({ next: () => this.doRefresh(), error: notLoaded() });
  }

  /** The phone answers first; the server's tasks stay in sight until it has answered too. */
  private list(): Observable<ListedPackage<Entry>[]> {
    return this.packages.list().pipe(
      map((tasks, answer) => {
        const offered = answer ? tasks : this.onServer.filter(({ id }) => !tasks.some((task) => task.id === id));
        this.onPhone = tasks.filter(({ sourceId }) => sourceId === 'local');
        this.onServer = offered.filter(({ sourceId, entry }) => sourceId !== 'local' && this.isOffered(entry));
        return [...this.onPhone, ...this.onServer];
      }),
      tap(() => Velmor.events.emit('offline:refresh', {})),
    );
  }
}
