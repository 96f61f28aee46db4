/*
 * Lists the packages for the current enterprise and opens the list of parts for the one chosen.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { LocalSecurityAcceptancePackages } from './local-security-acceptance-packages';

/** The packages in which parts are accepted on their drawings. */
@Component({
  selector: 'security-project-list',
  imports: [PackageScreen],
  template: `
    <package-screen title="项目列表" [local]="local" (selected)="goto($event)" />
  `,
})
export default class SecurityProjectListPage {
  readonly local = new LocalSecurityAcceptancePackages(inject(Api), Velmor.enterpriseId);

  private readonly nav = inject(Navigator);

  goto(region: PackageRegion): void {
    // `getItem` yields the store of the chosen package. It is passed along with the region, and
    // the target list hands the same object on to the drawing page, so both work on the same
    // tables.
    this.nav.push(() => import('./security-target-list.page'), { region, local: this.local.getItem(region.id) });
  }
}
