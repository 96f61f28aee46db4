/*
 * Holds the measurement of one package and lets the user refresh it, upload its records or go over
 * to another. The region, its id, the title and the local store change together in show. The panel
 * below reports what is chosen, and the last confirmed choice is kept in mapSelect. Before a list
 * opens, the choice is saved and released; afterwards goOn gives it back or takes the target
 * tapped there.
 */
import { Component, ViewChild, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, defaultIfEmpty, last, map, of } from 'rxjs';
import { Api } from '@app/api/api';
import { projectOf, stageOf } from '@app/api/region-ids';
import { Dialogs } from '@app/core/dialogs';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { Timers } from '@app/map/timers';
import { PhotoService } from '@app/media/capture/photo.service';
import { listen } from '@app/widgets/listen';
import { loader } from '@app/widgets/loading/loader';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageProgress } from '@app/widgets/offline/package-progress.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { askForWorkbench } from '../area/ask-for-workbench';
import { MeasureBatchsComponent } from '../area/measure-batchs.component';
import { HELP_CARD } from '../help/help-card';
import type { HelpPicture } from '../help/library-help.page';
import type { BatchSelectEvent, BatchSelection, SelectionInit } from '../select/batch-selection.model';
import type { LocalBiz1Measure } from '../store/local-biz1-measure';
import { LocalBiz1MeasurePackages } from '../store/local-biz1-measure-packages';

/** When the page opens, the last choice waits in the tab of its targets to be confirmed. */
const TARGETS_TAB = 1;
/**
 * Milliseconds after which the waiting tab is given up.
 */
const OPENING_TIME = 3500;

/**
 * The answer of the package list: a region to go over to, or one whose waiting records are to be
 * listed first.
 */
type Switch = OpenedRegion | { region: OpenedRegion; isPending: true };

/** The actual measurement of one package. */
@Component({
  selector: 'measure-offline-region',
  imports: [IonButton, IonContent, IonIcon, MeasureBatchsComponent, PackageProgress, PageHeader],
  templateUrl: './measure-offline-region.page.html',
  styleUrl: './measure-offline-region.page.css',
})
export default class MeasureOfflineRegionPage implements OnInit, OnDestroy {
  /** The package, or any region in it; its id is enough. */
  region!: Pick<PackageRegion, 'id'> & Partial<PackageRegion>;
  /**
   * A target to start with, as given by the list of targets; cleared when the package changes.
   */
  init?: SelectionInit;

  readonly locals = new LocalBiz1MeasurePackages(inject(Api), Velmor.enterpriseId);
  regionId = '';
  /**
   * Belongs to regionId and is replaced with it, so don't keep a reference across a switch.
   */
  local!: LocalBiz1Measure;
  title = '';
  /** Something waits for its upload. */
  hasLocal = false;
  /** The last confirmed choice, and what is chosen so far. */
  mapSelect?: BatchSelectEvent;
  event?: Partial<BatchSelectEvent>;
  /** The page is going over to another package. */
  reflsh_now = false;

  /**
   * Not there yet in ngOnInit, as the view is made later.
   */
  @ViewChild(MeasureBatchsComponent) private readonly batchs!: MeasureBatchsComponent;
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly transfers = inject(PackageTransfers);
  private readonly photos = inject(PhotoService);
  private readonly timers = new Timers();
  /**
   * The stashed batches are read only if hasOffline says no. A single one doesn't count as
   * waiting; two do.
   */
  private readonly waiting = loader(() =>
    this.local.hasOffline().pipe(
      concatMap((waits) => (waits ? of(true) : this.local.stashBatchs.findAll().pipe(map(({ length }) => length > 1)))),
      map((hasLocal) => (this.hasLocal = hasLocal)),
    ),
  );

  constructor() {
    listen('batchsSelected', (event: BatchSelectEvent) => (this.mapSelect = Velmor.copy(event, true)));
  }

  /**
   * The region may come as an id alone, even of a place inside the package, so it is first cut to
   * the stage and shown with an empty name. The lookup then fills in the full region and the
   * title; if nothing is found, the first version stays.
   */
  ngOnInit(): void {
    const id = stageOf(this.region.id);
    this.show({ name: '', ...this.region, id });
    const { config } = this.local;
    config.deferIndex = TARGETS_TAB;
    this.timers.later(OPENING_TIME, () => (config.deferIndex = null));
    this.locals
      .find((project) => id.includes(project.id))
      .subscribe({
        next: (project) => {
          const region = project?.children.find((child) => child.id === this.regionId);
          if (region) [this.region, this.title] = [region, project!.name + region.name];
        },
        error: Velmor.error(),
      });
    // Must follow show, since the check reads the local store.
    this.hasOffice();
  }

  /**
   * Clearing the timers keeps delayed steps from running on a page that is gone.
   */
  ngOnDestroy(): void {
    this.timers.clear();
    this.batchs.hack();
  }

  get progress(): string | undefined {
    return this.transfers.progress(this.locals, this.regionId);
  }

  /** Looks whether something waits for its upload. */
  hasOffice(): void {
    this.waiting.reload();
  }

  libSelected(event: Partial<BatchSelectEvent>): void {
    this.event = event;
  }

  /**
   * A selection with a marker leaves the current choice as it is.
   */
  selected({ event, marker }: BatchSelection): void {
    if (!marker) this.event = event;
  }

  /** Reading all tables after each key would hold up the next one. */
  valueChanged({ targetValues }: BatchSelection): void {
    // While something is known to wait and a target still has values, the answer can't change. The
    // tables are read again when nothing waited before, or when the last values may have gone.
    if (!this.hasLocal || !targetValues.some(({ values }) => values.length)) this.hasOffice();
  }

