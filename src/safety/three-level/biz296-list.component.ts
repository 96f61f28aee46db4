import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { Api } from '@app/api/api';
import { isPicketCheck } from '@app/core/inspections/picket-checks';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { LocalBizTypePackages } from './local-biz-type-packages';

/** The packages of one type of inspection. */
@Component({
  selector: 'biz296-list-component',
  imports: [PackageScreen],
  template: `
    <package-screen [local]="local" leaving="three-level-inspection-offline:refresh" (selected)="goto($event)" />
  `,
})
export default class Biz296ListComponent implements OnInit, OnDestroy {
  type!: number;
  /** With it, the inspection records where each photo was taken. */
  config?: unknown;

  local!: LocalBizTypePackages;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly transfers = inject(PackageTransfers);

  ngOnInit(): void {
    this.local = new LocalBizTypePackages(this.api, Velmor.enterpriseId, this.type);
  }

  /** The workbench marks its tiles, also when a form leads straight back to it. */
  ngOnDestroy(): void {
    Velmor.events.emit('offline:refresh', {});
  }

  /** A region has one inspection, which the page goes on with; a picket check that runs is in no upload. */
  goto(region: OpenedRegion): void {
    if (!isPicketCheck(this.type) && this.transfers.holds(this.local.getItem(region.id, region))) return;
    this.nav.push(() => import('./three-level-inspection.page'), { region, type: this.type, config: this.config });
  }
}
