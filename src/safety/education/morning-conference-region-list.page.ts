/*
 * Lets the user pick a region in the package screen and opens the page for adding a talk there.
 * The package source is built once on init, the screen reads from it, and the picked region
 * travels on through the navigator.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';
import { LocalMorningConferencePackages } from './local-morning-conference-packages';

/** The regions in which talks before a shift are recorded. */
@Component({
  selector: 'morning-conference-region-list',
  imports: [PackageScreen],
  template: `
    <package-screen [local]="local" (selected)="goto($event)" />
  `,
})
export default class MorningConferenceRegionListPage implements OnInit {
  /** The key of the configuration that says which projects are offered. */
  filter?: string;

  local!: LocalMorningConferencePackages;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    // Built here and not in a field initializer, because `filter` is still undefined while the
    // fields are initialized. A later change of `filter` has no effect on it.
    this.local = new LocalMorningConferencePackages(this.api, Velmor.enterpriseId, this.filter);
  }

  goto(region: OpenedRegion): void {
    this.nav.push(() => import('./morning-add-new.component'), { region });
  }
}
