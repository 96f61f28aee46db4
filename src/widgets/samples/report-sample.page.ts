/*
 * Loads a paged report whose request is put together from two pieces of state: the filter and the
 * dates. The date bar changes the dates and loads again; the filter page may change both, and then
 * `openFilter` loads. `request` reads the two at the moment it is called, so they must be up to
 * date before `report.load()`. Table, pager, load state and pull to refresh all work on the same
 * `report` object.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import type { AcceptanceBatch } from '@app/api/v2/checks/acceptance-batch.model';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { DateBar } from '../dates/date-bar.component';
import { allDates, lastDays } from '../dates/date-range';
import { ReportDates } from '../dates/report-dates';
import { LoadState } from '../loading/load-state.component';
import { PullRefresh } from '../loading/pull-refresh.component';
import { PageHeader } from '../page-header.component';
import { deepestIds, type RangeFilterResult } from '../report-filter/selection-path';
import { pagedReport } from '../report/paged-report';
import { endOf, type ColumnGroup, type ReportColumns } from '../report/report-columns';
import { ReportPager } from '../report/report-pager.component';
import { ReportTable } from '../report/report-table.component';

/**
 * Used by the query and handed to the filter page, so both speak of the same kind of batch.
 */
const batchType = BatchType.ProcedureAcceptance;

/**
 * The name picks the fields: 'main' reads `mainLastUserName` and falls back to `mainFirstUserName`
 * when that is empty. The date does the same, and `slice(5, 10)` keeps month and day:
 * '2026-03-02T09:10' becomes '03-02'. With neither date the text is undefined.
 */
const party = (title: string, name: 'main' | 'super'): ColumnGroup<AcceptanceBatch> => ({
  title,
  columns: [
    { title: '验收人', text: (row) => row[`${name}LastUserName`] || row[`${name}FirstUserName`] },
    { title: '日期', text: (row) => (row[`${name}LastDate`] || row[`${name}FirstDate`])?.slice(5, 10), width: 64 },
  ],
});

/** A report as all are built: date bar, filter, table and pager. */
@Component({
  selector: 'report-sample',
  imports: [IonButton, IonContent, IonIcon, DateBar, LoadState, PageHeader, PullRefresh, ReportPager, ReportTable],
  template: `
    <page-header title="工序验收报表">
      <ion-button aria-label="筛选" (click)="openFilter()"><ion-icon slot="icon-only" name="qv-filter" /></ion-button>
    </page-header>
    <date-bar [dates]="dates" (changed)="report.load()" />
    <ion-content [scrollY]="false">
      <pull-refresh (pulled)="report.reload($event)" />
      <report-table [columns]="columns" [rows]="report.value" [frozen]="2"><load-state [of]="report" /></report-table>
    </ion-content>
    <report-pager [of]="report" />
  `,
})
export default class ReportSamplePage implements OnInit {
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);

  /**
   * Replaced as a whole by what the filter page answers. Until then `region` and `targets` are
   * undefined and `oneself` is sent as 0.
   */
  filter: RangeFilterResult = { oneself: 0 };
  /**
   * Shared by the date bar, the filter page and the request; change it in place with `set` rather
   * than by a new object.
   */
  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), allDates(0)], 0);
  /** Short pages, since the sample site has few rows. */
  readonly report = pagedReport((skip, limit) => this.request(skip, limit), 8);
  /**
   * Two single columns and two groups of two make six cells in a row. The template freezes 2, so
   * mind that number when adding a column in front.
   */
  readonly columns: ReportColumns<AcceptanceBatch> = [
    { title: '部位', ...endOf((row) => row.regionName, 13), width: 116, tap: (row) => this.open(row) },
    { title: '分项', text: (row) => row.libraryName, width: 80 },
    party('施工单位', 'main'),
    party('监理单位', 'super'),
  ];

  ngOnInit(): void {
    this.report.load();
  }

  openFilter(): void {
    const { startDate, endDate } = this.dates;
    // The current dates go last, so they win over a `filterDate` left in the filter from an
    // earlier answer: the date bar may have changed them since.
    const filterData = { ...this.filter, filterDate: { startDate, endDate } };
    // The import runs on the tap, so the code of the filter page is not needed to open the report.
    this.nav
      .modal(() => import('../filter-pages/report-days-filter.page'), { batchType, filterData })
      .subscribe((filter: RangeFilterResult) => {
        // Both are set before the load, since `request` takes its arguments from them. The `!`
        // relies on the filter page to answer with a `filterDate`.
        this.filter = filter;
        this.dates.set(filter.filterDate!);
        this.report.load();
      });
  }

  open({ regionName, libraryName }: AcceptanceBatch): void {
    this.dialogs.alert(regionName, libraryName);
  }

  /**
   * Called by `pagedReport` for a stretch of rows. The arguments are told apart by position alone,
   * so the `null`s have to keep their places.
   */
  private request(skip: number, limit: number) {
    const { region, targets, oneself } = this.filter;
    const { startDate, endDate } = this.dates;
    // prettier-ignore
    return this.api.batchs.acceptanceBatchsQuery(
      Velmor.enterpriseId, batchType, deepestIds(region), deepestIds(targets), null, startDate, endDate, null, null, skip, limit, oneself,
    );
  }
}
