/*
 * Starts the offline acceptance of equipment from the list of packages. The package screen does
 * the listing and hands back a region: a selected one leads to its libraries, a pending one to its
 * records. The button leads to the separate pages for parts and needs no region.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Api } from '@app/api/api';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { LocalBiz524288Packages } from './store/local-biz524288-packages';

/** The packages in which equipment is accepted, and the way to the acceptance of parts on their drawings. */
@Component({
  selector: 'dangerous-new-device-offline',
  imports: [IonButton, PackageScreen],
  template: `
    <package-screen
      title="安全验收"
      uploads="package"
      [local]="local"
      (selected)="goto($event)"
      (pending)="showRecords($event)"
    >
      <ion-button (click)="acceptParts()">部位验收</ion-button>
    </package-screen>
  `,
})
export default class DangerousNewDeviceOfflinePage {
  /**
   * `inject` works here because field initialisers run in Angular's injection context; the same
   * call inside a click handler would throw.
   */
  readonly local = new LocalBiz524288Packages(inject(Api), Velmor.enterpriseId);

  private readonly nav = inject(Navigator);

  goto(region: PackageRegion): void {
    this.nav.push(() => import('./dangerous-new-device-libraries.page'), { region });
  }

  showRecords(region: PackageRegion): void {
    this.nav.push(() => import('./offline-records.page'), { region });
  }

  acceptParts(): void {
    this.nav.push(() => import('../part-acceptance/security-project-list.page'));
  }
}
