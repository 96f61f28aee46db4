/*
 * Lists projects under construction and leads on to a project's page, to the map or, by a search,
 * to a further list of the same kind. `ngOnInit` settles from the user's role which company the
 * list stands for and then loads; `isListed` narrows the answer to that company when it arrives.
 * The opener supplies both target pages, and a further list gets them handed on.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { enterpriseOf } from '@app/api/region-ids';
import { ProjectStatus, type Project } from '@app/api/v2/organisation/region.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator, type PageSource } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import { MoreRows } from '../loading/more-rows.component';
import { PageHeader } from '../page-header.component';
import { openPicker } from '../picker/open-picker';
import type { CompanyEntry } from './company-entries';

interface Company {
  id: string;
  aliasName: string;
  cid?: string;
}

/** Roles above it belong to the developer, who sees companies and the map. */
const HIGHEST_PARTNER_ROLE = 4;

/** The projects under construction, of one company when it is given. */
@Component({
  selector: 'company-project-list',
  imports: [IonButton, IonContent, IonIcon, LoadState, MoreRows, PageHeader, SlicePipe],
  template: `
    <page-header title="首页">
      <ion-button aria-label="刷新" (click)="refresh()">
        <ion-icon slot="icon-only" name="qv-refresh"></ion-icon>
      </ion-button>
      @if (isDeveloper) {
        <ion-button aria-label="地图" (click)="goMap()">
          <ion-icon slot="icon-only" name="qv-map"></ion-icon>
        </ion-button>
      }
      <ion-button aria-label="搜索" (click)="search()">
        <ion-icon slot="icon-only" name="qv-search"></ion-icon>
      </ion-button>
    </page-header>
    <ion-content>
      <div class="list">
        @for (project of listitem.value | slice: 0 : more.shown; track project.id) {
          <button class="row arrow" (click)="gocompanydetail(project)">
            <span class="text">{{ project.aliasName || project.name }}</span>
          </button>
        }
      </div>
      <more-rows #more [of]="listitem.value.length"></more-rows>
      <load-state [of]="listitem" />
    </ion-content>
  `,
})
export default class CompanyProjectListPage implements OnInit {
  /**
   * The company that limits the list. It counts for developers; for other roles `ngOnInit` drops
   * it.
   */
  item?: Company;
  /** The pages that the list leads to: one project's, and the map of all. */
  projectPage!: PageSource<any>;
  mapPage!: PageSource<any>;

  /**
   * What the project page is told about the company. It is filled for each role, while the filter
   * goes by `item`.
   */
  data!: Company;

  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  /**
   * Read once, when the page is created: role 4 gives false, role 5 true.
   */
  readonly isDeveloper = this.auth.getRoleType() > HIGHEST_PARTNER_ROLE;

  /**
   * The filter reads `item` when the projects arrive, so `item` has to be settled before the first
   * load.
   */
  readonly listitem = loader(
    () =>
      listOf(
        this.api.regions.projects(Velmor.enterpriseId, undefined, 'extends', ProjectStatus.UnderConstruction),
      ).pipe(map((projects) => projects.filter((project) => this.isListed(project)))),
    [],
  );

  ngOnInit(): void {
    // Needs a signed-in user; without one the destructuring throws.
    const { id, name, aliasName } = this.auth.current()!.enterprise;
    if (!this.isDeveloper) this.item = undefined;
    this.data = this.isDeveloper
      ? (this.item ?? { id, aliasName: aliasName || name })
      : { id: Velmor.enterpriseId, aliasName: '项目列表' };
    this.refresh();
  }

  refresh(): void {
    this.listitem.reload();
  }

  gocompanydetail(project: Project): void {
    this.nav.root.push(this.projectPage, { project, extra: { item: this.data, type: 'list' } });
  }

  goMap(): void {
    this.nav.push(this.mapPage);
  }

  /**
   * The length of the chosen id decides where to go: up to 10 characters, as in STUVK01001, open a
   * further list limited to that id, 11 to 15 a project's page. A longer id opens nothing. The
   * project page gets just the ids and the name here, not the full record that `gocompanydetail`
   * hands over.
   */
  search(): void {
    openPicker(this.nav, 'CompanyProjectSelectPage', {}).subscribe(({ id, name }: CompanyEntry) => {
      const item = { cid: enterpriseOf(id), aliasName: name, id };
      // Both pages go along, since the new list could not open a project or the map without them.
      const { projectPage, mapPage } = this;
      if (id.length <= 10) this.nav.push(CompanyProjectListPage, { item, projectPage, mapPage });
      else if (id.length <= 15) this.nav.root.push(projectPage, { project: item, type: 'list' });
    });
  }

  /**
   * Ids are nested by prefix: a project STUVK0100100001 is listed for the company STUVK01001 and
   * for the region STUVK01 as well.
   */
  private isListed({ id, extend, status }: Project): boolean {
    return !!extend && status === ProjectStatus.UnderConstruction && id.startsWith(this.item?.id ?? '');
  }
}
