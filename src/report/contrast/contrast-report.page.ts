/*
 * Asks the server for the scores of the chosen regions in a period and shows them as a table.
 * `table` fetches the answer and has `contrastTable` turn it into columns, totals and rows, which
 * the template binds directly. It is loaded once at the start and again whenever the date bar
 * reports a change.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { lastDays } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { ReportCell } from '@app/widgets/report/report-cell.directive';
import { ReportTable, type RowShade } from '@app/widgets/report/report-table.component';
import { partySettings } from '../totals/total-rows';
import { contrastTable, type ContrastRow } from './contrast-table';

/**
 * Indexed by the depth of a row. The third level, depth 2, finds nothing here and stays unshaded.
 */
const SHADES: RowShade[] = ['strong', 'light'];

/** The scores of several regions side by side. */
@Component({
  selector: 'contrast-report',
  imports: [IonContent, DateBar, LoadState, PageHeader, ReportCell, ReportTable],
  template: `
    <page-header [title]="reportTitle || '报表'" />
    <date-bar [dates]="dates" [endsToday]="true" (changed)="table.load()" />
    <ion-content [scrollY]="false">
      <report-table
        [columns]="table.value.columns"
        [totals]="table.value.totals"
        [rows]="table.value.rows"
        [shade]="shade"
      >
        <load-state [of]="table" [isEmpty]="!table.value.rows.length" />
        <ng-template reportCell="heading" let-row>
          <div [style.padding-left.px]="8 * row.depth">{{ row.name }}</div>
        </ng-template>
      </report-table>
    </ion-content>
  `,
})
export default class ContrastReportComponent implements OnInit {
  /** Ids joined by ",". */
  regions!: string;
  /**
   * Stands when the page is opened without a type; it goes to the server as the last argument of
   * the request.
   */
  type: number = BatchType.Measurement;
  reportTitle?: string;

  private readonly api = inject(Api);

  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), lastDays(3, 90)]);
  /**
   * The dates and party settings are read inside the function, so a reload picks up the period
   * chosen last. Reading them outside would freeze the first period.
   */
  readonly table = loader(() => {
    const { dateType, startDate, endDate } = this.dates;
    // The name decides the shape of the table: with it a region takes four columns, and undefined
    // reduces that to one.
    const { showsParties, partyName } = partySettings();
    return this.api.reports
      .regionScoreCompareReport(Velmor.enterpriseId, this.regions, dateType, startDate, endDate, this.type)
      .pipe(map((answer) => contrastTable(answer, showsParties ? partyName : undefined)));
  }, contrastTable(null));
  /**
   * An arrow property, since the table component receives the function itself and calls it without
   * this page as `this`.
   */
  protected readonly shade = (row: ContrastRow) => SHADES[row.depth];

  ngOnInit(): void {
    // `regions` is filled in from outside the class and has no value yet in the constructor, so
    // the first request waits until here.
    this.table.load();
  }
}
