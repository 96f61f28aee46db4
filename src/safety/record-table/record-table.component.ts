/*
 * Lays out the header, date bar, table and pager around a page object that owns the state. Taps
 * and date changes are passed to that object's methods, and the rows come back through its
 * `report`, so this component holds only what differs in looks: title, columns and the text for an
 * empty table. The button for clearing appears only while a filter is in force.
 */
import { Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';
import type { RecordTablePage } from './record-table-page';

/** The whole screen of a `RecordTablePage`. */
@Component({
  selector: 'record-table',
  imports: [DateBar, IonButton, IonContent, IonIcon, LoadState, PageHeader, ReportPager, ReportTable],
  template: `
    <page-header [title]="title">
      @if (of.isClear) {
        <ion-button (click)="of.clear()">清除</ion-button>
      }
      <ion-button aria-label="筛选" (click)="of.tosearch()"><ion-icon slot="icon-only" name="qv-filter" /></ion-button>
    </page-header>
    <date-bar [dates]="of.dates" (changed)="of.datesChanged()" />
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="of.report.value">
        <load-state [of]="of.report" [empty]="empty" />
      </report-table>
    </ion-content>
    <report-pager [of]="of.report" />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  host: { '[attr.title]': 'null' },
})
export class RecordTable<Row> {
  /**
   * The filter's type is `any` because nothing here reads the filter; only the type of the rows
   * has to agree with `columns`.
   */
  @Input({ required: true }) of!: RecordTablePage<Row, any>;
  /**
   * Shares its name with the HTML attribute, so the host binding sets that to null; otherwise a
   * title written as plain text would also show as a tooltip over the screen.
   */
  @Input({ required: true }) title!: string;
  @Input({ required: true }) columns!: ReportColumns<Row>;
  @Input() empty = '暂无数据';
}
