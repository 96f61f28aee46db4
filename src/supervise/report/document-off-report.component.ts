/*
 * Shows the issued documents of one `type` as a paged table that can be narrowed by issue date.
 * The documents are collected from both stations once and then replayed, so a new period or
 * another part filters and slices the list in memory. Which projects to ask about comes from the
 * packages query, whose last result goes through `engineeringsWithDocuments`. A tap on a
 * document's code opens its problems.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { defer, last, map, shareReplay, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { DocumentServers } from '@app/api/station/document-servers';
import { DocumentStatus, DocumentType } from '@app/api/v2/safety/enforcement.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { DateBar } from '@app/widgets/dates/date-bar.component';
import { allDates, dayOf, lastDays } from '@app/widgets/dates/date-range';
import { ReportDates } from '@app/widgets/dates/report-dates';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { pagedReport } from '@app/widgets/report/paged-report';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { LocalDocumentOffPackages } from '../closure/local-document-off-packages';
import { engineeringsWithDocuments } from '../station/engineerings-with-documents';
import { isIssuedIn, issuedDocuments, type ReportLine } from './issued-documents';

/**
 * A status that is missing here gives no text. Returned documents need no entry, because
 * `issuedDocuments` hands them over as `ToRectify`.
 */
const STATES: Record<number, string | undefined> = {
  [DocumentStatus.ToRectify]: '待整改',
  [DocumentStatus.ToVerify]: '待验证',
  [DocumentStatus.AwaitsSignedReply]: '待签认',
  [DocumentStatus.Closed]: '已关闭',
};

/** How far the documents of one type are that the stations have issued in a period. */
@Component({
  selector: 'document-off-report',
  imports: [DateBar, IonContent, PageHeader, ReportPager, ReportTable, StationLoadState],
  template: `
    <page-header [title]="title" />
    <date-bar [dates]="dates" (changed)="report.load()" />
    <ion-content [scrollY]="false">
      <report-table [columns]="columns" [rows]="report.value" [frozen]="1">
        <station-load-state [server]="stations[0]" [of]="report" />
      </report-table>
    </ion-content>
    <report-pager [of]="report" />
  `,
})
export default class DocumentOffReportComponent implements OnInit {
  /** `DocumentType` */
  type: number = DocumentType.Rectification;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly servers = inject(DocumentServers);
  /**
   * Both are asked for documents, while the load state in the template is tied to the first.
   */
  protected readonly stations = [this.servers.at(0), this.servers.at(1)];

  /**
   * The date bar and the filter in `report` share this one object: the bar changes it, and the
   * reload that follows reads the new range from it.
   */
  readonly dates = new ReportDates([lastDays(1, 7), lastDays(2, 30), allDates(3)]);
  /** Fetched once for all periods and parts. */
  private readonly issued = defer(() => issuedDocuments(this.stations, this.projects(), this.type)).pipe(
    shareReplay(1),
  );
  /**
   * The total is taken after the date filter but before the slice, so the pager counts matching
   * lines. With 70 matches, skip 60 and limit 30 give 10 items and a total of 70. A failed fetch
   * is not replayed; the next load starts it again.
   */
  readonly report = pagedReport(
    (skip, limit) =>
      this.issued.pipe(
        map((all) => all.filter((line) => isIssuedIn(this.dates, line))),
        map((lines) => ({ items: lines.slice(skip, skip + limit), totalNum: lines.length })),
      ),
    30,
  );
  readonly columns: ReportColumns<ReportLine> = [
    { title: '文书编号', text: ({ code }) => code, width: 84, tap: (line) => this.goto(line) },
    { title: '工程名称', text: ({ engineeringName }) => engineeringName, width: 128, isLeftAligned: true },
    { title: '签发日期', text: ({ issueTime }) => dayOf(issueTime), width: 92 },
    { title: '状态', text: ({ status }) => STATES[status], width: 56 },
  ];

  /**
   * Any type other than `StopWork` gets the heading for rectification.
   */
  get title(): string {
    return this.type === DocumentType.StopWork ? '责令停工通知书' : '责令整改通知书';
  }

  ngOnInit(): void {
    // The first load is also what makes `defer` read `type`, so a type set after construction but
    // before this point still counts.
    this.report.load();
  }

  /**
   * The line still carries the `webIndex` added to it when it was fetched, which tells its station
   * apart from the other one.
   */
  goto(item: ReportLine): void {
    this.nav.push(() => import('../log/document-problem-list.page'), { item });
  }

  /** In the user's engineerings, whether their packages are on the phone or not. */
  private projects() {
    const packages = new LocalDocumentOffPackages(this.api, Velmor.enterpriseId);
    // Intermediate results are skipped, since the station requests should start from the final
    // list and run once.
    const all = packages.query().pipe(
      last(),
      tap(() => {
        // The query reports a failure in this property, so it is turned into an error here.
        // Otherwise a list cut short by the failure would pass for the full report.
        if (packages.failure) throw packages.failure;
      }),
    );
    return engineeringsWithDocuments(this.stations, all);
  }
}
