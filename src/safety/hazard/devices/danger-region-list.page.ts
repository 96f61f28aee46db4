/*
 * Lists the hazard patrol's packages for the current enterprise in the shared package screen and
 * opens the scan page for the region picked there.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { LocalDangerPackages } from '../store/local-danger-packages';

/** The packages of the hazard patrol. */
@Component({
  selector: 'danger-region-list',
  imports: [PackageScreen],
  template: `
    <package-screen [local]="local" (selected)="goto($event)" />
  `,
})
export default class DangerRegionListPage {
  readonly local = new LocalDangerPackages(inject(Api), Velmor.enterpriseId);

  private readonly nav = inject(Navigator);

  /**
   * Passes on the region alone; the scan page gets its own local store from the region's id.
   */
  goto(region: OpenedRegion): void {
    this.nav.push(() => import('./safe-device-scan.page'), { region });
  }
}
