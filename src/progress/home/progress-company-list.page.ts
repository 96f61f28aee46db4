/*
 * Lists the companies of the site and leads from them, or from a search, to the project pages.
 * Each refresh runs the loader, which asks for the enterprise tree and flattens it with
 * `companiesOf`; the template draws the loader's value. A tapped company and a found one both end
 * in `gocompanydetail`, while a found project goes straight to its own page.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map, of, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { enterpriseOf, projectOf } from '@app/api/region-ids';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import type { NamedProject } from '../project/named-project.model';
import { companiesOf } from './home-markers';

/**
 * Handed on as functions, so the import runs when a page is called for and not when this one
 * loads.
 */
const projectPage = () => import('../project/progress-project.page');
const mapPage = () => import('./app-home.component');

/** The companies of the site, each of which leads to its projects. */
@Component({
  selector: 'progress-company-list',
  imports: [IonButton, IonContent, IonIcon, LoadState, PageHeader],
  template: `
    <page-header title="首页">
      <ion-button aria-label="刷新" (click)="refresh()"><ion-icon slot="icon-only" name="qv-refresh" /></ion-button>
      <ion-button aria-label="地图" (click)="goMap()"><ion-icon slot="icon-only" name="qv-map" /></ion-button>
      <ion-button aria-label="搜索" (click)="search()"><ion-icon slot="icon-only" name="qv-search" /></ion-button>
    </page-header>
    <ion-content class="plain">
      <div class="list">
        @for (company of dataname.value; track company.id) {
          <button class="row arrow" (click)="gocompanydetail(company)">
            <span class="text">{{ company.aliasName || company.name }}</span>
          </button>
        }
      </div>
      <load-state [of]="dataname" empty="暂无公司" />
    </ion-content>
  `,
})
export default class ProgressCompanyListPage implements OnInit {
  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly nav = inject(Navigator);

  readonly dataname = loader(() => {
    // Without a user nothing is asked for, and the list is empty.
    if (!this.auth.current()) return of([]);
    // Just the first enterprise of the answer is taken as the top of the tree; an empty answer
    // gives no companies. The `tap` reports an error without swallowing it, so the loader gets it
    // too.
    return listOf(this.api.enterprises.query(Velmor.enterpriseId, null, null, true)).pipe(
      map(([top]) => companiesOf(top)),
      tap({ error: (error) => Velmor.events.emit('error:request', { error }) }),
    );
  }, []);

  ngOnInit(): void {
    this.refresh();
  }

  refresh(): void {
    this.dataname.load();
  }

  gocompanydetail({ id, name = '', aliasName }: NamedProject): void {
    // An empty alias falls back to the name, and a missing name to an empty string.
    const item = { id, cid: enterpriseOf(id), aliasName: aliasName || name };
    this.nav.push(() => import('@app/widgets/project/company-project-list.page'), { item, projectPage, mapPage });
  }

  goMap(): void {
    this.nav.push(mapPage);
  }

  search(): void {
    openPicker(this.nav, 'CompanyProjectSelectPage', {}).subscribe(({ id, name, aliasName }: NamedProject) => {
      const found = { cid: enterpriseOf(id), aliasName: aliasName || name, id, name };
      // The id alone tells what was picked: one that `enterpriseOf` leaves unchanged is a company,
      // one that `projectOf` leaves unchanged a project. Another id opens nothing.
      if (id === enterpriseOf(id)) this.gocompanydetail(found);
      else if (id === projectOf(id)) this.nav.root.push(projectPage, { project: found, type: 'list' });
    });
  }
}
