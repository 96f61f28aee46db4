import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { catchError, concat, concatMap, ignoreElements, map, merge, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PullRefresh, type Refresher } from '@app/widgets/loading/pull-refresh.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';

interface Row extends Pick<Region, 'id' | 'name' | 'regionType'> {
  /** How many problems wait; missing until that is known. */
  flags?: number;
  isFailed?: boolean;
  /** By the search. */
  hidden?: boolean;
  children: Row[];
}

const rowOf = ({ id, name, regionType, children }: Region): Row => ({
  id,
  name,
  regionType,
  children: (children ?? []).map(rowOf),
});

/** The projects and their stages, with the number of problems that wait for a responsible unit. */
@Component({
  selector: 'problem-region-list',
  imports: [IonContent, LoadState, PageHeader, PullRefresh, SearchFilterPipe, VelmorSearchbarComponent],
  template: `
    <page-header title="分工配置"><velmor-searchbar belowTitle (outPut)="search = $event" /></page-header>
    <ion-content>
      <pull-refresh (pulled)="doRefresh($event)" />
      @let found = projects.value | searchFilter: search;
      <div class="list">
        @for (project of found; track project.id) {
          <button class="row fold" [attr.aria-expanded]="opened.has(project.id)" (click)="expand(project)">
            <b class="text">{{ project.name }}</b>
            <span class="number" [class.waits]="project.flags">
              {{ project.isFailed ? '加载失败' : project.flags }}
            </span>
          </button>
          @for (stage of opened.has(project.id) ? project.children : []; track stage.id) {
            @if (!stage.hidden) {
              <button class="row arrow stage" (click)="goto(project, stage)">
                <span class="text">{{ stage.name }}</span>
                <span class="number" [class.waits]="stage.flags">{{ stage.isFailed ? '加载失败' : stage.flags }}</span>
                <span class="status review">查看</span>
              </button>
            }
          }
        }
      </div>
      <load-state [of]="projects" [isEmpty]="!found.length" [empty]="search ? '没有匹配的项目' : '暂无项目'" />
    </ion-content>
  `,
  styles: `
    .stage {
      padding-left: 32px;
    }
    .number {
      color: var(--text-soft);
    }
    .waits {
      color: var(--red);
      font-weight: 600;
    }
  `,
})
export default class ProblemRegionListPage {
  search = '';
  /** The ids of the projects that show their stages. */
  readonly opened = new Set<string>();

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private pull?: Refresher;

  /** The projects show at once, and the numbers as they come. */
  readonly projects = loader(
    () =>
      this.api.regions.query(Velmor.enterpriseId, Velmor.enterpriseId, RegionType.Project | RegionType.Stage).pipe(
        map((regions) => regions.map(rowOf)),
        tap(() => this.pull?.complete()),
        concatMap((rows) => concat(of(rows), merge(...rows.map((row) => this.count(row))))),
      ),
    [],
  );

  ionViewWillEnter(): void {
    this.doRefresh();
  }

  doRefresh(pull?: Refresher): void {
    this.pull = pull;
    this.projects.reload(pull);
  }

  expand({ id }: Row): void {
    if (!this.opened.delete(id)) this.opened.add(id);
  }

  goto(project: Row, stage: Row): void {
    const params = { name: `${project.name}>${stage.name}`, regionId: stage.id };
    this.nav.push(() => import('./problem-division-change.component'), params);
  }

  private count(project: Row): Observable<never> {
    const batchType = Velmor.config.get('problemoff:batchtype');
    if (!project.children.length) project.flags = 0;
    const ofStage = (stage: Row) =>
      this.api.regions.problemNum(Velmor.enterpriseId, stage.id, stage.regionType, batchType).pipe(
        tap((counts) => {
          stage.flags = counts.reduce((sum, { num }) => sum + num, 0);
          project.flags = (project.flags ?? 0) + stage.flags;
        }),
        catchError(() => of((stage.isFailed = project.isFailed = true))),
      );
    return merge(...project.children.map(ofStage)).pipe(ignoreElements());
  }
}
