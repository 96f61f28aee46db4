/*
 * Shows the offline packages on the shared package screen and opens the acceptance list for the
 * region that the user picks. The acceptance list also opens this page as a modal to change its
 * region.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { LocalMaterialPackages } from '../store/local-material-packages';

/** The offline packages in which deliveries of materials are accepted. */
@Component({
  selector: 'material-region-list',
  imports: [PackageScreen],
  template: `
    <package-screen
      uploads="records"
      [local]="local"
      [isPop]="isPop"
      [current]="current"
      (selected)="goto($event)"
      (pending)="goto($event)"
    />
  `,
})
export default class MaterialRegionListPage {
  /**
   * Set by the acceptance list for its modal, along with the id of the region open there.
   */
  isPop?: boolean;
  current?: string;

  readonly local = new LocalMaterialPackages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);

  goto(region: OpenedRegion): void {
    // The list reads region in its ngOnInit, so it has to come with the push.
    this.nav.push(() => import('./material-acceptance-list.page'), { region });
  }
}
