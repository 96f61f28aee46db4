/*
 * Shows the stored problems of one region in two lists, live and stashed, and leads from there to
 * entry, upload, refresh and another region. setParams picks the region's store out of `locals`,
 * read fills both lists from that store, and `records` repeats the read on each reload. ngOnInit
 * therefore has to set `locals` before it calls setParams. Reloads follow the 'offline:refresh'
 * event, the end of a transfer of the same model, a change of region and each entry to the page.
 */
import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { filter, forkJoin, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { listen } from '@app/widgets/listen';
import { cutOffSubject } from '@app/widgets/form/unsaved-changes';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageProgress } from '@app/widgets/offline/package-progress.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';
import { TitleChoice } from '@app/widgets/title-choice.component';
import type BizProblemEntryPage from '../entry/biz-problem-entry.page';
import { STASH_STAYS, type LocalBizProblems } from '../store/local-biz-problems';
import { problemPackages, type ProblemBusiness } from './problem-packages';
import { narrowed, problemRows, type ProblemRow } from './problem-rows';

/** The problems recorded in one region, waiting for their upload or put aside. */
@Component({
  selector: 'region-package',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    LoadState,
    PackageProgress,
    PageHeader,
    TitleChoice,
    RefusedNote,
  ],
  templateUrl: './region-package.page.html',
  styleUrl: './region-package.page.css',
})
export default class RegionPackagePage implements OnInit {
  /**
   * Must be set by whoever opens the page, since ngOnInit already reads its id and name.
   */
  region!: OpenedRegion;
  batchType: ProblemBusiness = BatchType.DailyInspection;

  title = '';
  data: ProblemRow[] = [];
  /**
   * Rows whose matter lies in the cache table instead of the local one. They stay open to the user
   * during a transfer, because goTo looks only in `data`.
   */
  stashCache: ProblemRow[] = [];
  hasLocal = false;
  protected readonly stashStays = STASH_STAYS;

  local!: LocalBizProblems;
  locals!: LocalPackages<LocalBizProblems>;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly transfers = inject(PackageTransfers);
  private readonly destroyed = inject(DestroyRef);

  /**
   * The arrow looks up this.local when it runs, not when the field is made, so a reload after
   * setParams reads the tables of the new region.
   */
  readonly records = loader(() => this.read());

  constructor() {
    listen('offline:refresh', () => this.records.reload());
  }

