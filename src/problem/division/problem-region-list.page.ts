/*
 * Lists the projects with their stages and, beside each, how many problems wait for a unit. The
 * regions are fetched first and shown at once, with the numbers of the previous load carried over
 * by rowsOf. Then count asks stage by stage, a few at a time, and countOf writes the results into
 * the very rows that are on display. A stage opens the list of its problems, and every return to
 * this page starts the round again.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { catchError, concat, concatMap, ignoreElements, map, mergeMap, of, range, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader, type Loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PullRefresh, type Refresher } from '@app/widgets/loading/pull-refresh.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';

interface Row extends Pick<Region, 'id' | 'name' | 'regionType'> {
  /** How many problems wait; missing until that is known. */
  flags?: number;
  /**
   * The last request for the number failed. For a project it means that at least one of its stages
   * did.
   */
  isFailed?: boolean;
  /** By the search. */
  hidden?: boolean;
  children: Row[];
}

/** How many stages are asked about at a time. */
const AT_ONCE = 6;

/** The numbers from before stand until the new ones come. */
function rowsOf(regions: Region[] = [], before: Row[] = []): Row[] {
  // Matched by id at both levels, so new or reordered regions do not take over a neighbour's
  // number. A region that was not there before starts without one.
  const known = new Map(before.map((row) => [row.id, row]));
  return regions.map(({ id, name, regionType, children }) => {
    const { flags, isFailed, children: stages } = known.get(id) ?? {};
    return { id, name, regionType, flags, isFailed, children: rowsOf(children, stages) };
  });
}

/** The projects and their stages, with the number of problems that wait for a responsible unit. */
@Component({
  selector: 'problem-region-list',
  imports: [
    IonContent,
    LoadState,
    MoreRows,
    PageHeader,
    PullRefresh,
    SearchFilterPipe,
    SlicePipe,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header title="分工配置">
      <velmor-searchbar belowTitle (outPut)="search = $event; more.restart()" />
    </page-header>
    <ion-content>
      <pull-refresh (pulled)="doRefresh($event)" />
      @let found = projects.value | searchFilter: search;
      <div class="list">
        @for (project of found | slice: 0 : more.shown; track project.id) {
          <button
            class="row fold"
            [id]="project.id"
            [attr.aria-expanded]="opened.has(project.id)"
            (click)="expand(project)"
          >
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
      <more-rows #more [of]="found.length" />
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
  /**
   * The pull gesture that is under way. It is completed when the projects arrive, without waiting
   * for the numbers.
   */
  private pull?: Refresher;

  /** The projects show at once, and the numbers as they come. */
  readonly projects: Loader<Row[]> = loader(
    () =>
      this.api.regions.query(Velmor.enterpriseId, Velmor.enterpriseId, RegionType.Project | RegionType.Stage).pipe(
        map((regions) => rowsOf(regions, this.projects.value)),
        tap(() => this.pull?.complete()),
        concatMap((rows) => concat(of(rows), this.count(rows))),
      ),
    [],
  );

  ionViewWillEnter(): void {
    this.doRefresh();
  }

  doRefresh(pull?: Refresher): void {
    // Entering the page passes nothing, which also drops the refresher of an earlier pull.
    this.pull = pull;
    this.projects.reload(pull);
  }

  expand({ id }: Row): void {
    // delete tells whether the id was there: if so the project is now closed, otherwise it is
    // added and opens.
    if (!this.opened.delete(id)) this.opened.add(id);
  }

  goto(project: Row, stage: Row): void {
    const params = { name: `${project.name}>${stage.name}`, regionId: stage.id };
    this.nav.push(() => import('./problem-division-change.component'), params);
  }

  /** Begins with the projects in sight. */
  private count(projects: Row[]): Observable<never> {
    // No request will ever touch a project without stages, so its number is settled here.
    for (const project of projects) if (!project.children.length) project.flags = 0;
    const waiting = projects.flatMap((project) => project.children.map((stage) => ({ project, stage })));
    const next = () => {
      // Looked up anew for each request, so the order follows the scrolling. With A1, A2 and B1
      // waiting and only B in sight, B1 goes first. If none is in sight, findIndex gives -1 and
      // the first of the list is taken.
      const place = waiting.findIndex(({ project }) => isInSight(project));
      return waiting.splice(Math.max(place, 0), 1)[0];
    };
    // The length is read before anything is removed from waiting, so there is one turn for each
    // stage. mergeMap calls next only when a place is free. The results are dropped because
    // countOf changes the rows in place, and an emitted value would replace the list.
    return range(waiting.length).pipe(
      mergeMap(() => this.countOf(next()), AT_ONCE),
      ignoreElements(),
    );
  }

  private countOf({ project, stage }: { project: Row; stage: Row }): Observable<unknown> {
    const batchType = Velmor.config.get('problemoff:batchtype');
    return this.api.regions.problemNum(Velmor.enterpriseId, stage.id, stage.regionType, batchType).pipe(
      tap((counts) => {
        stage.flags = counts.reduce((sum, { num }) => sum + num, 0);
        // Clears a failure that rowsOf carried over from the load before.
        stage.isFailed = false;
      }),
      catchError(() => of((stage.isFailed = true))),
      tap(() => {
        // Runs after a failure as well, since catchError turns it into a value, and one stage's
        // error does not stop the others. Stages without a number count as 0: 4, unknown and 3
        // make 7. A failed stage that had a number still adds the old one.
        project.flags = project.children.reduce((sum, { flags = 0 }) => sum + flags, 0);
        project.isFailed = project.children.some(({ isFailed }) => isFailed);
      }),
    );
  }
}

function isInSight({ id }: Row): boolean {
  // The row's button carries the project's id. A project that is not drawn has no element and is
  // not in sight, while one that is partly visible is: top -20 and bottom 24 passes.
  const place = document.getElementById(id)?.getBoundingClientRect();
  return !!place && place.bottom > 0 && place.top < innerHeight;
}
