/*
 * The list of `ReprotPage` cut down to the supervision, with its own dates, columns and title. It
 * inherits the start with the user's own records, and the filter.
 */
import { Component } from '@angular/core';
import type { QualityReportRow } from '@app/api/v2/reports/quality-report.model';
import { allDates, lastDays } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { LOW_RATE, libraryColumn, partyColumns, partyRate, rateColumn, regionColumn } from './list-columns';
import { ReportScreen } from './report-screen.component';
import ReprotPage from './reprot.page';

/** What the supervision alone found. */
@Component({
  selector: 'supervision-check-report',
  imports: [ReportScreen],
  template: `
    <report-screen [of]="this" [empty]="empty" />
  `,
})
export default class SupervisionCheckReportPage extends ReprotPage {
  override readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), allDates(0)]);
  override readonly columns: ReportColumns<QualityReportRow> = [
    regionColumn((row) => this.goto(row)),
    libraryColumn,
    partyColumns('super', [
      {
        title: '结果',
        // The last result goes before the first; an empty description is passed over as well.
        text: (row) => row.superLastResultStatusDescription || row.superFirstResultStatusDescription,
        width: 56,
      },
      {
        ...rateColumn((row: QualityReportRow) => partyRate(row, 'super')),
        // Judges by the better of the two rates: with 0.7 last and 0.9 first there is no warning.
        // A missing rate counts as 0 here, not as 1.
        warns: (row) => Math.max(row.superLastResultPercent ?? 0, row.superFirstResultPercent ?? 0) < LOW_RATE,
      },
    ]),
  ];

  /**
   * Fixed, so a `reportTitle` that is passed in has no effect.
   */
  override get title(): string {
    return '监理抽检记录表';
  }
}
