/*
 * Loads one score sheet of a task, shapes it into tables through `sheetReport`, and lets the user
 * collect signatures and export the sheet. The task and the sheet come in as page data and must be
 * set before `ngOnInit` starts the load. The load and the export spread the same `sheet`
 * arguments, so both ask for the same sheet. An item leads on to its deductions.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { CategoryScore, ScoringItem } from '@app/api/v2/safety/safety-scoring.model';
import type { SpecialTaskGroup } from '@app/api/v2/safety/special-check.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { sheetReport } from './sheet-report';
import { SignatureSlot } from './signature-slot.component';

/** One score sheet of a task as the server holds it. */
@Component({
  selector: 'safe-check-sum-library-detail',
  imports: [IonButton, IonContent, LoadState, PageHeader, SignatureSlot],
  templateUrl: './safe-check-sum-library-detail.page.html',
  styleUrl: '../../rated-tasks/score-table.css',
})
export default class SafeCheckSumLibraryDetailPage implements OnInit {
  data!: SpecialTaskGroup;
  /** The score sheet. */
  item!: Pick<CategoryScore, 'categoryId' | 'categoryName'>;

  /**
   * This very array is handed to the signature list page, so it must not be replaced by a new one
   * while the page is open.
   */
  readonly signatures: string[] = [];
  readonly date = dayjs().format('YYYY-MM-DD HH:mm');

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly exporting = sender();

  /**
   * The request is built when `load` runs, not when the field is set up, because `sheet` reads
   * page data that a constructor does not have yet.
   */
  readonly report = loader(() => this.api.reports.querySafeCheckSumLibraryDetail(...this.sheet).pipe(map(sheetReport)));

  ngOnInit(): void {
    this.report.load();
  }

  /** Opens the deductions of an item. */
  goToProduction(data: ScoringItem): void {
    this.nav.push(() => import('./library-problem-points.page'), { data });
  }

  goSignatureList(): void {
    this.nav.push(() => import('@app/media/signature/signature-list.page'), { sendSignature: this.signatures });
  }

  print(): void {
    // The preview is pushed when the export emits its item, so a failed export opens no page.
    this.exporting
      .run(() => this.api.reports.querySafeCheckSumLibraryDetailWord(...this.sheet), { failed: '导出失败' })
      .subscribe((item) => this.nav.push(() => import('@app/media/pdf/file-preview.page'), { item }));
  }

  /**
   * `as const` makes this a tuple of fixed length. Without it the spread into the two API calls
   * would not type-check against their separate parameters.
   */
  private get sheet() {
    return [
      Velmor.enterpriseId,
      this.data.id,
      BatchType.SafetyScoring,
      this.data.status,
      this.item.categoryId,
    ] as const;
  }
}
