/*
 * Lists acceptances in a paged table from one of two sources. Given `items`, the page leaves out
 * the date bar and cuts its pages from that array; otherwise it asks the server for the range in
 * the bar. `request` makes this choice and answers in the same shape both times, so the table and
 * the pager do not depend on the source. A tap on the place of a row opens its printed form.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { of, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { PointResult } from '@app/api/v2/checks/batch.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { dayOf, lastDays, type DateRange } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { pagedReport, type ReportAnswer } from '@app/widgets/report/paged-report';
import { endOf, type ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';
import type { AcceptanceRow } from './counted-records';

/**
 * Anything but Pass counts as not passed, a missing result included.
 */
const isPassed = ({ result }: AcceptanceRow) => result === PointResult.Pass;

/** The uploaded acceptances of equipment, a row each. */
@Component({
  selector: 'equipment-acceptance-report',
  imports: [DateBar, IonContent, LoadState, PageHeader, ReportPager, ReportTable],
  template: `
    <page-header [title]="title" />
    @if (!items) {
      <date-bar [dates]="dates" [endsToday]="true" [accepts]="hasStart" (changed)="report.load({ keepsPage: true })" />
    }
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="report.value">
        <load-state [of]="report" empty="当前无验收记录" />
      </report-table>
    </ion-content>
    <report-pager [of]="report" />
  `,
})
export default class EquipmentAcceptanceReportPage implements OnInit {
  /** The records that another page has counted: they are shown in place of those of a range. */
  items?: AcceptanceRow[];
  /**
   * Replaced by the name of the library when the table of counts opens this page.
   */
  title = '设施设备验收记录表';

  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), lastDays(3, 90)]);
  /**
   * No page size is given, so that of `pagedReport` applies. The arrow also lets `request` use
   * `api`, which is initialized below.
   */
  readonly report = pagedReport((skip, limit) => this.request(skip, limit));
  readonly columns: ReportColumns<AcceptanceRow> = [
    {
      title: '验收部位',
      ...endOf((row) => row.regionName, 17),
      width: 84,
      tap: (row) => this.goto(row),
    },
    { title: '验收工序', text: (row) => row.libraryName, width: 78 },
    { title: '验收人', text: (row) => row.checkedUser, width: 62 },
    { title: '验收日期', text: (row) => dayOf(row.checkedDate), width: 98 },
    {
      title: '验收结果',
      text: (row) => (isPassed(row) ? '合格' : '不合格'),
      // The same test as for the text, so the rows marked are exactly those that read 不合格.
      warns: (row) => !isPassed(row),
      width: 68,
    },
  ];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    // The parameters are set by now, so the first request already knows whether there are `items`.
    this.report.load();
  }

  goto(row: AcceptanceRow): void {
    // The row can serve as `navData` because it carries the `matterId`. The project name goes
    // along separately, as the form prints it under 项目名称.
    this.nav.push(() => import('./equipment-acceptance-detail.page'), { navData: row, region: row.projectName });
  }

  /**
   * The date bar receives this as a bare function, so it must not use `this`. Without a start it
   * shows a toast and refuses the range.
   */
  protected hasStart({ startDate }: DateRange): boolean {
    if (!startDate) toast('请输入开始时间');
    return !!startDate;
  }

  private request(skip: number, limit: number): Observable<ReportAnswer<AcceptanceRow>> {
    // With 45 items, a skip of 30 and a limit of 30 give the last 15, while `totalNum` stays 45
    // for the pager. An empty array is a source too: the page then shows no records instead of
    // asking the server.
    if (this.items) return of({ items: this.items.slice(skip, skip + limit), totalNum: this.items.length });
    // Read anew for each request, so a page that is loaded later follows the range of that moment.
    const { startDate, endDate } = this.dates;
    // prettier-ignore
    return this.api.reports.queryEquipmentAcceptance(
      Velmor.enterpriseId, null, null, startDate, endDate, 'details', null, null, null, null, skip, limit,
    );
  }
}
