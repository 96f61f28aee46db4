/*
 * Lists the enterprise's tasks under foldable project headings and narrows them by a search text
 * and by picked projects. Each load sends its tasks through narrow(), which rebuilds the groups
 * from the query and the picked projects. A new search or choice runs narrow() again on the tasks
 * already loaded, without a request. The filter button fetches the project list, opens a picker on
 * it and hands the answer to choose().
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, map, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { ProjectStatus, RegionType } from '@app/api/v2/organisation/region.model';
import type { SpecialTaskGroup } from '@app/api/v2/safety/special-check.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { PinyinService } from '@app/widgets/search/pinyin.service';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { projectChoices, taskGroups, type ProjectChoice, type TaskGroup } from './task-groups';

const batchType = BatchType.SpecialInspectionPlan;

/** The special inspections of the enterprise, project by project. */
@Component({
  selector: 'special-inspection-report',
  imports: [IonButton, IonContent, IonIcon, LoadState, PageHeader, VelmorSearchbarComponent],
  template: `
    <page-header title="专项检查报表">
      <ion-button aria-label="筛选" (click)="filter()"><ion-icon slot="icon-only" name="qv-filter" /></ion-button>
      <velmor-searchbar belowTitle (outPut)="outs($event)" />
    </page-header>
    <ion-content>
      @for (project of selectItems; track project.id) {
        <div class="chips">
          <button class="chip selected" [attr.aria-label]="'清除筛选：' + project.name" (click)="choose([])">
            {{ project.name }}
            <ion-icon name="qv-close" />
          </button>
        </div>
      }
      @for (group of groups; track group.id) {
        <div class="list">
          <button class="row fold" [attr.aria-expanded]="!folded[group.id]" (click)="expand(group)">
            <span class="text">
              <b>{{ group.regionName }}</b>
            </span>
          </button>
          @if (!folded[group.id]) {
            @for (task of group.children; track task.id) {
              <button class="row arrow task" (click)="gotoReport(task)">
                <span class="text">{{ task.taskName }}</span>
              </button>
            }
          }
        </div>
      }
      <load-state [of]="tasks" [isEmpty]="!groups.length" />
    </ion-content>
  `,
  styles: `
    .task {
      padding-left: calc(2 * var(--gap));
    }
  `,
})
export default class SpecialInspectionReportPage {
  /** What the search and the filter leave. */
  groups: TaskGroup[] = [];
  selectItems: ProjectChoice[] = [];
  /**
   * Keyed by project id and kept apart from the groups, because narrow() builds new group objects
   * each time and a flag on them would be lost. An id that is missing here means unfolded.
   */
  readonly folded: Record<string, boolean> = {};

  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);
  private readonly pinyin = inject(PinyinService);
  private readonly destroyed = inject(DestroyRef);
  private query = '';
  /**
   * Set by the first answer that projectList() gets, then reused as long as the page lives.
   */
  private projects?: ProjectChoice[];

  /**
   * The fresh tasks are handed to narrow() as an argument, so the groups don't depend on when the
   * loader stores its value.
   */
  readonly tasks = loader(
    () => this.api.safe.querySpecialTaskGroups(Velmor.enterpriseId, batchType).pipe(tap((tasks) => this.narrow(tasks))),
    [],
  );

  /**
   * Ionic calls this on each entry, also when the user comes back from a report that was pushed on
   * top, so the list is fetched anew then.
   */
  ionViewWillEnter(): void {
    this.tasks.reload();
  }

  expand({ id }: TaskGroup): void {
    this.folded[id] = !this.folded[id];
  }

  gotoReport({ id, taskName }: TaskGroup['children'][number]): void {
    this.nav.push(() => import('./special-examination-report.page'), { id, taskName, batchType });
  }

  outs(query: string): void {
    this.query = query;
    this.narrow();
  }

  /**
   * The picker opens once the list is there and starts with the present choice. takeUntilDestroyed
   * stands before concatMap, so destroying the page ends the wait for the list but doesn't cut off
   * a picker that is already open.
   */
  filter(): void {
    const { selectItems } = this;
    this.projectList()
      .pipe(
        takeUntilDestroyed(this.destroyed),
        concatMap((list) => openPicker(this.nav, 'ReportListSelectPage', { title: '项目选择', list, selectItems })),
      )
      .subscribe({ next: (chosen) => this.choose(chosen), error: notLoaded() });
  }

  /**
   * Replaces the whole choice instead of adding to it. The chip's button passes an empty array,
   * which lifts the filter.
   */
  choose(projects: ProjectChoice[]): void {
    this.selectItems = projects;
    this.narrow();
  }

  private projectList(): Observable<ProjectChoice[]> {
    // An empty list counts as loaded too, since an empty array is truthy.
    if (this.projects) return of(this.projects);
    // The region types are bit flags, so one query can ask for both.
    const types = RegionType.Project | RegionType.Stage;
    return this.api.regions.query(Velmor.enterpriseId, null, types, null, ProjectStatus.UnderConstruction).pipe(
      this.dialogs.loading(),
      map((regions) => (this.projects = projectChoices(regions ?? []))),
    );
  }

  /**
   * The search tests task names and runs before the grouping, so a project without a matching task
   * gets no heading at all. The default argument serves the calls from outs() and choose(), which
   * work on the loaded tasks.
   */
  private narrow(tasks: SpecialTaskGroup[] = this.tasks.value): void {
    const { query, selectItems } = this;
    const found = (tasks ?? []).filter(({ taskName }) => !query || this.pinyin.matches(taskName, query));
    // An empty choice lets each group pass. With tasks in regions A and B and only B picked, the
    // group of B is left, because a group's id is its region's id.
    this.groups = taskGroups(found).filter(({ id }) => !selectItems.length || selectItems.some((one) => one.id === id));
  }
}