  /** Downloads the package again. */
  reflash(): void {
    // The query may answer more than once; last waits for its end, so the download starts once and
    // with the final answer.
    this.dialogs
      .confirm('是否刷新离线包？', { ok: '刷新' })
      .pipe(
        concatMap(() => this.locals.query().pipe(last())),
        concatMap(() => this.transfers.refresh(this.locals, this.region as PackageRegion)),
      )
      .subscribe({
        // The choice is renewed only if the refresh reports success.
        next: (isFresh) => isFresh && this.timers.later(300, () => this.chooseAnew()),
        error: Velmor.error(() => toast('发生错误')),
      });
  }

  upload(): void {
    this.listRecords(this.region as PackageRegion, this.title, (answer) => this.goOn(answer));
  }

  /** Lets the user go over to another package. */
  change(): void {
    const done = () => this.hasOffice();
    // The choice is released before the package list opens, so each way out must deal with it:
    // closing the list restores it, the other two may replace the package. An empty answer is
    // turned into undefined, as otherwise nothing would run after a dismissal and the choice would
    // stay released.
    this.withoutChoice(() =>
      this.nav
        .modal<unknown, Switch>(
          () => import('./measure-offline-projects.page'),
          { isPop: true, current: this.regionId },
          { backdropDismiss: true },
        )
        .pipe(defaultIfEmpty(undefined))
        .subscribe((answer) => {
          // This test comes first because the in operator throws on undefined.
          if (!answer) this.goOn();
          else if ('isPending' in answer) this.openPending(answer.region, done);
          else this.reflashMap(answer, done);
        }),
    );
  }

  /**
   * The flag stays set for 50 ms before the switch, so that the page can be drawn in that state.
   */
  reflashMap(region: OpenedRegion, done: () => void): void {
    this.reflsh_now = true;
    this.timers.later(50, () => {
      this.switchTo(region);
      this.reflsh_now = false;
      done();
    });
  }

  /** Lists what waits in a package, and goes over to it when the user has done something there. */
  openPending(region: OpenedRegion, done: () => void): void {
    // The switch comes before goOn: it clears the old choice, which goOn would otherwise bring
    // into the new package. Without an answer the old package stays and its choice returns.
    this.listRecords(region, undefined, (answer) => {
      if (answer) this.switchTo(region);
      this.goOn(answer);
      done();
    });
  }

  getHelp(): void {
    const { local, event } = this;
    if (!event?.library) return;
    // Without chosen targets the card shows those of the whole library.
    const about = { targets: event.targets, libraryId: event.library.id, local, projectId: projectOf(this.regionId) };
    local.libraryRemarker
      .findAll()
      .pipe(
        concatMap((libraryRemarkers) =>
          this.nav.modal(() => import('../help/library-help.page'), { ...about, libraryRemarkers }, HELP_CARD),
        ),
      )
      .subscribe({
        next: ({ pic, item }: HelpPicture) => this.photos.viewPhoto([{ url: pic, alt: item.name }]),
        error: Velmor.error(() => toast('加载失败')),
      });
  }

  back(): void {
    // The page closes only when the panel calls back.
    this.batchs.leave(() => this.nav.close());
  }

  appCenter(): void {
    askForWorkbench(this.dialogs).subscribe(() => this.batchs.leave(() => this.nav.popTo(0)));
  }

  /**
   * The only place where these four are set, apart from the later lookup of name and region. A
   * parent "A" and a region "1" give the title "A1"; without a parent the name stands alone.
   */
  private show(region: PackageRegion & Partial<OpenedRegion>): void {
    this.region = region;
    this.regionId = region.id;
    this.title = (region.parent?.name ?? '') + region.name;
    this.local = this.locals.getItem(region.id);
  }

  /**
   * The panel is dealt with first, while the old store is still in place. The choices must go as
   * well, since they name regions and targets of the old package.
   */
  private switchTo(region: OpenedRegion): void {
    this.batchs.hack();
    this.init = this.mapSelect = this.event = undefined;
    this.show(region);
  }

  /**
   * As in change, a dismissal still calls then, with undefined.
   */
  private listRecords(region: PackageRegion, title: string | undefined, then: (answer?: SelectionInit | 'up') => void) {
    this.withoutChoice(() =>
      this.nav
        .modal(() => import('./offline-target-list.page'), { isPop: true, region, title }, { backdropDismiss: true })
        .pipe(defaultIfEmpty(undefined))
        .subscribe(then),
    );
  }

  /**
   * The lists upload and delete records. The open choice is saved before and let go of, or its next value would bring
   * back what has gone.
   */
  private withoutChoice(openList: () => void): void {
    // The release waits for the save to finish; the other way round there would be no open choice
    // left to save.
    this.batchs.save(() => {
      this.batchs.release();
      openList();
    });
  }

  /** After a list: with the target that was tapped there, or with the choice before. */
  private goOn(answer?: SelectionInit | 'up'): void {
    // An upload may have changed what waits, so this is checked whatever the answer. Only an
    // object names a target: 'up' and undefined both lead back to the confirmed choice, if there
    // is one.
    this.hasOffice();
    this.timers.later(100, () => {
      if (typeof answer === 'object') this.batchs.goHistory(answer);
      else if (this.mapSelect) this.batchs.batchsSelected(this.mapSelect);
    });
  }

  /** Through the panel, so that tolerances and drawings are those that have just come. */
  private chooseAnew(): void {
    // With nothing confirmed there is nothing to restore, so just the panel is loaded.
    if (!this.mapSelect) return this.batchs.select?.loadPanel();
    const { region, library, targets } = this.mapSelect;
    // Several targets travel as one string: the ids a and b become "a,b".
    this.batchs.goHistory({ regionId: region.id, libraryId: library.id, targetId: targets.map(({ id }) => id).join() });
  }
}
