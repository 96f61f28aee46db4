/*
 * Lays out the acceptance batches with the person and the day of four parties' checks and with the
 * leads of one party's rate over another's. The inherited `BatchList` loads the rows page by page
 * and keeps the filter, while this class supplies the date ranges, the columns and the detail
 * page. `acceptor` and `lead` build columns whose callbacks compute a cell from its row, so
 * nothing derived is stored.
 */
import { Component } from '@angular/core';
import type { AcceptanceBatch } from '@app/api/v2/checks/acceptance-batch.model';
import { partyCheck } from '@app/measure/checks/party-fields';
import { allDates, lastDays, monthAndDay } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import type { ColumnGroup, ReportColumn, ReportColumns } from '@app/widgets/report/report-columns';
import { partyNames } from '../party-names';
import { BatchList, batchListParts } from './batch-list';
import { rateLead } from './coincidences';

/**
 * Tests for undefined rather than falsiness, so a lead of 0 shows as 0.00% and a missing one as a
 * dash; 0.05 shows as 5.00%.
 */
const lead = (title: string, kind: 'rate' | 'controlRate'): ReportColumn<AcceptanceBatch> => ({
  title,
  width: 64,
  text: (row) => {
    const value = rateLead(row, kind);
    return value === undefined ? '-' : `${(value * 100).toFixed(2)}%`;
  },
});

const acceptor = (
  party: keyof ReturnType<typeof partyNames>,
  preferredDate: 'First' | 'Last',
): ColumnGroup<AcceptanceBatch> => ({
  title: partyNames()[party] || '建设单位',
  columns: [
    { title: '验收人', width: 64, text: (row) => partyCheck(row, party).userName || '-' },
    { title: '日期', width: 56, text: (row) => monthAndDay(partyCheck(row, party, preferredDate).date) || '-' },
  ],
});

/** Who has accepted which batch; a batch opens its detail. */
@Component({
  selector: 'acceptance-batch-list',
  imports: [batchListParts],
  templateUrl: './batch-list.html',
})
export default class AcceptanceBatchListPage extends BatchList {
  readonly title = '验收批列表';
  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), allDates(0)]);
  readonly columns: ReportColumns<AcceptanceBatch> = [
    ...this.frozenColumns('-'),
    { title: '吻合度', columns: [lead('主控项', 'controlRate'), lead('实测项', 'rate')] },
    acceptor('main', 'Last'),
    acceptor('super', 'First'),
    acceptor('partyA', 'Last'),
    acceptor('third', 'First'),
  ];

  /**
   * The `oneself` getter turns 0 into undefined, so an unfiltered request carries no restriction
   * to the user's own records.
   */
  protected readonly unfiltered = { oneself: 0 };

  showDetail(item: AcceptanceBatch): void {
    this.nav.push(() => import('../batch-detail/acceptance-batch-detail.page'), { item });
  }
}
