/*
 * Lists a stage's failed problems that no unit has been settled for, grouped by day, and offers to
 * keep the unit or assign one. Entering the page loads the list. Keeping is confirmed, sent from
 * here and followed by a reload, whereas assigning happens on a page of its own, and the list is
 * fetched again on return. The days and the count come from the same answer and together drive how
 * many rows are drawn.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, map, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { PointResult } from '@app/api/v2/checks/batch.model';
import { RectifyStatus, type ProblemResult } from '@app/api/v2/checks/problem.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { placed } from '@app/widgets/loading/long-groups';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender, type Step } from '@app/widgets/sender';
import { dayGroups } from './day-groups';
import { keepUnit, sendDivision } from './division-record';

const ANY_BUSINESS = 2097151;
const NOT_CLOSED = 1;
/**
 * The two results are flags joined with a bitwise or, so one query asks for both.
 */
const FAILED = PointResult.Fail | PointResult.Burst;
const ANY_REGION = 4095;

/** The problems of a stage whose responsible unit is still to be set or confirmed. */
@Component({
  selector: 'problem-division-change',
  imports: [IonButton, IonContent, LoadState, MoreRows, PageHeader, SlicePipe],
  template: `
    <page-header [title]="name" />
    <ion-content>
      @for (day of dates.value; track $index) {
        @if (day.start < more.shown) {
          <button class="row fold" [attr.aria-expanded]="!day.isClose" (click)="day.isClose = !day.isClose">
            <b class="text">{{ day.title }}</b>
          </button>
          @for (row of day.isClose ? [] : (day.rows | slice: 0 : more.shown - day.start); track row.problem.id) {
            @let problem = row.problem;
            <div class="card">
              <div class="row">
                <span class="text">
                  <b>{{ row.name }}</b>
                  <small>{{ problem.regionName }}</small>
                  <small>责任单位：{{ problem.accountabilityUnitName || '-' }}</small>
                  @if (row.remark.isStructured) {
                    <small>
                      备注：
                      <span [innerHTML]="row.remark.note"></span>
                    </small>
                  } @else {
                    <small>备注：{{ row.remark.note }}</small>
                  }
                </span>
              </div>
              <div class="actions">
                @if (problem.accountabilityUnitId) {
                  <ion-button fill="outline" (click)="noChange(problem)">不作变更</ion-button>
                  <ion-button (click)="assignUnit(problem)">变更责任单位</ion-button>
                } @else {
                  <ion-button (click)="assignUnit(problem)">分配责任单位</ion-button>
                }
              </div>
            </div>
          }
        }
      }
      <more-rows #more [of]="count" />
      <load-state [of]="dates" empty="暂无数据" />
    </ion-content>
  `,
  styles: `
    .card {
      margin-top: 0;
    }
    .actions {
      display: flex;
      justify-content: flex-end;
      gap: 8px;
      padding: 0 12px 8px;
    }
  `,
})
export default class ProblemDivisionChangeComponent {
  /** The title. */
  name = '';
  /** The stage. */
  regionId!: string;

  /** The problems of all days. */
  protected count = 0;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  /**
   * One sender serves the whole page, so the buttons of all cards go through the same one.
   */
  private readonly sending = sender();

  /**
   * The function reads regionId when a load runs, as the field has no value during construction.
   * rectifyRecords is requested because the day groups take their remark from the latest record.
   * The count is taken before grouping, since more-rows counts problems and not days: five
   * problems on two days give 5. A day that starts at 40 while 50 rows are shown draws its first
   * 10.
   */
  readonly dates = loader(
    () =>
      this.api.batchs
        .batchResults(
          Velmor.enterpriseId,
          ANY_BUSINESS,
          NOT_CLOSED,
          FAILED,
          RectifyStatus.Undivided,
          ANY_REGION,
          'rectifyRecords',
          this.regionId,
        )
        .pipe(
          tap((problems) => (this.count = problems.length)),
          map((problems) => placed(dayGroups(problems), ({ rows }) => rows)),
        ),
    [],
  );

  /**
   * Ionic calls this on the first entry and again on coming back, so a problem that was just given
   * a unit is not left standing in the list.
   */
  ionViewWillEnter(): void {
    this.dates.reload();
  }

  noChange(problem: ProblemResult): void {
    // Only described here: the record is built and sent once the sender calls it with a step.
    const send = (step: Step) => sendDivision(this.api, Velmor.enterpriseId, keepUnit(problem), step);
    // Nothing is sent before the confirmation emits, and the list reloads only after a successful
    // sending.
    this.dialogs
      .confirm(' 确定不变更责任单位？')
      .pipe(concatMap(() => this.sending.run(send)))
      .subscribe(() => this.dates.reload());
  }

  assignUnit(item: ProblemResult): void {
    // The key item must match the field of that name on the opened page. The import loads its code
    // on demand.
    this.nav.push(() => import('./partner-divide-select.page'), { item });
  }
}
