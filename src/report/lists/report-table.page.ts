/*
 * Shows pass rates by party, with columns that depend on the answers. Each answer passes through
 * `ctrlRowShow` on its way to the report, which notes the parties that have a rate and builds the
 * columns anew. The dates differ from the base class too: they begin with a week and are checked
 * by `withinThreeMonths`.
 */
import { Component, inject } from '@angular/core';
import dayjs from 'dayjs';
import { tap } from 'rxjs';
import type { CheckingParty } from '@app/api/v2/checks/batch.model';
import type { QualityReportRow } from '@app/api/v2/reports/quality-report.model';
import { Dialogs } from '@app/core/dialogs';
import { DAY, lastDays, today, type QuickRange } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { CoreBatchList } from './core-batch-list';
import { libraryColumn, partyColumns, partyRate, regionColumn } from './list-columns';
import { ReportScreen } from './report-screen.component';
import { withinThreeMonths } from './three-months';

/**
 * This order is also the order of the columns on screen.
 */
const PARTIES: CheckingParty[] = ['main', 'super', 'project', 'partyA', 'third'];
const WEEK = 2;

/**
 * The start of the day that lies `days` from now: on 20 May, -7 gives 13 May at 00:00.
 */
const midnight = (days = 0) => dayjs().add(days, 'day').format(`${DAY} 00:00`);

const ranges: QuickRange[] = [
  { code: 1, label: '今天', range: () => ({ startDate: midnight(), endDate: dayjs().add(1, 'day').format(DAY) }) },
  { code: WEEK, label: '最近7天', range: () => ({ startDate: midnight(-7), endDate: midnight() }) },
  {
    code: 0,
    label: '最近1个月',
    range: () => ({ startDate: dayjs().subtract(1, 'month').format(DAY), endDate: midnight() }),
  },
];

/** The pass rates of up to five parties: of those that have results. */
@Component({
  selector: 'report-table-page',
  imports: [ReportScreen],
  template: `
    <report-screen [of]="this" [frozen]="2" [accepts]="accepts" [max]="today" />
  `,
})
export default class ReportTablePage extends CoreBatchList {
  override readonly dates = new ReportDates(ranges);
  readonly today = today();
  /**
   * Empty until the first answer arrives.
   */
  columns: ReportColumns<QualityReportRow> = [];

  protected override readonly filterPage = () => import('@app/widgets/filter-pages/report-time-range.page');
  /** A party that was shown stays, so that the columns keep their places from page to page. */
  private readonly ctrlRow = new Set<CheckingParty>();

  readonly accepts = withinThreeMonths(inject(Dialogs));

  /**
   * The dates must be set first, because `super.ngOnInit` sends the first request at once.
   */
  override ngOnInit(): void {
    this.resetDates();
    super.ngOnInit();
  }

  /**
   * `clear` in the base class calls this too, so clearing the filter returns to the same week as
   * opening the page.
   */
  protected override resetDates(): void {
    this.dates.set(lastDays(WEEK, 7).range());
  }

  /**
   * An answer without items still rebuilds the columns, from the parties seen so far.
   */
  protected override request(skip: number, limit: number) {
    return super.request(skip, limit).pipe(tap((answer) => this.ctrlRowShow(answer?.items ?? [])));
  }

  private ctrlRowShow(rows: QualityReportRow[]): void {
    // Compares with undefined because a rate of 0 is a result and must bring up its party.
    for (const party of PARTIES) if (rows.some((row) => partyRate(row, party) !== undefined)) this.ctrlRow.add(party);
    // Filtering `PARTIES`, not reading the set, keeps the fixed order: if `super` turns up on one
    // page and `main` on the next, `main` still stands first. A new array is assigned each time.
    this.columns = [
      regionColumn((row) => this.goto(row), ''),
      { ...libraryColumn, tap: (row) => this.goto(row) },
      ...PARTIES.filter((party) => this.ctrlRow.has(party)).map((party) => partyColumns(party)),
    ];
  }
}
