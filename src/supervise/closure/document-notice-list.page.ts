/*
 * Lists an engineering's documents for one state at a time and marks those whose submission is
 * still on the phone. `ngOnInit` takes the server and the tabs from `local` and chooses the first
 * filter; entering the page then loads. The loader reads the current filter at each run and joins
 * the server's documents with the phone's waiting logs. Choosing a tab, pulling, returning to the
 * page and the `offline:refresh` event all lead to that same loader, while the search narrows the
 * loaded rows without a request.
 */
import { DatePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map } from 'rxjs';
import type { DocumentServer } from '@app/api/station/document-server';
import { DocumentStatus, type EnforcementDocument } from '@app/api/v2/safety/enforcement.model';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { listen } from '@app/widgets/listen';
import { loader } from '@app/widgets/loading/loader';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PackageTransfers } from '@app/widgets/offline/package-transfers';
import { PageHeader } from '@app/widgets/page-header.component';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { StateTabs } from '@app/widgets/tabs/state-tabs.component';
import { DocumentClosureApi } from '../station/document-closure-api';
import { documentTitle } from '../station/document-names';
import { RemainingDays } from '../station/remaining-days.component';
import { noticeTags, type NoticeTag } from './closure-rules';
import type { LocalDocumentOff } from './local-document-off';

/** The rectification notices and stop-work orders of an engineering, by their state. */
@Component({
  selector: 'document-notice-list',
  imports: [
    DatePipe,
    IonContent,
    PageHeader,
    PullRefresh,
    RemainingDays,
    SearchFilterPipe,
    StateTabs,
    StationLoadState,
    VelmorSearchbarComponent,
    RefusedNote,
  ],
  template: `
    <page-header [title]="region.fullName || region.name">
      <velmor-searchbar belowTitle (outPut)="keyName = $event" />
    </page-header>
    <state-tabs [tabs]="statuses" [value]="filter.value" (selected)="selectproblem($event)" />
    <ion-content>
      <pull-refresh (pulled)="data.reload($event)" />
      @let documents = data.value | searchFilter: keyName : searched;
      <div class="list">
        @for (document of documents; track document.id) {
          <button class="row" (click)="goProblem(document)">
            <span class="text">
              {{ titleOf(document) }}
              @if (waiting.has(document.id)) {
                <span class="tag waiting">待上传</span>
                <refused-note [records]="[document.id]" />
              }
              <small>{{ document.engineeringName }}</small>
              <small>{{ document.unitTypeName }}：{{ document.unitName }}</small>
              <small>签发时间：{{ document.issueTime | date: 'yyyy-MM-dd' }}</small>
              <small>更新时间：{{ document.lastModificationTime || document.creationTime | date: 'yyyy-MM-dd' }}</small>
            </span>
            <remaining-days [days]="document.remainDay" />
          </button>
        }
      </div>
      <station-load-state [server]="server" [of]="data" [isEmpty]="!documents.length" />
    </ion-content>
  `,
})
export default class DocumentNoticeListPage implements OnInit {
  /** With the id of three parts. */
  region!: PackageRegion;
  /**
   * Set by the caller together with `region`, and handed on to the document's page, so both work
   * on the same package.
   */
  local!: LocalDocumentOff;

  statuses: NoticeTag[] = [];
  /**
   * The chosen tab, which is also the query: its `value` and `isOverdue` are sent to the server.
   */
  filter!: NoticeTag;
  keyName = '';

  protected server!: DocumentServer;
  /** The documents whose submission is still on the phone. */
  protected waiting = new Set<string>();
  /**
   * The fields in which the search looks for the typed words.
   */
  protected readonly searched = ['code', 'engineeringName'];
  protected readonly titleOf = documentTitle;
  private readonly nav = inject(Navigator);
  private readonly transfers = inject(PackageTransfers);

  /**
   * Both sources have to answer before the list changes, so a row and its waiting mark belong to
   * the same load.
   */
  readonly data = loader<EnforcementDocument[]>(() => {
    // Renamed to the names that the query uses. The overdue tab sends three states combined in one
    // `Status` and an `IsOverdue` of 2; for the other tabs `IsOverdue` is undefined.
    const { value: Status, isOverdue: IsOverdue } = this.filter;
    // The server is asked with a prefix before the source id: `0800100001` becomes `GC0800100001`.
    const query = { EngSourceId: `GC${this.local.sourceId}`, Status, IsOverdue };
    return forkJoin([
      new DocumentClosureApi(this.server).documents(query),
      this.local.documentProblemLogSourceUp.findAll(),
    ]).pipe(
      map(([documents, logs]) => {
        // Covers the whole package, so it may contain documents of other tabs. It is set before
        // the documents are returned, so that new rows are drawn with the right marks.
        this.waiting = new Set(logs.map(({ documentId }) => documentId));
        return documents;
      }),
    );
  }, []);

  constructor() {
    // What an upload has sent no longer waits.
    listen('offline:refresh', () => this.data.reload());
  }

  /**
   * Must run before the first load, because the loader needs both `server` and `filter`.
   */
  ngOnInit(): void {
    this.server = this.local.server;
    this.statuses = noticeTags(this.local.ownId);
    // The overdue tab also includes this state, but in a combined value, and it comes later in the
    // list. The `!` holds because `noticeTags` puts a tab for this state in the list of every
    // region.
    this.filter = this.statuses.find(({ value }) => value === DocumentStatus.ToRectify)!;
  }

  /**
   * Loads at the first entry and again on the way back from a document, where a submission may
   * have been saved.
   */
  ionViewWillEnter(): void {
    this.data.reload();
  }

  selectproblem(tag: NoticeTag): void {
    // The filter has to change before the load starts, as the loader reads it at its start.
    this.filter = tag;
    this.data.load();
  }

  /** A submission that is on its way would be followed by another. */
  goProblem(document: EnforcementDocument): void {
    // Both conditions are needed. A waiting submission may still be opened and changed while no
    // transfer holds the package, and a document without one may be opened during a transfer; when
    // both hold, the tap does nothing.
    if (this.waiting.has(document.id) && this.transfers.holds(this.local)) return;
    // The region goes along unchanged because the problem's page further on needs its id of three
    // parts.
    this.nav.push(() => import('./document-closure.page'), { document, local: this.local, region: this.region });
  }
}
