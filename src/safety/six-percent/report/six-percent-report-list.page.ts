/*
 * Shows the uploaded checks in a table and lets them be narrowed by closed state and projects. The
 * base class reaches the page through `askFilter`, which opens the shared filter page, and
 * `request`, which reads the present filters and dates anew at each call. Each row already carries
 * its checked items, so tapping it opens the record page with them and no further query is made
 * here.
 */
import { Component, inject } from '@angular/core';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import {
  ClosingState,
  SixPercentResult,
  type SixPercentInspection,
  type SixPercentItem,
} from '@app/api/v2/reports/safety-report.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import type { ClosedStateResult } from '@app/widgets/filter-pages/closed-state-filter.page';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { RecordTablePage } from '../../record-table/record-table-page';
import { RecordTable } from '../../record-table/record-table.component';
import { closingLabel, conclusionLabel } from './six-percent-labels';

/** The uploaded dust-control checks, a row each. */
@Component({
  selector: 'six-percent-report-list',
  imports: [RecordTable],
  template: `
    <record-table title="扬尘治理月检" [of]="this" [columns]="columns" />
  `,
})
export default class SixPercentReportListComponent extends RecordTablePage<SixPercentInspection, ClosedStateResult> {
  readonly columns: ReportColumns<SixPercentInspection> = [
    { title: '项目/工程', text: (row) => row.regionName, width: 84, tap: (row) => this.goto(row.result) },
    { title: '检查时间', text: (row) => row.checkedTime, width: 98 },
    { title: '检查人', text: (row) => row.checkUserName, width: 64 },
    {
      title: '检查结论',
      text: (row) => conclusionLabel(row.passStatus),
      warns: (row) => row.passStatus === SixPercentResult.Fail,
      width: 72,
    },
    {
      title: '闭合情况',
      // A passed check has nothing to close and gets no label; `closingLabel` alone would call it
      // open or closed.
      text: (row) => (row.passStatus === SixPercentResult.Pass ? '' : closingLabel(row.options)),
      warns: (row) => row.options === ClosingState.Open,
      width: 72,
    },
  ];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  goto(recordlist: SixPercentItem[]): void {
    this.nav.push(() => import('./six-record.page'), { recordlist });
  }

  protected askFilter(selecteds: Partial<ClosedStateResult>) {
    // The 1 for `oneself` is also what `request` falls back to, so the two have to be changed
    // together.
    return this.nav.push(() => import('@app/widgets/filter-pages/closed-state-filter.page'), { selecteds, oneself: 1 });
  }

  protected request(skip: number, limit: number) {
    // Joining the two flags asks for open and closed checks alike as long as no state is chosen.
    const { ysjg = ClosingState.Open | ClosingState.Closed, xm, oneself } = this.filters;
    const { startDate, endDate } = this.dates;
    // The ids go as one text, 3 and 5 as '3,5'. Without chosen projects in the filters it stays
    // undefined.
    const regionIds = xm?.map(({ id }) => id).join();
    // prettier-ignore
    return this.api.reports.querySixItemInspectionReport(
      Velmor.enterpriseId, null, BatchType.SixPercentCheck, ysjg, null, regionIds, null, null, startDate, endDate, oneself || 1, skip, limit,
    );
  }
}
