import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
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
  type?: number;

  readonly local = new LocalSixPercentPackages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);
  private readonly transfers = inject(PackageTransfers);

  /** An upload would take the check and its photos away from under the page. */
  goto(region: OpenedRegion): void {
    if (this.transfers.progress(this.local, region.id)) return toast('正在传输，请稍候');
    this.nav.push(() => import('./six-percent-check.page'), { region, type: this.type });
  }
}
