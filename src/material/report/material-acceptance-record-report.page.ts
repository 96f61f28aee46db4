/*
 * Shows the server's deliveries page by page in a table that a filter can narrow. The filter page
 * answers with a filter, narrow stores it and loads the report, and the request reads it back for
 * the page asked for. A click in the table opens the delivery through the batch opener.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PullRefresh } from '@app/widgets/loading/pull-refresh.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { pagedReport } from '@app/widgets/report/paged-report';
import { ReportPager } from '@app/widgets/report/report-pager.component';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { batchOpener } from '../review/batch-opener';
import { materialConfig } from '../store/material-config';
import type { ChosenNode } from './material-acceptance-screen.component';
import type { MaterialFilter } from './material-filter-report.component';
import { recordColumns } from './record-columns';

/**
 * Ids 4 and 9 become "4,9". An empty or missing choice gives undefined, so that it does not
 * restrict the query.
 */
const idsOf = (chosen: ChosenNode[] = []) => chosen.map(({ id }) => id).join(',') || undefined;

/** The deliveries on the server, with how many of their lines have passed and who has reviewed them. */
@Component({
  selector: 'material-acceptance-record-report',
  imports: [IonButton, IonContent, IonIcon, LoadState, PageHeader, PullRefresh, ReportPager, ReportTable],
  template: `
    <page-header title="材料验收记录">
      @if (filterData) {
        <ion-button (click)="narrow()">清除</ion-button>
      }
      <ion-button aria-label="筛选" (click)="filter()">
        @if (filterData) {
          已筛选
        } @else {
          <ion-icon slot="icon-only" name="qv-filter" />
        }
      </ion-button>
    </page-header>
    @if (regionNames) {
      <div class="sub-title">{{ regionNames }}</div>
    }
    <ion-content [scrollY]="false">
      <pull-refresh (pulled)="report.reload($event)" />
      <report-table [columns]="columns" [rows]="report.value"><load-state [of]="report" /></report-table>
    </ion-content>
    <report-pager [of]="report" />
  `,
  styles: `
    .sub-title {
      justify-content: center;
      text-align: center;
    }
  `,
})
export default class MaterialAcceptanceRecordReportPage implements OnInit {
  /** Only one that narrows the report. */
  filterData?: MaterialFilter;
  /** The projects of the filter. */
  regionNames?: string;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly openBatch = batchOpener();

  readonly columns = recordColumns(materialConfig(), ({ id }) => this.openBatch(id));
  /**
   * The callback reads filterData when a page is requested, so later pages follow the same filter
   * as the first.
   */
  readonly report = pagedReport((skip, limit) => this.request(skip, limit));

  ngOnInit(): void {
    this.report.load();
  }

  filter(): void {
    // The present filter goes along as the starting choice. Without an answer narrow is not called
    // and the report stays as it is.
    this.nav
      .push(() => import('./material-filter-report.component'), { selecteds: this.filterData })
      .subscribe((filter: MaterialFilter) => this.narrow(filter));
  }

  /**
   * Called without a filter it clears the present one.
   */
  narrow(filter?: MaterialFilter): void {
    // A filter with no materials, no projects and a status id of 0 is dropped, so the header does
    // not claim that the report is filtered. A single project or a status of 2 is enough to keep
    // it.
    this.filterData = filter?.cl.length || filter?.xm.length || Number(filter?.sjStatus.id) ? filter : undefined;
    // With no projects the text is empty and the template leaves the line out.
    this.regionNames = filter?.xm.map(({ allName, name }) => allName || name).join('、');
    // Must come after filterData is set, because the request takes its values from there.
    this.report.load();
  }

  private request(skip: number, limit: number) {
    const { cl, xm, sjStatus } = this.filterData ?? {};
    // The id is turned into a number; 0 or something that is no number becomes undefined and
    // leaves the status open.
    const status = Number(sjStatus?.id) || undefined;
    // prettier-ignore
    return this.api.material.queryMaterialAcceptanceBatchReport(
      Velmor.enterpriseId, idsOf(cl), idsOf(xm), undefined, undefined, status, undefined, skip, limit,
    );
  }
}
