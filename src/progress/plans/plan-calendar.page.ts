/*
 * Shows the plans of an enterprise's projects under construction as bars on a common scale of
 * months, loading ten projects at a time. The first request fetches the project list and keeps it
 * in built; later ones cut their part from that list and ask only for plans. Each part is joined
 * to the projects already loaded, and calendarOf then computes the scale and every bar anew.
 * Finally show moves the scroll position if the new scale begins elsewhere.
 */
import { afterNextRender, Component, ElementRef, inject, Injector, viewChild, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, map, of, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { ProjectStatus, type Project } from '@app/api/v2/organisation/region.model';
import { CompleteType, type PlanTask } from '@app/api/v2/progress/plan.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Velmor } from '@app/core/velmor';
import { textOn } from '@app/theme/contrast';
import { ChartLegend } from '@app/widgets/chart/chart-legend.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { pagedLoader } from '@app/widgets/loading/paged-loader';
import { ClosingHeader } from '../project/closing-header.component';
import { MonthHeader } from './month-header.component';
import { MonthScale } from './month-scale';
import { forEach, plansOf, provenStanding, type Plan } from './plan-tasks';
import { TaskPopup } from './task-popup.component';

/** How many are asked for at a time. */
const PROJECTS = 10;

const barColors = { onSchedule: '#018bf2', lagging: '#ff9e00', neither: '#e0e0e0' };

/** Neighbours lie in two lanes by turns, and what is overdue above all others. */
function barsOf(tasks: PlanTask[], scale: MonthScale) {
  return tasks.flatMap((task, position) => {
    // A task without a bar is left out but still counts in position, so the lanes follow the task
    // list and not the drawn bars.
    const bar = scale.expected(task);
    const fill = barColors[provenStanding(task, 'actualEndTime')];
    // An overdue task at position 3 gets level 103. This lifts it over the others as long as a
    // plan has at most 100 tasks.
    const level = position + (task.completeType === CompleteType.Overdue ? 100 : 0);
    return bar ? [{ ...bar, task, fill, text: textOn(fill), level, isUpper: position % 2 === 1 }] : [];
  });
}

interface PlannedProject {
  projectName: string;
  planTasks: Plan[];
}

function calendarOf(all: PlannedProject[]) {
  // Tasks of all projects go into one scale, so an added project can change the offsets of bars
  // computed before; that is why no bars are reused.
  const scale = new MonthScale(all.flatMap(({ planTasks }) => planTasks).flatMap(({ tasks }) => tasks));
  const projects = all.map(({ projectName, planTasks }) => ({
    projectName,
    plans: planTasks.map(({ planName, tasks }) => ({ planName, bars: barsOf(tasks, scale) })),
  }));
  return { scale, projects };
}

/** The plans of all projects of an enterprise on one scale of months. */
@Component({
  selector: 'plan-calendar',
  imports: [ChartLegend, ClosingHeader, IonContent, LoadState, MonthHeader, TaskPopup],
  templateUrl: './plan-calendar.page.html',
  styleUrls: ['./schedule.css', './plan-calendar.page.css'],
})
export default class PlanCalendarPage implements OnInit {
  enterprise = Velmor.enterpriseId;

  readonly badgeColors = { onSchedule: '#108ee9', lagging: '#ff9e00', neither: '#3fbb8e' };
  readonly labels = ['计划最早开始时间：', '计划最晚完成时间：', '实际最早开始时间：', '实际最晚完成时间：'];
  readonly legend = [
    { label: '按期完成', color: barColors.onSchedule },
    { label: '滞后', color: barColors.lagging },
    { label: '未完成', color: barColors.neither },
  ];

  private readonly api = inject(Api);

  /** Only the answer about a project tells whether it has plans. */
  readonly projects = pagedLoader<PlannedProject>((skip, limit) => {
    const { UnderConstruction } = ProjectStatus;
    const asked = listOf(this.api.regions.projects(this.enterprise, null, null, UnderConstruction));
    // With skip 10 and limit 10 this takes entries 10 to 19 of the kept list. Projects without
    // plans are filtered out afterwards, so a part can hold fewer items than the limit, while
    // totalNum still counts them. The part has not reached the loader when show runs, hence the
    // joining by hand.
    return (skip ? of(this.built) : asked).pipe(
      tap((built) => (this.built = built)),
      concatMap((built) => forEach(built.slice(skip, skip + limit), (project) => this.withPlans(project))),
      map((part) => part.filter(({ planTasks }) => planTasks.length)),
      tap((part) => this.show([...(skip ? this.projects.value : []), ...part])),
      map((items) => ({ items, totalNum: this.built.length })),
    );
  }, PROJECTS);
  calendar?: ReturnType<typeof calendarOf>;

  /** The projects under construction. */
  private built: Project[] = [];
  private readonly schedule = viewChild<ElementRef<HTMLElement>>('schedule');
  /**
   * show runs inside a stream, outside any injection context, so afterNextRender must be given an
   * injector.
   */
  private readonly injector = inject(Injector);

  ngOnInit(): void {
    this.projects.load();
  }

  private withPlans({ id, name, aliasName }: Project) {
    return plansOf(this.api, { projectId: id }).pipe(
      map((planTasks) => ({ projectName: aliasName || name, planTasks })),
    );
  }

  /** Further projects may begin earlier: what is in sight stays where it is. */
  private show(projects: PlannedProject[]): void {
    // Has to be read before the next line replaces the calendar.
    const before = this.calendar?.scale;
    this.calendar = calendarOf(projects);
    const shift = before ? this.calendar.scale.start(before) : 0;
    // The scroll position is changed only after rendering, because the browser would limit it to
    // the width of the old content.
    if (shift)
      afterNextRender(
        { write: () => (this.schedule()!.nativeElement.scrollLeft += shift) },
        { injector: this.injector },
      );
  }
}
