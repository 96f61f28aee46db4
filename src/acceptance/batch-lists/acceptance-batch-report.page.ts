/*
 * Tabulates the rate, verdict and date of four parties for each batch, followed by the team and by
 * how near two of the rates lie. `results` builds one group of columns per party, and its
 * callbacks read the row afresh for text and warning alike. Loading, paging and the filter come
 * from `BatchList`, whose place column calls `showDetail` when tapped.
 */
import { Component } from '@angular/core';
import type { AcceptanceBatch } from '@app/api/v2/checks/acceptance-batch.model';
import { partyCheck, percentText, verdictOf } from '@app/measure/checks/party-fields';
import { lastDays, monthAndDay } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import type { ColumnGroup, ReportColumns } from '@app/widgets/report/report-columns';
import { partyNames } from '../party-names';
import { BatchList, batchListParts } from './batch-list';
import { coincidence } from './coincidences';

/**
 * The bound itself passes: 0.8 gives no warning, 0.79 does.
 */
const LOW_RATE = 0.8;

/**
 * `more` goes behind the three common columns; 'main' uses it to add the name of its checker.
 */
function results(
  party: keyof ReturnType<typeof partyNames>,
  ...more: ReportColumns<AcceptanceBatch>
): ColumnGroup<AcceptanceBatch> {
  const rate = (row: AcceptanceBatch) => partyCheck(row, party).rate;
  const verdict = (row: AcceptanceBatch) => verdictOf(partyCheck(row, party).result);
  return {
    title: partyNames()[party],
    columns: [
      {
        title: '合格率',
        width: 64,
        text: (row) => percentText(rate(row)),
        // A missing rate counts as 1 here, so a batch without one is not marked as low, while a
        // rate of 0 still warns.
        warns: (row) => (rate(row) ?? 1) < LOW_RATE,
      },
      { title: '结果', width: 56, text: verdict, warns: (row) => verdict(row) === '不合格' },
      { title: '日期', width: 56, text: (row) => monthAndDay(partyCheck(row, party).date) },
      ...more,
    ],
  };
}

/** The parties' results for each batch; a batch opens its record table. */
@Component({
  selector: 'acceptance-batch-report',
  imports: [batchListParts],
  templateUrl: './batch-list.html',
})
export default class AcceptanceBatchReportPage extends BatchList {
  readonly title = '工序验收记录表';
  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), lastDays(3, 90)]);
  readonly columns: ReportColumns<AcceptanceBatch> = [
    ...this.frozenColumns(''),
    results('main', { title: '验收人', width: 64, text: (row) => partyCheck(row, 'main').userName }),
    results('super'),
    results('partyA'),
    results('third'),
    { title: '施工班组', text: (row) => row.teamName },
    { title: '吻合度', width: 64, text: (row) => percentText(coincidence(row)) },
  ];

  /**
   * Applies until the dialog has answered, and again after `clear`.
   */
  protected readonly unfiltered = { oneself: 1 };

  showDetail(item: AcceptanceBatch): void {
    this.nav.push(() => import('../records/acceptance-record-table.page'), { item });
  }
}
