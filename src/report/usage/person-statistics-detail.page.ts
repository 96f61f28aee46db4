/*
 * Lists the operations it is handed in a table of business and day, narrowed by a search. It makes
 * no request: the page of persons loads the records, adds the business names and pushes them in as
 * navData. The template filters the records again with the current search text and shows the empty
 * state when nothing is left.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { dayOf } from '@app/widgets/dates/date-range';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { ReportCentreButton } from './report-centre-button.component';

interface Operation {
  /** The name of its business. */
  targetName: string;
  /**
   * The search works on this full value, while the table shows the day that dayOf makes of it.
   */
  creationTime: string;
}

/** What one user recorded, and when. */
@Component({
  selector: 'person-statistics-detail',
  imports: [
    IonContent,
    EmptyState,
    PageHeader,
    ReportCentreButton,
    ReportTable,
    SearchFilterPipe,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header title="使用明细">
      <report-centre-button [tag]="tag" />
      <velmor-searchbar belowTitle (outPut)="search = $event" />
    </page-header>
    <ion-content [scrollY]="false">
      @let found = navData | searchFilter: search : ['targetName', 'creationTime'];
      <report-table [columns]="columns" [rows]="found" [frozen]="0">
        @if (!found.length) {
          <empty-state />
        }
      </report-table>
    </ion-content>
  `,
})
export default class PersonStatisticsDetailPage {
  /**
   * Filled by whoever opens the page; the empty default leads to the empty state rather than an
   * error.
   */
  navData: Operation[] = [];
  /**
   * Passed through untouched to the header button, which sends it along with its event before
   * going back.
   */
  tag?: unknown;

  search = '';
  readonly columns: ReportColumns<Operation> = [
    { title: '业务类型', text: (row) => row.targetName },
    { title: '日期', text: (row) => dayOf(row.creationTime) },
  ];
}
