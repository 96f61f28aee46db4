/*
 * Shows the totals for a range of dates down to the single parties, in the same folding table as
 * the company comparison. ngOnInit settles the type, then the columns, then starts the first load.
 * There is no pick to reset here, so the date bar calls the loader directly.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { lastDays, since } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { FoldingTable } from '../folding/folding-table.component';
import { countsProblems, organisationRows, partySettings, type TotalRow } from './total-rows';

/** The total report down to every party that checks a project. */
@Component({
  selector: 'total-report-party',
  imports: [IonContent, DateBar, FoldingTable, LoadState, PageHeader],
  template: `
    <page-header [title]="reportTitle || '总表'" />
    <date-bar [dates]="dates" [endsToday]="true" (changed)="list.load()" />
    <ion-content [scrollY]="false">
      <folding-table [columns]="columns" [rows]="list.value"><load-state [of]="list" /></folding-table>
    </ion-content>
  `,
})
export default class TotalReportPartyComponent implements OnInit {
  type: number = BatchType.Measurement;
  reportTitle?: string;

  private readonly api = inject(Api);

  /**
   * The last range starts on a fixed day instead of counting back from today.
   */
  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), since(0, '2000-01-01')]);
  /**
   * The type is needed twice: the request asks for its figures, and organisationRows() chooses by
   * it which fields and parties to read. Both see the value that ngOnInit has settled.
   */
  readonly list = loader(
    () =>
      this.api.reports
        .querMeasurementCompareV2(Velmor.enterpriseId, this.dates.startDate, this.dates.endDate, this.type)
        .pipe(map((records) => organisationRows(records || [], this.type, partySettings()))),
    [],
  );
  columns: ReportColumns<TotalRow> = [];

  ngOnInit(): void {
    // Restores the default when the opener passes null or 0. It must precede the columns and the
    // load, which both read it.
    this.type ||= BatchType.Measurement;
    // Both columns are there for each type, but their titles are chosen by separate tests:
    // countsProblems() decides between problems and points, and only the daily inspection calls
    // its rate a closing rate.
    this.columns = [
      { title: countsProblems(this.type) ? '问题数量' : '测量点数', text: (row) => row.count },
      { title: this.type === BatchType.DailyInspection ? '关闭率' : '合格率', text: (row) => row.rate },
    ];
    this.list.load();
  }
}
