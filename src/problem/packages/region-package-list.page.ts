/*
 * Shows the package list of one business and opens the package that the user selects. The business
 * decides which local store the screen works on, and it is passed on to the opened page so that
 * both work for the same one.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import { Navigator } from '@app/core/navigator';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { problemPackages, type ProblemBusiness } from './problem-packages';

/** The offline packages of a business that records problems. */
@Component({
  selector: 'region-package-list',
  imports: [PackageScreen],
  template: `
    <package-screen [local]="local" [isPop]="isPop" [current]="current" (selected)="open($event)" />
  `,
})
export default class RegionPackageListPage implements OnInit {
  batchType: ProblemBusiness = BatchType.DailyInspection;
  isPop?: boolean;
  current?: string;

  local!: LocalPackages;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    // Built here and not in a field initializer, which would run before a caller could set
    // `batchType` and so would see just the default.
    this.local = problemPackages(this.batchType, this.api);
  }

  open(region: OpenedRegion): void {
    this.nav.push(() => import('./region-package.page'), { batchType: this.batchType, region });
  }
}
