import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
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

  ngOnInit(): void {
    this.local = new LocalBizTypePackages(this.api, Velmor.enterpriseId, this.type);
  }

  /** The workbench marks its tiles, also when a form leads straight back to it. */
  ngOnDestroy(): void {
    Velmor.events.emit('offline:refresh', {});
  }

  goto(region: OpenedRegion): void {
    this.nav.push(() => import('./three-level-inspection.page'), { region, type: this.type, config: this.config });
  }
}
