/*
 * Shows a paged table of patrols and narrows it by dates, by project and by the kind in `flag`.
 * These three are plain state of the page: a change sets the state first and then calls
 * `report.load()`, and `request` reads whatever is in force at that moment. A tap on the place
 * hands the row's record to the detail page, which needs no request of its own for the fields.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { PatrolKind, type PatrolRecord } from '@app/api/v2/safety/safety-patrol.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { darkened } from '@app/theme/contrast';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { allDates, dayOf, lastDays } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { pagedReport } from '@app/widgets/report/paged-report';
import { ReportCell } from '@app/widgets/report/report-cell.directive';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { situationText, whenFound } from './patrol-texts';

/**
 * The dynamic kind has no title here; the `title` getter supplies it, as for any other flag that
 * isn't listed.
 */
const TITLES: Record<number, string | undefined> = {
  [PatrolKind.ScanCode]: '扫码巡查记录',
  [PatrolKind.NoCode]: '无码巡查记录表',
  [PatrolKind.Fixed]: '固定巡查记录表',
};

/**
 * Keyed by the `extend` value of a row. Another value finds no colour, and the text then keeps the
 * one it inherits.
 */
const LEVEL_COLOURS: Record<string, string | undefined> = {
  A: darkened('#EC3324'),
  B: darkened('#FF7F12'),
  C: darkened('#3194FF'),
};

/** What two lines of the first column hold. */
const NAME_LENGTH = 13;

/** The end of a place tells most. */
const placeOf = ({ regionName }: PatrolRecord) =>
  regionName?.length > NAME_LENGTH ? `…${regionName.slice(1 - NAME_LENGTH)}` : regionName;

/** The patrols of one kind that have reached the server. */
@Component({
  selector: 'security-record',
  imports: [DateBar, IonButton, IonContent, IonIcon, LoadState, PageHeader, ReportCell, ReportPager, ReportTable],
  template: `
    <page-header [title]="title">
      <ion-button aria-label="筛选" (click)="filter()"><ion-icon slot="icon-only" name="qv-filter" /></ion-button>
    </page-header>
    <date-bar [dates]="dates" (changed)="report.load()" />
    @if (project) {
      <div class="sub-title">项目：{{ project.name }}</div>
    }
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="report.value" [frozen]="1">
        <ng-template reportCell="situation" let-row>
          <span [style.color]="colours[row.extend]">{{ situationText(row) }}</span>
        </ng-template>
        <load-state [of]="report" />
      </report-table>
    </ion-content>
    <report-pager [of]="report" />
  `,
})
export default class SecurityRecordComponent implements OnInit {
  /**
   * The defaults of this and the next field hold unless the opener sets others; `ngOnInit` already
   * sends them with the first request.
   */
  batchType: number = BatchType.HazardSource;
  /** `PatrolKind` */
  flag: number = PatrolKind.Dynamic;

  /**
   * Stays undefined until a project is picked; the request then carries no region id, and the
   * template hides the project line.
   */
  project?: Region;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  /**
   * Read once at construction, so the table and the project picker keep to the same enterprise as
   * long as the page lives.
   */
  private readonly enterpriseId = Velmor.enterpriseId;

  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), allDates(0)]);
  /**
   * The arrow function defers to `request` at every call, so a later page or a reload uses the
   * current project and dates.
   */
  readonly report = pagedReport((skip, limit) => this.request(skip, limit), 30);
  /**
   * The first column is frozen and narrow, so `placeOf` shortens a name of more than 13 characters
   * to an ellipsis and its last 12: one of 20 loses its first 8, while one of exactly 13 stays
   * whole. The last two columns read "/" for a patrol that found nothing, as there is nothing to
   * rectify or close.
   */
  readonly columns: ReportColumns<PatrolRecord> = [
    { title: '位置', text: placeOf, width: 112, tap: (row) => this.goDetail(row) },
    { title: '巡查人', text: (row) => row.creatorUserName, width: 64 },
    { title: '巡查日期', text: (row) => dayOf(row.creationTime), width: 96 },
    { title: '检查情况', cell: 'situation', width: 96 },
    { title: '整改情况', text: (row) => whenFound(row, row.rectifysituation) },
    { title: '闭合状态', text: (row) => whenFound(row, row.closeStatus) },
  ];

  protected readonly colours = LEVEL_COLOURS;
  protected readonly situationText = situationText;

  get title(): string {
    return TITLES[this.flag] ?? '动态巡查记录表';
  }

  ngOnInit(): void {
    this.report.load();
  }

  /**
   * The regions are fetched anew each time, and the picker opens only once they have arrived.
   * Nothing changes in the table until a project comes back.
   */
  filter(): void {
    const { enterpriseId } = this;
    this.api.regions
      .query(enterpriseId, enterpriseId, RegionType.Project)
      .pipe(
        this.dialogs.loading(),
        concatMap((data) => openPicker(this.nav, 'SecurityRecordFilterComponent', { data })),
      )
      .subscribe({ next: (project) => this.selectProject(project), error: notLoaded() });
  }

  /**
   * The project must be set before the load, since `request` takes it from the field. There is no
   * way back to all projects here: a new pick only replaces the old one.
   */
  selectProject(project: Region): void {
    this.project = project;
    this.report.load();
  }

  goDetail(data: PatrolRecord): void {
    this.nav.push(() => import('./security-inspect-detail.component'), { data });
  }

  /**
   * The arguments go by position, so their order must match the API's; `flag` stands between the
   * paging and the dates.
   */
  private request(skip: number, limit: number) {
    const { enterpriseId, batchType, project, flag } = this;
    const { startDate, endDate } = this.dates;
    // prettier-ignore
    return this.api.safe.queryInspectionRecords(
      enterpriseId, batchType, project?.id, 'main,details', skip, limit, flag, startDate, endDate,
    );
  }
}
