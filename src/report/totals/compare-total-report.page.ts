/*
 * Compares the companies over a range of dates in a folding table. ngOnInit settles the type and
 * the columns and starts the first load; a change of dates loads again. The filter popover works
 * on the loaded rows alone: it gets the companies with the present pick, and its answer becomes
 * filterList, which the table prefers to the full list while it isn't empty.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { lastDays } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { ContrastFilterComponent } from '@app/widgets/popover/contrast-filter.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { FoldingTable } from '../folding/folding-table.component';
import { companyRows, countsProblems, partySettings, type TotalRow } from './total-rows';

/** 总表: how much each company and project has measured, and how well. */
@Component({
  selector: 'total-report',
  imports: [IonButton, IonContent, IonIcon, DateBar, FoldingTable, LoadState, PageHeader],
  template: `
    <page-header [title]="reportTitle || '总表'">
      <ion-button aria-label="筛选" [disabled]="list.isEmpty" (click)="presentPopover($event)">
        <ion-icon slot="icon-only" name="qv-filter" />
      </ion-button>
    </page-header>
    <date-bar [dates]="dates" [endsToday]="true" (changed)="load()" />
    <ion-content [scrollY]="false">
      <folding-table [columns]="columns" [rows]="filterList.length ? filterList : list.value">
        <load-state [of]="list" />
      </folding-table>
    </ion-content>
  `,
})
export default class CompareTotalReportComponent implements OnInit {
  type: number = BatchType.Measurement;
  reportTitle?: string;

  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);

  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), lastDays(3, 90)]);
  /**
   * Dates and type are read when a load starts, so a reload picks up the range chosen by then. A
   * null answer becomes an empty table.
   */
  readonly list = loader(
    () =>
      this.api.reports
        .measurementCompare(Velmor.enterpriseId, this.dates.startDate, this.dates.endDate, this.type)
        .pipe(map((records) => companyRows(records || [], partySettings()))),
    [],
  );
  /** The companies that the user has picked. Without any, and after each load, all are shown. */
  filterList: TotalRow[] = [];
  columns: ReportColumns<TotalRow> = [];

  ngOnInit(): void {
    // The opener may pass null or 0, which replaces the default above, so it is restored here.
    // This has to come first, because both the columns and the request depend on the type.
    this.type ||= BatchType.Measurement;
    // Types that count problems get a single column without a rate; the others show measured
    // points and a pass rate.
    this.columns = countsProblems(this.type)
      ? [{ title: '问题数量', text: (row) => row.count }]
      : [
          { title: '测量点数', text: (row) => row.count },
          { title: '合格率', text: (row) => row.rate },
        ];
    this.load();
  }

  load(): void {
    // The pick holds row objects of the previous load. If it stayed, the table would go on showing
    // those old rows in place of the new ones.
    this.filterList = [];
    this.list.load();
  }

  presentPopover(event: Event): void {
    const company = this.list.value.map(({ id, name }) => ({ enterpriseId: id!, enterpriseName: name }));
    // Sends the present pick along, so the filter opens with it ticked and the user changes it
    // instead of starting over.
    const selected = this.filterList.map(({ id }) => id);
    this.dialogs
      .popover(event, ContrastFilterComponent, { company, selected })
      .subscribe(({ libraries }: { libraries: { id?: string; checked: boolean }[] }) => {
        // An entry that is in the answer but not ticked doesn't count, so both the id and the tick
        // are tested.
        const isPicked = ({ id }: TotalRow) => libraries.some((entry) => entry.checked && entry.id === id);
        // Filtering the full list keeps the table's order, whatever the order of ticking: c and
        // then a still gives a, c. With nothing ticked the result is empty and the template falls
        // back to all rows.
        this.filterList = this.list.value.filter(isPicked);
      });
  }
}
