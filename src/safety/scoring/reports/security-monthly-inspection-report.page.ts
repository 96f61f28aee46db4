/*
 * Lists the monthly scoring tasks page by page, narrowed by an optional filter, and opens the
 * score report of a task when its name is tapped. The filter page hands its result back to this
 * page, which stores it and loads the list again. The pager and the table share one `report`,
 * whose requests read the stored filter.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { PlanStatus, type SpecialTaskGroup } from '@app/api/v2/safety/special-check.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { MonthFilterResult } from '@app/widgets/filter-pages/project-month-filter.page';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { pagedReport } from '@app/widgets/report/paged-report';
import { endOf, type ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';

/** By the filter's choice; "全部" asks for none. */
const STATUS: Record<string, number | undefined> = { '002': PlanStatus.Done, '003': PlanStatus.Open };

/** All monthly scoring tasks. */
@Component({
  selector: 'security-monthly-inspection-report',
  imports: [IonButton, IonContent, IonIcon, LoadState, PageHeader, ReportPager, ReportTable],
  template: `
    <page-header title="检查评分汇总表">
      <ion-button aria-label="筛选" (click)="goFliter()"><ion-icon slot="icon-only" name="qv-filter" /></ion-button>
    </page-header>
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="report.value"><load-state [of]="report" /></report-table>
    </ion-content>
    <report-pager [of]="report" />
  `,
})
export default class SecurityMonthlyInspectionReportPage implements OnInit {
  /**
   * Undefined until the first filter comes back. It is passed to the filter page again, so that
   * page receives the last choice.
   */
  filterData?: MonthFilterResult;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * The callback reads `filterData` anew for each request, so moving to another page of the list
   * uses the filter that is current then.
   */
  readonly report = pagedReport((skip, limit) => this.request(skip, limit), 30);
  /**
   * The status column knows two texts: a status other than `Open` reads 已完成.
   */
  readonly columns: ReportColumns<SpecialTaskGroup> = [
    {
      title: '任务名称',
      ...endOf((row) => row.taskName, 17, ''),
      width: 130,
      tap: (row) => this.goScoreTotalReport(row),
    },
    { title: '检查月份', text: (row) => row.missionTime },
    { title: '状态', text: (row) => (row.status === PlanStatus.Open ? '未完成' : '已完成') },
  ];

  ngOnInit(): void {
    this.report.load();
  }

  goFliter(): void {
    this.nav
      .push(() => import('@app/widgets/filter-pages/project-month-filter.page'), { selecteds: this.filterData })
      .subscribe((filter: MonthFilterResult) => {
        // The filter must be stored before the load, because `request` takes it from the field and
        // would otherwise ask with the old one.
        this.filterData = filter;
        this.report.load({ keepsPage: true });
      });
  }

  goScoreTotalReport(data: SpecialTaskGroup): void {
    this.nav.push(() => import('./safe-score-report.page'), { data });
  }

  /**
   * Turns the filter into request arguments. Projects with the ids 7 and 9 are sent as '7,9', and
   * the months are joined the same way. The choice '002' becomes `PlanStatus.Done` and '003'
   * becomes `PlanStatus.Open`, while another id finds no entry and gives undefined. Without a
   * filter all three arguments are undefined.
   */
  private request(skip: number, limit: number) {
    const filter = this.filterData;
    return this.api.reports.querySafeCheckSum(
      Velmor.enterpriseId,
      BatchType.SafetyScoring,
      filter?.xm.map(({ id }) => id).join(),
      filter && STATUS[filter.ysjg.id],
      filter?.jcsj.join(),
      skip,
      limit,
    );
  }
}
