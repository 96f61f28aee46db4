/*
 * Opens the local package of a region and shows the work area that the configuration names. On
 * init the page takes `local`, which the template, the panel and the guards below all read, and
 * then loads the component: a panel is drawn inside the tags component, while an area fills the
 * content alone. A library choice is remembered, so that the list can be started again after a
 * marker. Both ways out, back() and appCenter(), end in leave(), which saves the tags component
 * before it navigates.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, ViewChild, forwardRef, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { stageOf } from '@app/api/region-ids';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { askForWorkbench } from '@app/measure/area/ask-for-workbench';
import { MeasureBatchsTagsComponent } from '@app/measure/area/measure-batchs-tags.component';
import type { PanelName } from '@app/measure/checks/batch/panel-rules';
import type { CheckPanel } from '@app/measure/checks/panel/check-panel';
import { PanelHost } from '@app/measure/checks/panel/panel-host';
import type { BatchSelectEvent, BatchSelection, SelectionInit } from '@app/measure/select/batch-selection.model';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PackageProgress } from '@app/widgets/offline/package-progress.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { findRegionPath } from '@app/widgets/offline/records/recorded-items';
import { PageHeader } from '@app/widgets/page-header.component';
import type { LocalBiz16384 } from '../store/local-biz16384';
import { LocalBiz16384Packages } from '../store/local-biz16384-packages';
import { checkPanels } from './check-panels';

/** The procedure acceptance of one package. */
@Component({
  selector: 'acceptance-batch-entry',
  imports: [
    IonButton,
    IonContent,
    IonIcon,
    LoadState,
    MeasureBatchsTagsComponent,
    NgComponentOutlet,
    PackageProgress,
    PageHeader,
  ],
  providers: [{ provide: PanelHost, useExisting: forwardRef(() => AcceptanceBatchEntryPage) }],
  template: `
    <page-header [title]="title" (back)="back()">
      @if (progress; as text) {
        <package-progress [text]="text" />
      }
      <ion-button startButtons aria-label="回到工作台" (click)="appCenter()">
        <ion-icon slot="icon-only" name="qv-close" />
      </ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      @if (parts.value?.area; as area) {
        <ng-container *ngComponentOutlet="area; inputs: { local, init }" />
      } @else if (parts.value?.panel; as panel) {
        <measure-batchs
          [local]="local"
          [init]="init"
          [checks]="checks"
          (selected)="selected($event)"
          (libSelected)="libSelected($event)"
        />
        <ng-template #checks let-data>
          <ng-container *ngComponentOutlet="panel; inputs: { data, local }" />
        </ng-template>
      } @else {
        <load-state [of]="parts" empty="" />
      }
    </ion-content>
  `,
})
export default class AcceptanceBatchEntryPage implements PanelHost, OnInit, OnDestroy {
  /** The package; its id is enough. */
  region!: { id: string; name?: string; parent?: { name: string } };
  /** What to begin with: a spot check, or a row of the upload list. */
  init?: SelectionInit & { batchId?: string };
  panelName: PanelName = Velmor.config.get('biz16384:panel') as PanelName;

  /**
   * Set in ngOnInit, before the template first renders, because the `progress` getter reads its
   * region id at once.
   */
  local!: LocalBiz16384;
  panel?: CheckPanel;
  title = '工序验收';

  /**
   * Only the chosen component's code is fetched, since the choices hold dynamic imports. A name
   * that is not in the table falls back to `new`. A choice fills either `panel` or `area`; the
   * other comes back undefined, and the template picks its branch by that.
   */
  readonly parts = loader(async () => {
    const { panel, area } = checkPanels[this.panelName] ?? checkPanels.new;
    return { panel: await panel?.(), area: await area?.() };
  });

