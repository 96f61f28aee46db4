/*
 * Lists the batches that wait for review and the reviewed ones under two tabs. One loader fetches
 * both lists together whenever the page is entered or pulled down, and `list` picks the one to
 * draw, so changing tabs sends no request. A tap hands the record's id to the batch opener,
 * together with whether it came from the waiting tab.
 */
import { DatePipe, SlicePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { catchError, forkJoin, map, throwError } from 'rxjs';
import { Api } from '@app/api/api';
import { ApprovalAction, type MaterialApprovalRecord } from '@app/api/v2/materials/material.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { StateTabs, type StateTab } from '@app/widgets/tabs/state-tabs.component';
import { batchOpener } from './batch-opener';

/**
 * These are flags: the queries join two of them with |, while the template compares a record's
 * status with a single one.
 */
const { Submitted, InReview, Rejected, Passed } = ApprovalAction;
/**
 * Goes with both queries as their bound. The template's slice only cuts what has been fetched and
 * asks for nothing more.
 */
const MOST_RECORDS = 999;
const OFFLINE = '无网络，离线工作请点入口';

/** The batches that wait for their review, and the reviewed ones. */
type View = 'list' | 'record';

/** The first page of the material acceptance. Its lists need a connection; 入口 leads to the work without one. */
@Component({
  selector: 'material-examine-list',
  imports: [DatePipe, SlicePipe, IonButton, IonContent, LoadState, MoreRows, PageHeader, PullRefresh, StateTabs],
  template: `
    <page-header title="材料验收"><ion-button (click)="rukou()">入口</ion-button></page-header>
    <state-tabs [tabs]="tabs" [value]="list" (selected)="list = $event.value" />
    <ion-content>
      <pull-refresh (pulled)="records.reload($event)" />
      @let shown = records.value[list];
      <div class="list">
        @for (record of shown | slice: 0 : more.shown; track $index) {
          <button class="row" (click)="show(record)">
            <span class="text">
              {{ record.regionName }}
              <small>{{ record.text }}</small>
            </span>
            <span class="side">
              @if (list === 'record') {
                @if (+record.status === rejected) {
                  <span class="tag fail">驳回</span>
                } @else {
                  <span class="tag pass">通过</span>
                }
              }
              <small>{{ record.creationTime | date: 'yyyy/MM/dd' }}</small>
              <small>上传人：{{ record.creatorUserName }}</small>
            </span>
          </button>
        }
      </div>
      <more-rows #more [of]="shown.length" />
      <load-state [of]="records" [isEmpty]="!shown.length" />
    </ion-content>
  `,
  styles: `
    .side {
      max-width: 40%;
      text-align: end;
    }
  `,
})
export default class MaterialExamineListComponent {
  /**
   * Besides choosing the rows, it decides in `show` whether a batch opens as one to be reviewed.
   */
  list: View = 'list';

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly openBatch = batchOpener();

  /**
   * A template reaches the members of its class but not the constants of the module, hence this
   * field.
   */
  readonly rejected = Rejected;
  readonly tabs: StateTab<View>[] = [
    { name: '待审核', value: 'list' },
    { name: '审核记录', value: 'record' },
  ];
  /**
   * forkJoin yields once both requests have completed and fails as soon as one does, so the two
   * lists come from the same load. Status 0 is what HttpClient reports when no answer came; it
   * becomes the hint to work offline, and other failures pass on unchanged.
   */
  readonly records = loader<Record<View, MaterialApprovalRecord[]>>(
    () =>
      forkJoin({ list: this.query(Submitted | InReview), record: this.query(Rejected | Passed) }).pipe(
        catchError((failure) => throwError(() => (failure?.status === 0 ? OFFLINE : failure))),
      ),
    { list: [], record: [] },
  );

  /**
   * Ionic calls this on every entry, also on the way back from a batch, when the page still exists
   * and ngOnInit would not run again. A batch reviewed in between can thus change its tab.
   */
  ionViewWillEnter(): void {
    this.records.reload();
  }

  show({ id }: MaterialApprovalRecord): void {
    this.openBatch(id, this.list === 'list');
  }

  /** Opens the offline packages, in which deliveries are recorded and reviewed. */
  rukou(): void {
    this.nav.push(() => import('../packages/material-region-list.page'));
  }

  /**
   * Takes flags joined with |, such as Rejected | Passed for the second tab. An answer without
   * items becomes an empty list, because the template reads its length.
   */
  private query(actions: number) {
    return this.api.material
      .queryMaterialBatchApprovalRecord(Velmor.enterpriseId, undefined, actions, 0, MOST_RECORDS)
      .pipe(map((answer) => answer?.items ?? []));
  }
}
