/*
 * Shows the problems of the task it was given under tabs with counts, and opens the page that
 * suits the role and the problem's state. One load feeds both the rows and the counts. The service
 * yields the problems first without and then with thumbnails, so the list can be used before the
 * pictures are there. Entering the page reloads it, while the tab that was selected stays.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { tap } from 'rxjs';
import {
  CheckTaskProblemState as State,
  type CheckTask,
  type CheckTaskProblem,
} from '@app/api/v2/safety/check-task.model';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { PreloadImageComponent } from '@app/media/viewer/preload-image.component';
import { loader } from '@app/widgets/loading/loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { StateTabs, type StateTab } from '@app/widgets/tabs/state-tabs.component';
import { CheckTaskApi } from './check-task-api';
import { CheckTaskProblemStatePipe } from './check-task-problem-state.pipe';
import { isReadOnly, rectifies, remainingTime } from './check-task-rules';

/**
 * The states are single bits, so one tab can stand for two of them: 1 | 2 = 3 takes in the
 * problems to rectify and the planned ones.
 */
const OPEN = State.ToRectify | State.Planned;

/**
 * The first tab must remain the open one, as the template shows the deadline under the value of
 * states[0].
 */
const TABS: StateTab[] = [
  { name: '待整改', value: OPEN },
  { name: '待确认', value: State.ToConfirm },
  { name: '待验收', value: State.ToAccept },
  { name: '已验收', value: State.Accepted },
];

/**
 * Counts with the same pipe that filters the rows, so a tab's number agrees with its list. An
 * empty list gives tabs that count 0, which serve until the first load.
 */
const counted = (problems: CheckTaskProblem[]) =>
  TABS.map((tab) => ({ ...tab, count: new CheckTaskProblemStatePipe().transform(problems, tab.value).length }));

/** The problems of one check task by their states. It opens at those that wait for the user. */
@Component({
  selector: 'check-task-problem-list',
  imports: [CheckTaskProblemStatePipe, IonContent, PageHeader, PreloadImageComponent, StateTabs, StationLoadState],
  template: `
    <page-header [title]="task.engineeringName" />
    <state-tabs [tabs]="states" [value]="state" (selected)="state = $event.value" />
    <ion-content>
      @let problems = data.value | checkTaskProblemState: state;
      @if (state === states[0].value && problems.length) {
        <div class="sub-title">整改期限：{{ remaining }}</div>
      }
      <div class="list">
        @for (problem of problems; track problem.id) {
          <button class="row arrow" (click)="goTo(problem)">
            <span class="picture">
              @if (problem.url) {
                <preload-image [src]="problem.url" />
              }
            </span>
            <span class="text">{{ problem.problemDescription }}</span>
            @if (problem.state === planned) {
              <span class="ribbon">计划整改</span>
            }
          </button>
        }
      </div>
      <station-load-state [server]="service.server" [of]="data" [isEmpty]="!problems.length" empty="当前无记录" />
    </ion-content>
  `,
  styles: `
    .picture {
      flex: none;
      width: 72px;
      height: 72px;
      background: var(--page);
    }
    .ribbon {
      position: absolute;
      top: 0;
      right: 0;
      padding: 0 8px;
      border-bottom-left-radius: var(--radius);
      background: var(--amber);
      color: var(--surface);
      font-size: 14px;
    }
  `,
})
export default class CheckTaskProblemListPage implements OnInit {
  task!: CheckTask;

  private readonly nav = inject(Navigator);
  protected readonly service = inject(CheckTaskApi);
  private readonly roleType = inject(AuthService).getRoleType();

  /**
   * The contractor starts at what he has to rectify, other roles at what they have to confirm.
   * This initializer needs the role, so roleType must stay declared above it.
   */
  state = rectifies(this.roleType) ? OPEN : State.ToConfirm;
  states = counted([]);
  remaining = '';
  /**
   * The task is read when a load runs, not when the field is created, because it isn't set yet at
   * construction. The counts are set at each of the two emissions; if the thumbnails fail, the
   * first list and its counts remain.
   */
  readonly data = loader(() => this.service.problems(this.task).pipe(tap((all) => (this.states = counted(all)))), []);

  protected readonly planned = State.Planned;

  ngOnInit(): void {
    // Needs the task, so it can't be a field initializer. The text is that of the moment of
    // opening.
    this.remaining = remainingTime(this.task);
  }

  /**
   * Also runs on return from a reply or review, so that the problem moves to its new tab.
   */
  ionViewWillEnter(): void {
    this.data.reload();
  }

  goTo(problem: CheckTaskProblem): void {
    const params = { task: this.task, problem };
    // A problem in state 4, which waits for confirmation, opens read-only for the contractor and
    // as a form for a reviewer. States 1 and 2 open the form for both, 8 and 16 for neither. Both
    // pages take the same params.
    if (isReadOnly(problem, this.roleType)) this.nav.push(() => import('./check-task-rectify-detail.page'), params);
    else this.nav.push(() => import('./check-task-problem-detail.page'), params);
  }
}