  ngOnInit(): void {
    this.locals = problemPackages(this.batchType, this.api);
    this.setParams(this.region);
    // Also of an upload that began on another page.
    this.transfers.ended
      .pipe(
        filter((model) => model === this.locals.model),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe(() => this.records.reload());
  }

  /**
   * Ionic calls this after ngOnInit and again on each return to the page, so the first read finds
   * `local` set, and a problem stored on a pushed page shows up on the way back.
   */
  ionViewWillEnter(): void {
    this.records.reload();
  }

  get progress(): string | undefined {
    return this.transfers.progress(this.locals, this.region.id);
  }

  /**
   * Swaps the region without reading: the caller has to reload afterwards, as `change` does on
   * complete. Both lists are emptied at once, because goTo would look up the ids of the old rows
   * in the new store. The title joins the names without a separator: parent "A" and region "3F"
   * give "A3F", and without a parent it is "3F".
   */
  setParams(region: OpenedRegion): void {
    this.region = region;
    this.title = (region.parent?.name ?? '') + region.name;
    this.local = this.locals.getItem(region.id);
    this.data = [];
    this.stashCache = [];
    this.records.clear();
  }

  /** Opens a recorded problem, or a new one. */
  goTo(row?: ProblemRow): void {
    if (!row) return void this.begin();
    // While the transfers hold this store, a row of `data` does not open. The test goes by object
    // identity, so the row has to come from the list as it is now.
    if (this.data.includes(row) && this.transfers.holds(this.local)) return;
    const { local } = this;
    forkJoin([local.batchsEx.get(row.batchId), local.mattersEx.get(row.matterId)]).subscribe({
      // A matter with _pins opens the drawing at the row's region and can do without its batch.
      // For the entry page both records must be found, or nothing opens.
      next: ([bathch, matter]) => {
        if (matter?._pins)
          this.nav.push(() => import('../pins/drawing-problem-point.page'), { local, place: row.region });
        else if (matter && bathch) this.enter({ matter: narrowed(matter, row), bathch });
      },
      error: notLoaded(),
    });
  }

  /** Begins a new problem that is like the row. */
  copy({ _value, batchId, matterId, region, level, target, library }: ProblemRow, event: Event): void {
    // Keeps the click from also reaching handlers on the elements around the button.
    event.stopPropagation();
    // _value is spread last, so its fields win over those of the row where both have the same
    // name.
    this.enter({ batchId, matterId, region, level, target, library, ..._value });
  }

  /** The safety inspection may also record by pins on a drawing. */
  get hasPins(): boolean {
    return this.batchType === BatchType.SafetyInspection && !!Velmor.config.get('yf:new:version');
  }

  openPins(): void {
    this.nav.push(() => import('../pins/add-problem-photo.component'), { local: this.local });
  }

  /** Goes on with another region. */
  change(): void {
    // The new region arrives in next, before complete, so the reload reads the store that
    // setParams has just picked. When the modal completes without a region, the current one is
    // read again.
    const { batchType } = this;
    const params = { batchType, isPop: true, current: this.region.id };
    this.nav
      .modal(() => import('./region-package-list.page'), params, { backdropDismiss: true })
      .subscribe({ next: (region: OpenedRegion) => this.setParams(region), complete: () => this.records.reload() });
  }

  reflash(): void {
    this.dialogs
      .confirm('是否刷新离线包？', { ok: '刷新' })
      .subscribe(() => void this.transfers.refresh(this.locals, this.region));
  }

  /**
   * Does not reload the lists itself: the subscription to transfers.ended in ngOnInit does so when
   * the upload is over.
   */
  upload(): void {
    this.dialogs
      .confirm('是否上传数据？', { ok: '上传' })
      .subscribe(() => void this.transfers.upload(this.locals, this.region, this.region));
  }

  close(): void {
    Velmor.events.emit('offline:refresh', {});
    this.nav.close();
  }

  /** A copied problem that was cut off comes back here, too: the row that it is like may have gone up. */
  private async begin(): Promise<void> {
    // With an id, the entry page gets { id } as its data; without one it gets no data at all.
    const id = await cutOffSubject('biz-problem-entry', this.local.files);
    this.enter(id ? { id } : undefined);
  }

  private enter(data?: BizProblemEntryPage['data']): void {
    const { local, region } = this;
    this.nav.push(() => import('../entry/biz-problem-entry.page'), { local, region, data });
  }

  /**
   * forkJoin emits once, when all six reads are complete, so hasLocal and both lists change
   * together. If one read fails, the tap is skipped and the earlier lists stay.
   */
  private read(): Observable<unknown> {
    const { batchsEx, mattersEx, files } = this.local;
    return forkJoin([
      this.local.hasOffline(),
      files.findAll(),
      batchsEx.local.findAll(),
      mattersEx.local.findAll(),
      batchsEx.cache.findAll(),
      mattersEx.cache.findAll(),
    ]).pipe(
      tap(([hasLocal, photos, batches, matters, stashedBatches, stashedMatters]) => {
        this.hasLocal = hasLocal;
        // A move to or from the stash that was cut off may have parted a check from its batch.
        const all = [...batches, ...stashedBatches];
        // Both lists get the batches of both tables; only the matters decide which list a row
        // belongs to. A stashed matter whose batch is still in the local table can so be matched
        // with it.
        this.data = problemRows(all, matters, photos);
        this.stashCache = problemRows(all, stashedMatters, photos);
      }),
    );
  }
}
