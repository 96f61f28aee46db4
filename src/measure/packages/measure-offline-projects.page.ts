/*
 * Lists the packages through the shared package screen and leads on from there. A selected package
 * opens its measurement, a pending one the list of its records. Both get the region as the screen
 * hands it over.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { LocalBiz1MeasurePackages } from '../store/local-biz1-measure-packages';

/** The offline packages of the actual measurement. */
@Component({
  selector: 'measure-offline-projects',
  imports: [PackageScreen],
  template: `
    <package-screen
      title="实测实量"
      uploads="records"
      [local]="local"
      [isPop]="isPop"
      [current]="current"
      (selected)="enter($event)"
      (pending)="review($event)"
    />
  `,
})
export default class MeasureOfflineProjectsPage {
  /** The page answers with the tapped package and opens nothing. */
  isPop?: boolean;
  /**
   * The id of the package that is open behind this page, given when it is shown as a modal.
   */
  current?: string;

  /**
   * The store handed to the screen; the pages opened from here make their own.
   */
  readonly local = new LocalBiz1MeasurePackages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);

  enter(region: OpenedRegion): void {
    this.nav.push(() => import('./measure-offline-region.page'), { region });
  }

  review(region: OpenedRegion): void {
    this.nav.push(() => import('./offline-target-list.page'), { region });
  }
}
