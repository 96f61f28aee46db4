/*
 * Arranges a screen from a header, tabs if the page projects them, the record's lines and a table.
 * The loader belongs to the page, which also starts it; here its `value` gives the rows, and
 * `load-state` gets the loader itself from inside the table.
 */
import { Component, Input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { LoadState } from '@app/widgets/loading/load-state.component';
import type { Loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable } from '@app/widgets/report/report-table.component';

/** The whole screen of a page that lists the targets of one record. Its content says which, and `<batch-tabs>` offer others. */
@Component({
  selector: 'target-table',
  imports: [IonContent, LoadState, PageHeader, ReportTable],
  template: `
    <page-header [title]="title" />
    <ng-content select="batch-tabs" />
    <div class="record"><ng-content /></div>
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="of.value"><load-state [of]="of" /></report-table>
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
    .record {
      padding: 8px var(--gap);
      background: var(--surface);
      font-size: 15px;
      line-height: 24px;
    }
  `,
  host: { '[attr.title]': 'null' },
})
export class TargetTable<Row> {
  /**
   * The host drops its own `title` attribute, which browsers would otherwise show as a tooltip
   * over the content.
   */
  @Input({ required: true }) title!: string;
  @Input({ required: true }) of!: Loader<Row[]>;
  /**
   * Shares `Row` with the loader, so columns that don't fit the loaded rows fail to compile.
   */
  @Input({ required: true }) columns!: ReportColumns<Row>;
}
