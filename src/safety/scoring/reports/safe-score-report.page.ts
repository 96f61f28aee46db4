/*
 * Shows the scores of one task by category, beside a few facts about the task and three slots for
 * signatures. `ngOnInit` fills the facts from the page data and starts the load. From a category
 * the user goes on to one of its score sheets, chosen in a dialog unless there is exactly one. The
 * export takes the same task id and status as the load and opens its result in the preview page.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import { of } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { CategoryScore } from '@app/api/v2/safety/safety-scoring.model';
import type { SpecialTaskGroup } from '@app/api/v2/safety/special-check.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { SignatureSlot } from './signature-slot.component';

const TYPE = BatchType.SafetyScoring;

/** The scores of one task by category. Its signatures last as long as the page. */
@Component({
  selector: 'safe-score-report',
  imports: [IonButton, IonContent, LoadState, PageHeader, SignatureSlot],
  templateUrl: './safe-score-report.page.html',
  styleUrl: '../../rated-tasks/score-table.css',
})
export default class SafeScoreReportPage implements OnInit {
  data!: SpecialTaskGroup;

  facts: [label: string, value?: string][] = [];
  /**
   * The `[]` inside the callback gives each slot an array of its own. One shared array would put a
   * signature for 检查单位 under the other two labels as well.
   */
  readonly slots = ['检查单位', '受检项目', '项目经理'].map((label) => ({ label, signatures: [] as string[] }));
  readonly date = dayjs().format('YYYY-MM-DD HH:mm');

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly exporting = sender();

  /**
   * The arrow delays reading `data` until `load` is called, since the page data is not there while
   * the fields are set up.
   */
  readonly scores = loader(() =>
    this.api.reports.querySafeCheckSumCategoryDetail(Velmor.enterpriseId, this.data.id, TYPE, this.data.status),
  );

  ngOnInit(): void {
    // The facts wait for this hook for the same reason: `data` is unset in the constructor.
    const { taskName, missionTime, mainUnitName } = this.data;
    this.facts = [
      ['任务名称', taskName],
      ['检查月份', missionTime],
      ['施工单位', mainUnitName],
    ];
    this.scores.load();
  }

  goSafeScoreReport(row: CategoryScore): void {
    // This needs loaded scores, as `value!` would throw before that. If the row has category 5 and
    // the result lists sub-categories 51 and 52 under 5 and 61 under 6, the choices are 51 and 52.
    const sheets = this.scores
      .value!.subCategoryResult.filter(({ categoryId }) => categoryId === row.categoryId)
      .map(({ subCategoryId, subCategoryName }) => ({
        text: subCategoryName,
        value: { categoryId: subCategoryId, categoryName: subCategoryName },
      }));
    // `of` emits a lone sheet at once, so both branches end in the same subscriber. The task goes
    // along with the sheet because the next page needs both for its request.
    (sheets.length === 1 ? of(sheets[0].value) : this.dialogs.choose(sheets, '请选择评分表')).subscribe((item) =>
      this.nav.push(() => import('./safe-check-sum-library-detail.page'), { data: this.data, item }),
    );
  }

  /** The list that opens changes the signatures in place. */
  goSignature(sendSignature: string[]): void {
    this.nav.push(() => import('@app/media/signature/signature-list.page'), { sendSignature });
  }

  print(): void {
    // The export call takes its arguments by position, so the nulls hold places and cannot be
    // dropped. `request` is passed on uncalled, and `run` decides when it starts.
    const { id, status } = this.data;
    // prettier-ignore
    const request = () => this.api.reports.buildingSafetySummaryExportWord(
      Velmor.enterpriseId, TYPE, null, status, null, 0, 99999, null, null, id, null, null, 'PDF',
    );
    this.exporting
      .run(request, { failed: '导出失败' })
      .subscribe((item) => this.nav.push(() => import('@app/media/pdf/file-preview.page'), { item }));
  }
}