  /**
   * Undefined while the parts load and when an area is shown, hence the optional calls below.
   */
  @ViewChild(MeasureBatchsTagsComponent) private readonly batchs?: MeasureBatchsTagsComponent;
  private readonly locals = new LocalBiz16384Packages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly transfers = inject(PackageTransfers);
  private choice?: BatchSelectEvent;
  /** The pile or part of `init`, until it has been picked for the user. */
  private partId?: string;

  ngOnInit(): void {
    const id = stageOf(this.region.id);
    this.local = this.locals.getItem(id);
    // When `init` has both ids, `real` wins over `regionId`.
    this.partId = this.init?.real ?? this.init?.regionId;
    this.parts.load();
    this.locals
      .find((project) => id.startsWith(project.id))
      .subscribe({
        // The project is found by its id being the beginning of the package's id, the package by
        // its full id among the children. If either is not there, the general title stays.
        // `project!` holds because a region can only come from a found project.
        next: (project) => {
          const region = project?.children.find((child) => child.id === id);
          if (region) this.title = project!.name + region.name;
        },
        error: Velmor.error(),
      });
  }

  ngOnDestroy(): void {
    // The flag sits on `local`, not on the page, so leaving with a batch open would otherwise keep
    // it set there.
    this.local.checkfull = false;
    this.batchs?.hack();
  }

  get progress(): string | undefined {
    return this.transfers.progress(this.locals, this.local.regionId);
  }

  libSelected(event: BatchSelectEvent): void {
    // A copy, so that later changes to the event object do not alter what markerLeft() repeats.
    this.choice = { ...event };
  }

  /** The batch of a pile or of a part opens without the way over the list or drawing of its works. */
  selected(data: BatchSelection): void {
    // The part is used up by the first selection, even if the check below then turns it down, so
    // later choices by the user are never overridden. It must lie inside the selected region: part
    // "AB1" fits region "AB", but not "AC".
    const { partId, local } = this;
    this.partId = undefined;
    if (!partId?.startsWith(data.event.region.id) || local.config.checks || local.config.saveBatchsAndMatter) return;
    local.regions.findAll().subscribe({
      next: (tree) => {
        const region = findRegionPath(partId, tree).find(({ id }) => id === partId);
        // Reading the tree takes time, and the user may have selected something else by then; the
        // marker must not land on a selection that is no longer shown.
        if (!region || data !== this.batchs?.data) return;
        // The part was not tapped on a drawing, so the marker carries no real position.
        data.marker = { id: partId, latlng: [0, 0], tag: { text: region.name, region } };
        local.mapSelected(data);
      },
      error: Velmor.error(),
    });
  }

  /** No other choice can be made while a batch is open. */
  panelWorks(isWorking: boolean): void {
    this.local.checkfull = isWorking;
    this.batchs?.workingChanged('map', isWorking);
  }

  /** The list or drawing begins anew: what it shows of the marker is not the batch that was saved. */
  markerLeft(): void {
    if (this.choice) this.batchs?.batchsSelected(this.choice);
  }

  /** One step back: from a batch to its list, from a marker to its drawing, and then out of the page. */
  back(): void {
    const { panel } = this;
    // An open batch is cancelled first. A marker counts as a step of its own only with
    // `config.checks`; without that setting the page closes directly.
    if (panel?.selectedEnd || (panel?.data.marker && this.local.config.checks)) panel.cancel();
    else this.leave(() => this.nav.close());
  }

  appCenter(): void {
    const leave = () => this.leave(() => this.nav.popTo(0));
    // With a batch open, leaving is handed to the panel as a callback and waits until the panel
    // calls it. Otherwise the user is asked first.
    if (this.panel?.selectedEnd) this.panel.cancel(false, leave);
    else askForWorkbench(this.dialogs).subscribe(leave);
  }

  private leave(go: () => void): void {
    const done = () => {
      Velmor.events.emit('offline:refresh', {});
      go();
    };
    // save() gets the rest as a callback, so the refresh event and the navigation come after it;
    // without a tags component there is nothing to wait for.
    if (this.batchs) this.batchs.save(done);
    else done();
  }
}
