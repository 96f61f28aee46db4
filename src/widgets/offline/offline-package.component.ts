import { SlicePipe } from '@angular/common';
import { Component, EventEmitter, Input, Output, inject, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import {
  EMPTY,
  catchError,
  concat,
  concatMap,
  defer,
  filter,
  forkJoin,
  map,
  of,
  switchMap,
  tap,
  throwError,
  type Observable,
} from 'rxjs';
import { NetworkService, NetworkState } from '@app/core/connection/network-service';
import { Dialogs } from '@app/core/dialogs';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import { REMOVED, type PackageProject, type PackageRegion } from '@app/core/local/packages/package.model';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import { MoreRows } from '../loading/more-rows.component';
import type { Refresher } from '../loading/pull-refresh.component';
import { SearchFilterPipe } from '../search/search-filter.pipe';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import { withReason } from '../sender';
import type { OpenedRegion } from './opened-region.model';
import { PackageProgress } from './package-progress.component';
import { RefusedNote } from './refused-note.component';
import { PackageTransfers } from './package-transfers';

export interface ShownProject extends PackageProject {
  /** True when the user closed a project of the phone, or opened one of the server. */
  expand?: boolean;
  children: (PackageRegion & { hidden?: boolean })[];
}

/** The offline packages of one business: those on the phone and those that the server offers. The page begins each reload. */
@Component({
  selector: 'offline-package',
  imports: [
    IonButton,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    LoadState,
    MoreRows,
    PackageProgress,
    RefusedNote,
    SearchFilterPipe,
    SlicePipe,
    VelmorSearchbarComponent,
  ],
  templateUrl: './offline-package.component.html',
  styleUrl: './packages.css',
})
export class OfflinePackageComponent implements OnDestroy {
  @Input({ required: true }) local!: LocalPackages<any>;
  /** The id of the region on which a page works, which has this list for its picker. */
  @Input() current?: string;
  @Output() readonly selected = new EventEmitter<OpenedRegion>();

  projectList: ShownProject[] = [];
  search = '';
  /** What the user is asked about before it happens. */
  readonly isWarning: { refresh?: boolean; upload?: boolean; delete?: boolean } = Velmor.config.get(
    'project-list-warning',
  ) ?? { delete: true };
  readonly removed = REMOVED;

  private readonly dialogs = inject(Dialogs);
  private readonly transfers = inject(PackageTransfers);
  private readonly network = inject(NetworkService);
  private offline: ShownProject[] = [];
  private online: ShownProject[] = [];
  private readonly following = this.transfers.ended
    .pipe(filter((model) => model === this.local.model))
    .subscribe(() => this.projects.reload());

  readonly projects = loader(
    () =>
      concat(
        this.query().pipe(
          switchMap((projects, index) =>
            this.marked(index ? projects : [...projects, ...this.offeredBefore(projects)]),
          ),
          tap((projects) => this.show(projects)),
        ),
        // Told earlier, it would keep the packages on the phone out of the list.
        defer(() => (this.local.failure && !this.isDisconnected ? throwError(() => this.local.failure) : EMPTY)),
      ),
    [],
  );

  ngOnDestroy(): void {
    this.following.unsubscribe();
  }

  /** While a download runs, a list that is shown stays and only its marks are renewed. It follows when the download ends. */
  doRefresh(refresher?: Refresher): void {
    if (!this.projectList.length || !this.transfers.isDownloading(this.local)) return this.projects.reload(refresher);
    refresher?.complete();
    this.marked(this.projectList).subscribe({ next: (projects) => this.show(projects), error: Velmor.error() });
  }

  getOffline(): ShownProject[] {
    return this.offline;
  }

  getOnline(): ShownProject[] {
    return this.online;
  }

  get isDisconnected(): boolean {
    return this.network.state === NetworkState.None;
  }

  /** Why the server offers nothing more. */
  get whyEmpty(): string {
    if (this.search && this.online.length) return '没有匹配的项目';
    if (this.isDisconnected) return '无网络，请检查网络连接';
    return this.projectList.length ? '所有项目均已下载' : '暂未安排任何项目';
  }

  progress({ id }: PackageRegion): string | undefined {
    return this.transfers.progress(this.local, id);
  }

  outs(text: string): void {
    this.search = text;
  }

  expand(project: ShownProject): void {
    project.expand = !project.expand;
  }

  goTo(region: PackageRegion, parent: PackageProject): void {
    const choices = this.local.getChooser() ?? [];
    if (!choices.length) return this.selected.emit({ parent, ...region });
    this.dialogs
      .choose(
        choices.map(({ label, value }) => ({ text: label, value })),
        '请选择业务',
      )
      .subscribe((value) => this.selected.emit({ parent, value, ...region }));
  }

  setUp({ id }: PackageRegion): void {
    this.local.pin(id).subscribe({ next: () => this.doRefresh(), error: Velmor.error(() => toast('发生错误')) });
  }

  askToDownload(): void {
    toast('请先下载');
  }

  download(region: PackageRegion): void {
    this.confirm(this.isWarning.refresh, '是否刷新离线包？', '刷新').subscribe(
      () => void this.transfers.download(this.local, this.projectList, region),
    );
  }

  /** It is offered also for what is only put aside, which must not be told as sent. */
  upload(project: PackageProject, region: PackageRegion): void {
    const module = this.local.getItem(region.id);
    const isWaiting = defer(() => module.hasOffline()).pipe(catchError(() => of(true)));
    this.confirm(this.isWarning.upload, '是否上传数据？', '上传')
      .pipe(concatMap(() => isWaiting))
      .subscribe((isWaiting) => {
        const texts = isWaiting ? {} : { done: module.nothingWaits };
        void this.transfers.upload(this.local, project, region, texts);
      });
  }

  /** What was recorded and never sent goes for good, so the user is always asked about that. */
  delete(region: PackageRegion): void {
    if (region.id === this.current) return toast('正在使用的离线包不能删除');
    const ask = (isAny: boolean) =>
      this.confirm(
        this.isWarning.delete || isAny,
        isAny ? '是否删除离线包？未上传的记录将一并删除。' : '是否删除离线包？',
        '删除',
      );
    // What cannot be read may hold records, too.
    defer((): Observable<boolean> => this.local.getItem(region.id).hasOfflineAndStash())
      .pipe(
        catchError(() => of(true)),
        concatMap(ask),
        concatMap(() => this.discard(region)),
      )
      .subscribe({
        next: () => {
          this.projects.reload();
          Velmor.events.emit('offline:refresh', {});
        },
        error: Velmor.error((failure) => toast(withReason('删除失败', failure))),
      });
  }

  protected query(): Observable<PackageProject[]> {
    // Without a network the empty list says so itself.
    return this.local.query().pipe(catchError((failure) => (this.isDisconnected ? EMPTY : throwError(() => failure))));
  }

  protected discard({ id }: PackageRegion): Observable<unknown> {
    return this.local.clearItem(id).pipe(
      tap((isGone) => {
        if (!isGone) toast('其他业务在此还有记录，离线包仍保留');
      }),
    );
  }

  protected show(projects: ShownProject[]): void {
    const isLocal = ({ sourceId }: PackageProject) => sourceId === 'local';
    for (const project of projects) {
      const known = this.projectList.find((one) => one.id === project.id && isLocal(one) === isLocal(project));
      // Whoever comes back finds the download that he has begun.
      project.expand = known?.expand ?? (!isLocal(project) && project.children.some((region) => this.progress(region)));
    }
    this.projectList = projects;
    this.offline = projects.filter(isLocal);
    this.online = projects.filter((project) => !isLocal(project));
  }

  /** The server's projects stay in sight until it answers anew. */
  private offeredBefore(local: PackageProject[]): PackageProject[] {
    const known = new Set(local.flatMap(({ children }) => children.map(({ id }) => id)));
    return this.online
      .map((project) => ({ ...project, children: project.children.filter(({ id }) => !known.has(id)) }))
      .filter(({ children }) => children.length);
  }

  /** Marks the regions in which something waits or was refused. */
  private marked(projects: PackageProject[]): Observable<PackageProject[]> {
    const regions = projects.filter(({ sourceId }) => sourceId === 'local').flatMap(({ children }) => children);
    if (!regions.length) return of(projects);
    const marks = regions.map(({ id }) => defer(() => this.local.marksOf(this.local.getItem(id))));
    return forkJoin(marks).pipe(
      map((marks) => {
        regions.forEach((region, index) => Object.assign(region, { refusal: undefined }, marks[index]));
        return projects;
      }),
    );
  }

  private confirm(isAsked: boolean | undefined, question: string, ok: string): Observable<true> {
    return isAsked ? this.dialogs.confirm(question, { ok }) : of(true);
  }
}
