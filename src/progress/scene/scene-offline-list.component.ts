/*
 * Lists the projects of a package store in two groups, those on the phone and those on offer, and
 * starts the work on their packages. One loader reads the store, and show splits its answer into
 * the two arrays. Downloads and uploads are handed to the shared transfers, whose ended stream
 * brings the list up to date afterwards. Deletion is done here, step by step, and announced to the
 * other pages. Opening a project is left to the parent through selected.
 */
import { SlicePipe } from '@angular/common';
import { Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { concatMap, filter, of, tap } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import type { Refresher } from '@app/widgets/loading/pull-refresh.component';
import { PackageProgress } from '@app/widgets/offline/package-progress.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { withReason } from '@app/widgets/sender';
import type { LocalScenePackages, ScenePackage } from './local-scene-packages';

/** The projects on the phone, and those that can be downloaded. */
@Component({
  selector: 'scene-offline',
  imports: [
    IonButton,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    LoadState,
    PackageProgress,
    RefusedNote,
    SearchFilterPipe,
    VelmorSearchbarComponent,
    MoreRows,
    SlicePipe,
  ],
  templateUrl: './scene-offline-list.component.html',
  styleUrl: '../../widgets/offline/packages.css',
})
export class SceneOfflineListComponent {
  @Input({ required: true }) local!: LocalScenePackages;
  @Output() readonly selected = new EventEmitter<ScenePackage>();

  search = '';
  /**
   * This array and the next are filled together by show and stay empty until the first answer
   * arrives.
   */
  downloaded: ScenePackage[] = [];
  offered: ScenePackage[] = [];

  private readonly transfers = inject(PackageTransfers);
  private readonly dialogs = inject(Dialogs);

  /**
   * The split happens inside the stream, so both arrays are renewed with each answer, whoever
   * asked for the reload.
   */
  readonly projects = loader(() => this.local.list().pipe(tap((projects) => this.show(projects))), []);

  constructor() {
    // The transfers are shared, so the end of work on another model is ignored. The input is not
    // yet set when the constructor runs, but the filter reads it only once something ends.
    // Subscribing here also gives takeUntilDestroyed the injection context it needs when called
    // without an argument.
    this.transfers.ended
      .pipe(
        filter((model) => model === this.local.model),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.projects.reload());
  }

  doRefresh(pull?: Refresher): void {
    // While a download runs, a list that has already been answered is left alone, and the pull is
    // completed at once so that its indicator does not keep turning. A list without an answer is
    // loaded even then. On entering the page there is no pull to complete.
    if (this.projects.hasAnswer && this.transfers.isDownloading(this.local)) pull?.complete();
    else this.projects.reload(pull);
  }

  progress({ id }: ScenePackage): string | undefined {
    return this.transfers.progress(this.local, id);
  }

  /**
   * Emits a shallow copy, so a receiver that sets a field on it does not change the row in the
   * list.
   */
  open(project: ScenePackage): void {
    this.selected.emit({ ...project });
  }

  /**
   * The promise is not awaited and the list is not reloaded here; that follows from the
   * subscription in the constructor.
   */
  download(project: ScenePackage): void {
    void this.transfers.download(this.local, [], project);
  }

  upload(project: ScenePackage): void {
    void this.transfers.upload(this.local, project, project);
  }

  /** Asks first when that costs what has not been uploaded. */
  delete({ id }: ScenePackage): void {
    // Wrapped in a function so that the dialog opens only if something is waiting. Otherwise the
    // chain goes on with true straight away. The step that clears the package starts on an
    // emission and does not look at its value.
    const ask = () => this.dialogs.confirm('是否删除离线包？未上传的记录将一并删除。', { ok: '删除' });
    this.local
      .getItem(id)
      .hasOfflineAndStash()
      .pipe(
        concatMap((isWaiting) => (isWaiting ? ask() : of(true))),
        concatMap(() => this.local.clearItem(id)),
      )
      .subscribe({
        // The own list is read again, and the event tells listeners elsewhere, such as the report
        // list, that local data has changed.
        next: () => {
          this.projects.reload();
          Velmor.events.emit('offline:refresh', {});
        },
        error: Velmor.error((failure) => toast(withReason('删除失败', failure))),
      });
  }

  /**
   * Puts each project in exactly one array. Of three projects, one with the sourceId 'local' is
   * shown as downloaded and the two with another value as offered.
   */
  private show(projects: ScenePackage[]): void {
    this.downloaded = projects.filter(({ sourceId }) => sourceId === 'local');
    this.offered = projects.filter(({ sourceId }) => sourceId !== 'local');
  }
}
