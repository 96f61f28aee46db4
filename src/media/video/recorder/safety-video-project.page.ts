/*
 * Lists projects, unfolds one to its engineerings, and opens the people of an engineering. The
 * configured mode decides how projects are fetched: in one large query, in pages, or in pages
 * limited to a partner's own projects. Every fetch goes through narrowing, which adds nothing
 * except for a partner, where it first obtains the project ids. Searching filters the loaded rows,
 * except for a partner, whose text goes into a new query.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map, of, switchMap, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import type { RecorderEngineering, RecorderProject, RecorderProjectQuery } from '@app/api/v2/files/recorder.model';
import { VideoPlatform } from '@app/api/video-platform';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { pagedReport } from '@app/widgets/report/paged-report';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';

const PAGE_SIZE = 10;
/**
 * The page size when the list is not paged, so that a single query stands for the whole list.
 */
const ALL = 10000;

/** The projects whose people carry video recorders, each with its engineerings. */
@Component({
  selector: 'safety-video-project',
  imports: [
    IonButton,
    IonContent,
    LoadState,
    MoreRows,
    PageHeader,
    ReportPager,
    SearchFilterPipe,
    SlicePipe,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header title="工程选择">
      <velmor-searchbar belowTitle (outPut)="outs($event)" />
    </page-header>
    <ion-content>
      @let found = mode === 'partner' ? project.value : (project.value | searchFilter: search : ['projectName']);
      <div class="list">
        @for (one of found | slice: 0 : more.shown; track one.projectId) {
          @let isOpen = one === opened;
          <button class="row fold" [attr.aria-expanded]="isOpen" (click)="expand(one)">
            <span class="text">{{ one.projectName }}</span>
          </button>
          @if (isOpen) {
            @for (engineering of engineeringList.value; track engineering.gcid) {
              <div class="row engineering">
                <span class="text">{{ engineering.gcmc }}</span>
                <ion-button size="small" fill="outline" (click)="goto(engineering)">查看</ion-button>
              </div>
            }
            <load-state [of]="engineeringList" empty="暂无工程" />
          }
        }
      </div>
      <more-rows #more [of]="found.length" />
      <load-state [of]="project" [isEmpty]="!found.length" />
    </ion-content>
    @if (isPaged) {
      <report-pager [of]="project" />
    }
  `,
  styles: `
    .engineering {
      padding-left: 32px;
    }
  `,
})
export default class SafetyVideoProjectPage implements OnInit {
  /**
   * The template compares by identity, so the row is open only while this is the very object in
   * the list.
   */
  opened?: RecorderProject;
  search = '';

  /**
   * All projects at once, unless the configuration asks for pages: of the whole district ("paged"), or of the projects
   * on which the user's enterprise is a partner, which the platform then searches ("partner").
   */
  protected readonly mode: unknown = Velmor.config.get('recorder:projects');
  /**
   * Declared before project on purpose: fields are set up in order, and project takes its page
   * size from this one.
   */
  protected readonly isPaged = this.mode === 'paged' || this.mode === 'partner';

  /**
   * Unset until the partner's regions have been fetched once. A failed fetch leaves it unset, so
   * the next load asks again.
   */
  private projectIdList?: string[];
  private readonly api = inject(Api);
  private readonly platform = inject(VideoPlatform);
  private readonly nav = inject(Navigator);

  /**
   * The pager counts skipped rows, the platform counts pages from 1: skip 20 with a page size of
   * 10 gives currPage 3. The ids come first through switchMap, so when they can't be fetched the
   * projects are not asked for at all.
   */
  readonly project = pagedReport(
    (skip, pageSize) =>
      this.narrowing().pipe(
        switchMap((narrowing) => this.platform.projects({ pageSize, currPage: skip / pageSize + 1, ...narrowing })),
        map(({ records, total }) => ({ items: records, total })),
      ),
    this.isPaged ? PAGE_SIZE : ALL,
  );
  /**
   * Relies on opened being set, so it may only be loaded through expand, which sets it first.
   */
  readonly engineeringList = loader(() => this.platform.engineerings(this.opened!.projectId), []);

  ngOnInit(): void {
    this.project.load();
  }

  outs(text: string): void {
    this.search = text;
    // A partner's rows bypass the filter in the template, so only a new query can apply the text;
    // it starts from the first page. In the other modes the template filters by search itself.
    if (this.mode === 'partner') this.project.load();
  }

  expand(project: RecorderProject): void {
    this.opened = project;
    this.engineeringList.load();
  }

  goto(item: RecorderEngineering): void {
    this.nav.push(() => import('./camera-staff.page'), { item });
  }

  /** A partner's pages wait for his projects: asked without them, the platform would list those of others too. */
  private narrowing(): Observable<Pick<RecorderProjectQuery, 'projectName' | 'projectIdList'>> {
    // An empty object leaves the query with just its page and size when it is spread there.
    if (this.mode !== 'partner') return of({});
    // The search text is read when the ids arrive, and empty text is sent as undefined, that is,
    // without a name to search for.
    return this.partnerProjects().pipe(
      map((projectIdList) => ({ projectName: this.search || undefined, projectIdList })),
    );
  }

  /**
   * Gives the parent's id where a region has one, else its own: a region "stage" under "a" yields
   * "a". Two regions under one parent yield that id twice. The result is kept for later pages and
   * searches.
   */
  private partnerProjects(): Observable<string[]> {
    if (this.projectIdList) return of(this.projectIdList);
    return this.api.security.partnerRegion(Velmor.enterpriseId).pipe(
      map((regions) =>
        regions.map(({ regionParentSourceId, regionSourceId }) => regionParentSourceId || regionSourceId),
      ),
      tap((ids) => (this.projectIdList = ids)),
    );
  }
}
