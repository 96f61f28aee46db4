/*
 * Shows the regions' packages and opens the project list of the one selected. The package screen
 * works on the `local` given to it, and this page only turns its selection into navigation.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { LocalDangerousPackages } from '../store/local-dangerous-packages';

@Component({
  selector: 'dangerous-region-list',
  imports: [PackageScreen],
  template: `
    <package-screen [local]="local" (selected)="goto($event)" />
  `,
})
export default class DangerousRegionListPage {
  readonly local = new LocalDangerousPackages(inject(Api), Velmor.enterpriseId);

  private readonly nav = inject(Navigator);

  /**
   * Hands over the whole region, as the list opens its store by the id.
   */
  goto(region: OpenedRegion): void {
    this.nav.push(() => import('./dangerous-project-list.component'), { region });
  }
}
