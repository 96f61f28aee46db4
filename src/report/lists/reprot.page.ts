/*
 * A measurement list with fixed columns for three parties; requests, filter and dates all come
 * from `CoreBatchList`.
 */
import { Component } from '@angular/core';
import type { QualityReportRow } from '@app/api/v2/reports/quality-report.model';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { CoreBatchList } from './core-batch-list';
import { libraryColumn, partyColumns, regionColumn } from './list-columns';
import { ReportScreen } from './report-screen.component';

/** The pass rates of contractor, supervision and developer. It begins with the user's own records. */
@Component({
  selector: 'reprot-page',
  imports: [ReportScreen],
  template: `
    <report-screen [of]="this" [frozen]="2" [empty]="empty" />
  `,
})
export default class ReprotPage extends CoreBatchList {
  readonly columns: ReportColumns<QualityReportRow> = [
    regionColumn((row) => this.goto(row)),
    { ...libraryColumn, tap: (row) => this.goto(row) },
    partyColumns('main'),
    partyColumns('super'),
    partyColumns('partyA'),
  ];

  /**
   * Sent on opening and again after `clear`. An answer of the filter replaces it entirely, so
   * others' records are included unless that answer sets `oneself` itself.
   */
  protected override readonly unfiltered = { oneself: 1 };
}
