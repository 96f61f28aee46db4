/*
 * Shows the problems of one region under tabs by state and opens the page that answers the tapped
 * one. The page starts with the points it was given and reads them afresh from the local store
 * whenever it is entered or a refresh is announced. Both ways end in show, which derives the tabs,
 * their counts and the visible rows from one list and the chosen status.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { tap } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { ProblemStatus, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { Navigator } from '@app/core/navigator';
import { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { TAB_ORDER, lookOf } from '@app/core/problems/problem-looks';
import { Velmor } from '@app/core/velmor';
import { listen } from '@app/widgets/listen';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';
import { StateTabs, type StateTab } from '@app/widgets/tabs/state-tabs.component';
import { isUnder, stateTab } from '../stage/state-tab';
import { pageToAnswer } from './page-to-answer';

const { All } = ProblemStatus;
/**
 * The Set keeps the first of equal values, so All stands in front and appears once even if
 * TAB_ORDER holds it too.
 */
const ALL_FIRST = [...new Set([All, ...TAB_ORDER])];

/** The problems of one region as a plain list, for tenants who work without drawings. */
@Component({
  selector: 'point-status-list',
  imports: [IonContent, LoadState, PageHeader, StateTabs, RefusedNote, MoreRows, SlicePipe],
  template: `
    <page-header [title]="title">
      <state-tabs belowTitle [tabs]="list" [value]="status" (selected)="setStatus($event.value); more.restart()" />
    </page-header>
    <ion-content>
      <div class="list">
        @for (problem of point | slice: 0 : more.shown; track problem.id) {
          @let look = lookOf(problem.compareValue);
          <button class="row arrow" (click)="goTo(problem)">
            <i
              role="img"
              [class]="look.mark?.name"
              [style.background]="look.mark?.colour"
              [attr.aria-label]="look.label"
            ></i>
            <span class="text">
              {{ problem.batchType === patrol ? '分类：' : '设备：' }}{{ problem.lib_CategoryName }}
              <small>问题：{{ problem.targetName }}</small>
              @if (problem.pendingAction) {
                <refused-note [records]="[problem.id]" />
              }
            </span>
            @if (problem.pendingAction) {
              <span class="tag waiting">待上传</span>
            }
          </button>
        }
      </div>
      <more-rows #more [of]="point.length" />
      <load-state [of]="problems" [isEmpty]="!point.length" empty="没有该状态的问题" />
    </ion-content>
  `,
  styles: `
    i {
      flex: none;
      width: 16px;
      height: 16px;
      border-radius: 50%;
      box-shadow: inset 0 0 0 1px rgb(0 0 0 / 25%);
    }
  `,
})
export default class PointStatusListPage implements OnInit {
  /**
   * Must be set before ngOnInit, which opens the local store by its id.
   */
  stage!: { id: string };
  /** From the building down to the region. */
  regions: { name: string }[] = [];
  /**
   * The problems as the caller knew them. They are shown until the first load has answered, and
   * each load starts from them again.
   */
  points: ProblemResult[] = [];
  preTitle = '';

  local!: LocalProblemOffline;
  title = '';
  status: number = All;
  list: StateTab[] = [];
  /** Those under the tab. */
  point: ProblemResult[] = [];

  /**
   * A template reaches only members of its class, so the imported function needs a field.
   */
  protected readonly lookOf = lookOf;
  protected readonly patrol = BatchType.Snapshot;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * The function reads local when it runs, not when the field is set up; local does not exist
   * until ngOnInit. The tap passes each result to show, so tabs and rows change together.
   */
  readonly problems = loader(() => this.local.renewed(this.points).pipe(tap((problems) => this.show(problems))), []);

  constructor() {
    listen('offline:refresh', () => this.problems.reload());
  }

  ngOnInit(): void {
    // With preTitle 'A' and the regions '2F' and '201' the title is 'A2F201'.
    this.title = this.preTitle + this.regions.map(({ name }) => name).join('');
    // The store has to exist before ionViewWillEnter starts the first load.
    this.local = new LocalProblemOffline(this.api, Velmor.enterpriseId, this.stage.id);
    this.show(this.points);
  }

  /** A problem that was answered and uploaded must not be offered in its old state. */
  ionViewWillEnter(): void {
    this.problems.reload();
  }

  setStatus(status: number): void {
    this.status = status;
    // Before the first answer the given points stand in, so a tab chosen early still filters
    // something.
    this.show(this.problems.hasAnswer ? this.problems.value : this.points);
  }

  goTo(data: ProblemResult): void {
    // Users of a construction enterprise go to the page that puts problems right; everyone else,
    // also when no user is known, goes to the one that verifies.
    const page = pageToAnswer(Velmor.user?.enterprise.type === EnterpriseType.Construction);
    // The answering page takes a list of problems answered together; here it holds just the tapped
    // one.
    this.nav.push(page, { data, arrays: [data], local: this.local, status: data.compareValue });
  }

  private show(problems: ProblemResult[]): void {
    // Counts come from the whole list, not from the rows under the current tab. For compareValue
    // 1, 1 and 4, All counts 3, the tab of 1 counts 2 and that of 4 counts 1.
    const count = (status: number) => problems.filter(isUnder(status)).length;
    this.list = ALL_FIRST.map((status) => stateTab(status, count(status)));
    this.point = problems.filter(isUnder(this.status));
  }
}
