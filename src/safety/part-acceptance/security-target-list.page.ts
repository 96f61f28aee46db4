/*
 * Lets the user pick a sub-item, lists the parts of the package with their state for it, and opens
 * the drawing of a chosen part. The sub-items load once at the start; the parts load on each
 * choice and again whenever the page is entered. `parts` keeps the full list, while `shown` is the
 * selection on screen that the state bar narrows.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { defer, map, tap } from 'rxjs';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { PlacePrintComponent } from '@app/widgets/display/place-print.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { AcceptStatusNavComponent } from '@app/widgets/tabs/accept-status-nav.component';
import { TitleChoice } from '@app/widgets/title-choice.component';
import { partsInState, readParts, type Part } from './accepted-parts';
import type { LocalSecurityAcceptance } from './local-security-acceptance';
import type { SubItem } from './point-entry.model';

/** The parts of a package, marked by whether they are accepted for the chosen sub-item. */
@Component({
  selector: 'security-target-list',
  imports: [AcceptStatusNavComponent, IonContent, LoadState, PageHeader, PlacePrintComponent, TitleChoice],
  template: `
    <page-header>
      <button titleContent titleChoice [attr.aria-expanded]="isDropped" (click)="drop()">
        {{ secItem?.name ?? '请选择分项' }}
      </button>
    </page-header>
    <ion-content>
      @if (isDropped) {
        <div class="list">
          @for (item of subItems.value; track item.id) {
            <button class="row" [class.selected]="item === secItem" (click)="activeTarget(item)">
              {{ item.name }}
            </button>
          }
        </div>
        <load-state [of]="subItems" empty="离线包中没有验收分项" />
      } @else if (secItem) {
        <accept-status-nav (change)="statusChange($event)" />
        @if (shown.length) {
          <place-print [header]="region.name" [list]="shown" (selected)="goTo($event)" />
        }
        <load-state
          [of]="parts"
          [isEmpty]="!shown.length"
          [empty]="parts.isEmpty ? '该区域下暂无部位' : '没有符合条件的部位'"
        />
      }
    </ion-content>
  `,
})
export default class SecurityTargetListPage implements OnInit {
  region!: PackageRegion;
  local!: LocalSecurityAcceptance;

  /**
   * Unset until the first choice. The loader of `parts` relies on it, so `parts` must not be
   * loaded before.
   */
  secItem?: SubItem;
  isDropped = true;
  shown: Part[] = [];

  /**
   * Takes the children of the first category; with no category the list is empty and the template
   * says so.
   */
  readonly subItems = loader<SubItem[]>(
    () => this.local.libraries.categories.findAll().pipe(map(([first]) => first?.children ?? [])),
    [],
  );
  readonly parts = loader(
    () =>
      defer(() => readParts(this.local, this.secItem!)).pipe(
        tap((parts) => {
          // A reload shows the full list, and the bar is set back to match it. The bar may be
          // absent, since the template renders it only while the choices are closed.
          this.shown = parts;
          this.stateBar?.writeValue('全部');
        }),
      ),
    [],
  );

  @ViewChild(AcceptStatusNavComponent) private readonly stateBar?: AcceptStatusNavComponent;
  private readonly nav = inject(Navigator);
  private readonly transfers = inject(PackageTransfers);

  ngOnInit(): void {
    this.subItems.load();
  }

  /** What was recorded on a drawing meanwhile shows. */
  ionViewWillEnter(): void {
    // Before a sub-item is chosen there is nothing to reload.
    if (this.secItem) this.parts.reload();
  }

  drop(): void {
    this.isDropped = !this.isDropped;
    // Opening the choices removes the state bar and its selection with it, so the list goes back
    // to all parts.
    this.shown = this.parts.value;
  }

  activeTarget(secItem: SubItem): void {
    // The old rows are cleared at once, because their states belong to the previous sub-item and
    // would be wrong while the new ones load.
    Object.assign(this, { secItem, isDropped: false, shown: [] });
    this.parts.load();
  }

  statusChange(state: string): void {
    // Filters the full list, not `shown`; otherwise switching from one state to another would
    // search the remains of the first.
    this.shown = partsInState(this.parts.value, state);
  }

  goTo(region: Part): void {
    const { local } = this;
    const secItem = this.secItem!;
    // The batch id is built from the same part and name as in `PartPoints`, so this looks at the
    // very batch that the drawing page will change. The page opens when `unlessHeld` emits; an
    // error goes to `notLoaded`.
    this.transfers.unlessHeld(local, local.batchs.get(local.getBatchId1(region, secItem.name))).subscribe({
      next: () => this.nav.push(() => import('./security-drawing-marker.page'), { local, region, secItem }),
      error: notLoaded(),
    });
  }
}
