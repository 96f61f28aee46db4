/*
 * Shows the locally stored packages and leads on to two pages that are loaded on demand: a
 * selected region opens the batch entry, a pending one the list of what was recorded there.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { LocalBiz16384Packages } from '../store/local-biz16384-packages';

/** The offline packages of the procedure acceptance. */
@Component({
  selector: 'offline-packages',
  imports: [PackageScreen],
  template: `
    <package-screen
      title="工序验收"
      uploads="records"
      leaving=""
      [local]="local"
      [isPop]="isPop"
      (selected)="enter($event)"
      (pending)="review($event)"
    />
  `,
})
export default class OfflinePackagesPage {
  isPop?: boolean;

  /**
   * Bound to the enterprise id as it is when the page is created; a later change of enterprise
   * doesn't reach this instance.
   */
  readonly local = new LocalBiz16384Packages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);

  enter(region: OpenedRegion): void {
    this.nav.push(() => import('../entry/acceptance-batch-entry.page'), { region });
  }

  review(region: OpenedRegion): void {
    this.nav.push(() => import('./offline-region-targets.page'), { region });
  }
}
