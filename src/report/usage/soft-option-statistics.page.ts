/*
 * Shows user counts for a period as a folding table, and leads from a leaf to the persons behind
 * it. Period and project filter are kept in fields that the loader reads on each load, so a change
 * takes effect with the next one. The date bar and the filter modal both end in such a load. A
 * tapped row hands its party and the current period to the next page, so that both pages cover the
 * same days.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { lastDays, lastMonths } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { FoldingTable } from '../folding/folding-table.component';
import { withinThreeMonths } from '../lists/three-months';
import type { ProjectChoice } from './projects/company-projects';
import { userCounts, type UserCount } from './user-counts';

/** How many people of each party used the app, by project and region. */
@Component({
  selector: 'soft-option-statistics',
  imports: [IonButton, IonContent, IonIcon, DateBar, FoldingTable, LoadState, PageHeader],
  template: `
    <page-header title="软件使用统计">
      <ion-button aria-label="筛选" (click)="filter()"><ion-icon slot="icon-only" name="qv-filter" /></ion-button>
    </page-header>
    <date-bar [dates]="dates" [accepts]="accepts" (changed)="userData.load()" />
    <ion-content [scrollY]="false">
      <folding-table
        caption="项目/用户"
        [columns]="columns"
        [rows]="userData.value"
        [nameWidth]="240"
        (leafTap)="goUserItem($event)"
      >
        <load-state [of]="userData" />
      </folding-table>
    </ion-content>
  `,
})
export default class SoftOptionStatisticsPage implements OnInit {
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * The ids joined by commas, or undefined as long as no filter has been confirmed, in which case
   * the request goes out without one.
   */
  projectids?: string;
  readonly dates = new ReportDates([lastDays(1, 7), lastMonths(2, 1), lastMonths(0, 3)]);
  /**
   * A null answer is replaced by an empty list before userCounts shapes the rows.
   */
  readonly userData = loader(
    () =>
      this.api.reports
        .querySoftOptionStatistics(Velmor.enterpriseId, this.projectids, this.dates.startDate, this.dates.endDate)
        .pipe(map((rows) => userCounts(rows || []))),
    [],
  );
  readonly columns: ReportColumns<UserCount> = [{ title: '使用人数', text: (row) => row.num }];

  /**
   * Stays a field initialiser because inject needs the injection context of construction.
   */
  readonly accepts = withinThreeMonths(inject(Dialogs));

  ngOnInit(): void {
    this.userData.load();
  }

  /**
   * The load hangs on complete, which follows next, so the new ids are already in place when the
   * request is built.
   */
  filter(): void {
    this.nav
      .modal(() => import('./projects/project-form-chooser.page'))
      .subscribe({
        // Projects a and b give "a,b". An empty list gives an empty text, which ?? lets through
        // and which so clears the filter; an undefined projForm keeps the previous ids.
        next: ({ projForm }: ProjectChoice) =>
          (this.projectids = projForm?.map(({ id }) => id).join(',') ?? this.projectids),
        complete: () => this.userData.load(),
      });
  }

  /**
   * The party's fields are spread into the page's own, and the dates are renamed to the names that
   * page reads. They come last, so they win over fields of the same name.
   */
  goUserItem({ party }: UserCount): void {
    const { startDate: fromDate, endDate: toDate } = this.dates;
    this.nav.push(() => import('./person-statistics.page'), { ...party, fromDate, toDate });
  }
}
