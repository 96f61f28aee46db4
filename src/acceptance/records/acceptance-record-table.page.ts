/*
 * Puts the record of a batch on one page, with its sheets, photos and score tables. Choosing and
 * loading the batch is left to the inherited page, which is typed by the record; this class
 * supplies the function that makes that record, and the order of roles for the template. Its two
 * actions lead away from the page: one starts a spot check on the shown batch, the other opens the
 * sheet of its targets.
 */
import { DatePipe } from '@angular/common';
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { ROLE_ORDER, acceptanceRecord, type AcceptanceRecord } from './acceptance-record';
import { BatchRecordPage } from './batch-record-page';
import { BatchTabs } from '@app/widgets/tabs/batch-tabs.component';
import { GroupPhotos } from './group-photos.component';
import { AcceptanceRateSheetComponent } from './sheets/acceptance-rate-sheet.component';
import { AcceptanceRecordSheetComponent } from './sheets/acceptance-record-sheet.component';
import { ScoreDetailTableComponent } from './sheets/score-detail-table.component';

/** 验收记录表: what all parties have recorded of a batch, one below the other. */
@Component({
  selector: 'acceptance-record-table',
  imports: [
    AcceptanceRateSheetComponent,
    AcceptanceRecordSheetComponent,
    BatchTabs,
    DatePipe,
    GroupPhotos,
    IonButton,
    IonContent,
    LoadState,
    PageHeader,
    ScoreDetailTableComponent,
  ],
  templateUrl: './acceptance-record-table.page.html',
  styleUrls: ['./sheet.css', './spot-check.css'],
  styles: `
    .description,
    .verdicts {
      margin: 0;
      padding: 8px var(--gap);
      background: var(--surface);
      font-size: 15px;
      line-height: 24px;
    }
    .info {
      width: 100%;
      table-layout: fixed;
      overflow-wrap: anywhere;
    }
    .info th {
      padding-inline: 2px;
    }
    .info td {
      padding-inline: 1px;
    }
  `,
})
export default class AcceptanceRecordTablePage extends BatchRecordPage<AcceptanceRecord> {
  protected readonly roles = ROLE_ORDER;
  /**
   * The function itself, not a result: it takes a batch as received and returns the record that
   * `shown` holds.
   */
  protected readonly prepare = acceptanceRecord;

  /**
   * Needs a loaded record. The spot check gets the batch as it was received, not the figures
   * derived for display.
   */
  check(): void {
    this.startSpotCheck(this.shown.value!.detailData);
  }

  /** 省统表 */
  openPop(): void {
    // Needs a current batch. Its key is spelt `batchid` here but handed on as `batchId`.
    const batchId = this.currentBatch!.batchid;
    this.nav.push(() => import('../targets-sheet/acceptance-batch-targets.component'), { batchId });
  }
}
