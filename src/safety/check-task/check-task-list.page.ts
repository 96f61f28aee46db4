/*
 * Lists check tasks by state and engineering name, in parts that a paged loader asks for. A tab or
 * a search text is first stored in a field and then a load is started, whose request() reads the
 * fields. The request first settles which engineerings are bound to the enterprise, then queries
 * their tasks and adds the remaining time to each. A tap on a task pushes its problem list.
 */
import { DatePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, map, of, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { CheckTaskState, type CheckTask } from '@app/api/v2/safety/check-task.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { listen } from '@app/widgets/listen';
import { pagedLoader } from '@app/widgets/loading/paged-loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { StateTabs } from '@app/widgets/tabs/state-tabs.component';
import { CheckTaskApi, type TaskQuery } from './check-task-api';
import { remainingTime, taskTypeLabels } from './check-task-rules';

/** The inspections that the external service has made of the user's engineerings. */
@Component({
  selector: 'check-task-list',
  imports: [DatePipe, IonContent, PageHeader, StateTabs, VelmorSearchbarComponent, StationLoadState],
  template: `
    <page-header title="检查任务"><velmor-searchbar belowTitle (outPut)="outs($event)" /></page-header>
    <state-tabs [tabs]="states" [value]="state" (selected)="selectState($event.value)" />
    <ion-content>
      <div class="list">
        @for (task of data.value; track $index) {
          <button class="row arrow" (click)="goto(task)">
            <span class="text">
              <span class="name">{{ task.engineeringName }}</span>
              <small>问题来源：{{ sources[task.taskType] }}</small>
              <small>检查时间：{{ task.checkDate | date: 'yyyy-MM-dd' }}</small>
            </span>
            @if (state === states[0].value) {
              <span class="tag" [class]="task.remainingTime.startsWith('逾期') ? 'overdue' : 'waiting'">
                {{ task.remainingTime }}
              </span>
            }
          </button>
        }
      </div>
      <station-load-state [server]="service.server" [of]="data" empty="当前无记录" />
    </ion-content>
  `,
  styles: `
    .name {
      display: block;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export default class CheckTaskListPage {
  state: number = CheckTaskState.Rectifying;
  keyName = '';

  protected readonly sources = taskTypeLabels;
  /**
   * The first entry has a second role: the template shows the remaining time just while its state
   * is selected, so another order would move the tag to another tab.
   */
  protected readonly states: { name: string; value: number }[] = [
    { name: '整改中', value: CheckTaskState.Rectifying },
    { name: '待验收', value: CheckTaskState.ToAccept },
    { name: '已验收', value: CheckTaskState.Accepted },
  ];

  private readonly api = inject(Api);
  protected readonly service = inject(CheckTaskApi);
  private readonly nav = inject(Navigator);
  /**
   * Written by the request for the first part and read by those for the further ones.
   */
  private sourceId: TaskQuery['engSourceId'] = '';

  readonly data = pagedLoader((skip, limit) => this.request(skip, limit), 10);

  constructor() {
    // A refresh event reloads the list with the state and search text that are set at that time.
    listen('problemList:refresh', () => this.data.reload());
  }

  /**
   * Ionic calls this on the first entry and also on return from a page that was pushed on top, so
   * a task whose state has changed there doesn't stay in the old tab.
   */
  ionViewWillEnter(): void {
    this.data.reload();
  }

  selectState(state: number): void {
    // Must be set before the load, because request() takes the state from the field and not from
    // an argument.
    this.state = state;
    this.data.load();
  }

  outs(text: string): void {
    this.keyName = text;
    this.data.load();
  }

  goto(task: CheckTask): void {
    this.nav.push(() => import('./check-task-problem-list.page'), { task });
  }

  /** Further parts are of the engineerings that the first one was of. */
  private request(skip: number, limit: number) {
    const { state, keyName: engineeringName } = this;
    // A skip of 0 is falsy and fetches the bound ids anew; a skip of 10, for example, takes the
    // stored ones. If the ids changed between two parts, the offset would count within a different
    // result, and tasks could be missed or come twice.
    const bound = skip ? of(this.sourceId) : this.api.enterprises.getBindEngineeringSourceId(Velmor.enterpriseId, 1);
    // The ids are stored before the tasks are queried. Null items become an empty list. The
    // remaining time is worked out once when the part arrives, so it stands still until the next
    // load; the template recognises an overdue task by the start of this text.
    return bound.pipe(
      tap((sourceId) => (this.sourceId = sourceId)),
      concatMap((engSourceId) => this.service.tasks({ skip, limit, state, engineeringName, engSourceId })),
      map(({ items, totalNum }) => ({
        totalNum,
        items: (items ?? []).map((task) => ({ ...task, remainingTime: remainingTime(task) })),
      })),
    );
  }
}
