/*
 * Shows the offline packages of the check and opens the check page for the region that is picked.
 * `local` serves both as the source of the screen and to ask `transfers` about a region before
 * opening it.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { LocalSixPercentPackages } from './local-six-percent-packages';

/** The offline packages of the dust-control check. */
@Component({
  selector: 'six-percent-inspection-list',
  imports: [PackageScreen],
  template: `
    <package-screen [local]="local" (selected)="goto($event)" />
  `,
})
export default class SixPercentInspectionListComponent {
  /**
   * Not used here, only handed on to the check page.
   */
  type?: number;

  readonly local = new LocalSixPercentPackages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);
  private readonly transfers = inject(PackageTransfers);

  /** A region has one check, which the page goes on with. */
  goto(region: OpenedRegion): void {
    // A region held by `transfers` isn't opened, since the check page would work on the same local
    // data. The object made here serves only this question; the page builds its own.
    if (this.transfers.holds(this.local.getItem(region.id))) return;
    this.nav.push(() => import('./six-percent-check.page'), { region, type: this.type });
  }
}
