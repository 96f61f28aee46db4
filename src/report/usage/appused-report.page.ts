/*
 * Shows usage counts as a folding table with one column for each counted business. A load asks for
 * the period currently set in dates, and foldRows trims the answer to the rows the table needs.
 * The first load runs on init, and each change in the date bar starts another. Columns and cells
 * are matched by position alone, so countedBusinesses has to keep the order in which the items of
 * a row arrive.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import type { UsageRow } from '@app/api/v2/system/app-usage.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { HELP_CARD } from '@app/measure/help/help-card';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { lastDays, since } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import type { FoldRow } from '../folding/fold-rows';
import { FoldingTable } from '../folding/folding-table.component';
import { countedBusinesses } from './counted-businesses';

/**
 * Keeps the items beside the folding fields, as the columns read their counts from there.
 */
type UsageReportRow = FoldRow & Pick<UsageRow, 'items'>;

/**
 * Copies at most three levels. The top call has levels 3, its children 2 and their children 1,
 * where children becomes undefined and deeper records are dropped. A null list above that depth
 * becomes an empty one.
 */
const foldRows = (rows: UsageRow[] | null, levels = 3): UsageReportRow[] =>
  (rows || []).map(({ name, items, children }) => ({
    name,
    items,
    children: levels > 1 ? foldRows(children, levels - 1) : undefined,
  }));

/** How much was recorded with the app, business by business. */
@Component({
  selector: 'appused-report',
  imports: [IonButton, IonContent, IonIcon, DateBar, FoldingTable, LoadState, PageHeader],
  template: `
    <page-header [title]="reportTitle || '程序使用报表'">
      <ion-button aria-label="帮助" (click)="getHelp()"><ion-icon slot="icon-only" name="qv-tips" /></ion-button>
    </page-header>
    <date-bar [dates]="dates" [endsToday]="true" (changed)="list.load()" />
    <ion-content [scrollY]="false">
      <folding-table caption="名称" [columns]="columns" [rows]="list.value" [foldsAll]="false" [nameWidth]="156">
        <load-state [of]="list" />
      </folding-table>
    </ion-content>
  `,
})
export default class AppusedReportComponent implements OnInit {
  /**
   * When unset or empty, the header shows 程序使用报表.
   */
  reportTitle?: string;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), since(0, '1970-01-01')]);
  /**
   * The dates are read inside the function, so every load takes the period chosen by then, not the
   * one at construction.
   */
  readonly list = loader(
    () =>
      this.api.appUsed
        .usedReport(Velmor.enterpriseId, this.dates.startDate, this.dates.endDate)
        .pipe(map((rows) => foldRows(rows))),
    [],
  );
  /**
   * The titles are taken once, when the page is created, including the one that comes from the
   * configuration.
   */
  readonly columns: ReportColumns<UsageReportRow> = countedBusinesses().map(([title], position) => ({
    title,
    width: 76,
    // A row with fewer items than there are columns yields undefined here instead of failing.
    text: (row) => row.items?.[position]?.count,
  }));

  ngOnInit(): void {
    this.list.load();
  }

  getHelp(): void {
    this.nav.modal(() => import('./measure-batchs-help.page'), {}, HELP_CARD);
  }
}
