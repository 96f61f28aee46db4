/*
 * Lists the persons of one party in one region with how often they used the app, and opens the
 * operations of one of them. The calling page supplies region, party and period, which the loader
 * reads when ngOnInit starts it. Tapping a name fetches that person's records for the same period,
 * gives them readable business names and pushes the detail page. The search narrows the loaded
 * persons by name or phone without a new request.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Api } from '@app/api/api';
import type { PersonUsage } from '@app/api/v2/reports/usage-report.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { operationName } from './operation-names';
import { ReportCentreButton } from './report-centre-button.component';

/** The users of one party in one region. */
@Component({
  selector: 'person-statistics',
  imports: [
    IonContent,
    LoadState,
    PageHeader,
    ReportCentreButton,
    ReportTable,
    SearchFilterPipe,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header title="人员使用统计">
      <report-centre-button startButtons [tag]="tag" />
      <velmor-searchbar belowTitle (outPut)="search = $event" />
    </page-header>
    <ion-content [scrollY]="false">
      @let found = navData.value | searchFilter: search : ['userName', 'phone'];
      <report-table [columns]="columns" [rows]="found" [frozen]="0">
        <load-state [of]="navData" [isEmpty]="!found.length" />
      </report-table>
    </ion-content>
  `,
})
export default class PersonStatisticsPage implements OnInit {
  /**
   * Has no default and must be set before ngOnInit, as the first load already sends it; the same
   * holds for type.
   */
  regionId!: string;
  /** The party, as an `EnterpriseType`. */
  type!: number;
  /**
   * Both ends of the period may be undefined and are sent as they are.
   */
  fromDate?: string;
  toDate?: string;
  tag?: unknown;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  search = '';
  /**
   * The request is built inside the function, since the fields it reads are not yet filled when
   * the class is constructed.
   */
  readonly navData = loader(
    () =>
      this.api.reports.querySoftOptionStatisticsByPerson(
        Velmor.enterpriseId,
        this.regionId,
        this.fromDate,
        this.toDate,
        this.type,
      ),
    [],
  );
  /**
   * The name is the one cell that reacts to a tap.
   */
  readonly columns: ReportColumns<PersonUsage> = [
    { title: '姓名', text: (row) => row.userName, width: 104, tap: (row) => this.goTarget(row) },
    { title: '手机号', text: (row) => row.phone, width: 130 },
    { title: '使用次数', text: (row) => row.num, width: 78 },
  ];

  ngOnInit(): void {
    this.navData.load();
  }

  /**
   * The detail page is pushed after the answer has arrived, so it opens with its records in place;
   * on an error the user stays here. The period is the one used for the list.
   */
  goTarget({ id, creatorUserId }: PersonUsage): void {
    this.api.reports
      .querySoftOptionStatisticsByPersonDetail(Velmor.enterpriseId, id, this.fromDate, this.toDate, creatorUserId)
      .pipe(this.dialogs.loading())
      .subscribe({
        next: (records) => {
          // A null answer becomes an empty list. The name is looked up by batch type, so 256 gives
          // 日常巡检, and a type without an entry gives 其它. The spread leaves the loaded records
          // unchanged.
          const navData = (records || []).map((record) => ({ ...record, targetName: operationName(record.batchType) }));
          this.nav.push(() => import('./person-statistics-detail.page'), { navData });
        },
        error: notLoaded(),
      });
  }
}
