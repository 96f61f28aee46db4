/*
 * Lists the libraries of one package by category and starts a new acceptance from the one that is
 * tapped. `ngOnInit` opens the region's local tables and then loads the list, in that order, since
 * the loader reads from those tables. A tap turns the library, the region and the current user's
 * role into a check input and pushes the check page with it.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin } from 'rxjs';
import { Api } from '@app/api/api';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { newCheckInput } from './check-input';
import { libraryGroups } from './library-groups';
import { LocalBiz524288 } from './store/local-biz524288';

/** What can be accepted in a package. Each tap begins an acceptance of its own. */
@Component({
  selector: 'dangerous-new-device-libraries',
  imports: [IonContent, LoadState, PageHeader],
  template: `
    <page-header title="安全验收" />
    <ion-content>
      @for (category of categories.value; track category.id) {
        <div class="sub-title">{{ category.name }}</div>
        <div class="list">
          @for (library of category.libraries; track library.id) {
            <button class="row arrow" (click)="goto(library)">
              <span class="text">{{ library.name }}</span>
            </button>
          }
        </div>
      }
      <load-state [of]="categories" empty="离线包中没有验收工序" />
    </ion-content>
  `,
})
export default class DangerousNewDeviceLibrariesPage implements OnInit {
  region!: PackageRegion;

  local!: LocalBiz524288;
  /**
   * The function reads `this.local` when the loading runs, so this field can be set up before the
   * tables exist. `forkJoin` waits for both reads and hands them to `libraryGroups` in this order,
   * categories first.
   */
  readonly categories = loader(
    () => forkJoin([this.local.libraries.categories.findAll(), this.local.libraries.findAll()], libraryGroups),
    [],
  );

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly auth = inject(AuthService);

  ngOnInit(): void {
    this.local = new LocalBiz524288(this.api, Velmor.enterpriseId, this.region.id);
    this.categories.load();
  }

  goto(library: LibraryRecord): void {
    const data = newCheckInput(
      this.local,
      this.region,
      library,
      this.auth.getRoleType(),
      this.auth.current()?.displayName,
    );
    // No `init` is passed, which tells the form that a missing record is normal here and not a
    // sign of a deleted acceptance.
    this.nav.push(() => import('./dangerous-new-device-check.page'), { data, region: { id: this.region.id } });
  }
}
