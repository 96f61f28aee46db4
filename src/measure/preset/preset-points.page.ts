/*
 * Shows the packages for measuring points in the shared package screen and opens the placing page
 * for the one selected.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { LocalMeasurePointPackages } from '../store/local-measure-point-packages';

/** The offline packages in which points are set in advance. */
@Component({
  selector: 'preset-points',
  imports: [PackageScreen],
  template: `
    <package-screen title="预设点位" [local]="local" (selected)="goto($event)" />
  `,
})
export default class PresetPointsPage {
  readonly local = new LocalMeasurePointPackages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);

  goto(region: PackageRegion): void {
    // The page's code is loaded when it is first opened. It takes region under this name and
    // builds its own store from the region's id.
    this.nav.push(() => import('./measure-batchs-point.component'), { region });
  }
}
