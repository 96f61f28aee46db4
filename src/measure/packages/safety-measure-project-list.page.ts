/*
 * Lists the enterprise's packages and opens the chosen one in the home page of the measurement.
 * The store lives as long as this component.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { LocalBiz512MeasurePackages } from '../store/local-biz512-measure-packages';

/** The offline packages of the safety measurement. */
@Component({
  selector: 'safety-measure-project-list',
  imports: [PackageScreen],
  template: `
    <package-screen title="项目列表" [local]="local" (selected)="goto($event)" />
  `,
})
export default class SafetyMeasureProjectListPage {
  readonly local = new LocalBiz512MeasurePackages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);

  goto(region: PackageRegion): void {
    // The object's key must match the `region` field of the home page, which reads its id in
    // `ngOnInit`; the page's code is loaded on demand.
    this.nav.push(() => import('./safety-measure-home.page'), { region });
  }
}
