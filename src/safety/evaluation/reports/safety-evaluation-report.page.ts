/*
 * Shows the evaluations of an enterprise as a paged table that can be narrowed by days and by a
 * filter. The date bar works on dates and the filter page yields filterData; after either change
 * the report is loaded again. request reads both at that moment and turns them into the server's
 * query. A tap on a task name opens the record page of that evaluation.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { EvaluationTaskRecord } from '@app/api/v2/safety/safety-evaluation.model';
import { PlanStatus } from '@app/api/v2/safety/special-check.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { lastDays } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import type { StatusFilterResult } from '@app/widgets/filter-pages/report-status-filter.page';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { pagedReport } from '@app/widgets/report/paged-report';
import { endOf, type ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';

/** The evaluations of a range of days. */
@Component({
  selector: 'safety-evaluation-report',
  imports: [DateBar, IonButton, IonContent, IonIcon, LoadState, PageHeader, ReportPager, ReportTable],
  template: `
    <page-header title="标准化评价记录表">
      <ion-button aria-label="筛选" (click)="goFliter()"><ion-icon slot="icon-only" name="qv-filter" /></ion-button>
    </page-header>
    <date-bar [dates]="dates" [endsToday]="true" (changed)="report.load({ keepsPage: true })" />
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="report.value"><load-state [of]="report" /></report-table>
    </ion-content>
    <report-pager [of]="report" />
  `,
})
export default class SafetyEvaluationReportPage implements OnInit {
  /**
   * Undefined until a filter has been chosen. It is also handed back to the filter page, so that
   * the page knows the current choice.
   */
  filterData?: StatusFilterResult;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), lastDays(0, 90)]);
  /**
   * The arrow function puts off the call to request, so a load sees the dates and the filter as
   * they are then, not as they were when the page was built.
   */
  readonly report = pagedReport((skip, limit) => this.request(skip, limit), 30);
  /**
   * Any status other than Open reads as ended, a missing one included.
   */
  readonly columns: ReportColumns<EvaluationTaskRecord> = [
    {
      title: '任务名称',
      ...endOf((row) => row.taskName, 17, '...'),
      width: 144,
      // An arrow function keeps this bound to the page when the table calls it.
      tap: (row) => this.goScoreTotalReport(row),
    },
    { title: '评价月份', text: (row) => row.evaluationQuarter, width: 76 },
    { title: '得分', text: (row) => row.score, width: 60 },
    { title: '状态', text: (row) => (row.status === PlanStatus.Open ? '未结束' : '已结束'), width: 64 },
  ];

  ngOnInit(): void {
    this.report.load();
  }

  goFliter(): void {
    this.nav
      .push(() => import('@app/widgets/filter-pages/report-status-filter.page'), { selecteds: this.filterData })
      .subscribe((filter: StatusFilterResult) => {
        // Must be set before the load, since request reads the filter from this field and not from
        // an argument.
        this.filterData = filter;
        this.report.load({ keepsPage: true });
      });
  }

  goScoreTotalReport(data: EvaluationTaskRecord): void {
    // The whole row goes along, because the record page takes the total and the names of the
    // parties from it and asks the server just for the rest.
    this.nav.push(() => import('./safety-evaluation-record.page'), { data });
  }

  /**
   * The query takes its criteria by position. A null holds the place of a criterion that is not
   * used here, so leaving one out would shift all that follow.
   */
  private request(skip: number, limit: number) {
    // Without a filter the empty object makes all three undefined, and the dates alone narrow the
    // list. The ids in xm travel as one text: 4 and 9 become '4,9'.
    const { status, structure, xm } = this.filterData ?? {};
    const { startDate, endDate } = this.dates;
    // prettier-ignore
    return this.api.safe.querySafetyEvaluation(
      Velmor.enterpriseId, BatchType.SafetyEvaluation, null, status?.id, startDate, endDate, structure?.lower, structure?.upper,
      null, null, null, xm?.map(({ id }) => id).join(), null, skip, limit,
    );
  }
}
