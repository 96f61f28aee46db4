/*
 * Shows the scores of one evaluation and the parties involved in it. The caller passes data;
 * ngOnInit derives the facts from it and then loads record, which fetches the detail and the
 * problems together. The table waits for that answer, though its total comes from data, while the
 * facts show at once. A tap on a category hands the loaded detail and the problems of that
 * category to the score page, which need not fetch them again.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin } from 'rxjs';
import { Api } from '@app/api/api';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { BONUS, type EvaluationTaskRecord } from '@app/api/v2/safety/safety-evaluation.model';
import type { CategoryScore } from '@app/api/v2/safety/safety-scoring.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';

/** An evaluation as the server holds it: the weight and the score of each category. */
@Component({
  selector: 'safety-evaluation-record',
  imports: [IonContent, LoadState, PageHeader],
  template: `
    <page-header title="标准化评价记录" />
    <ion-content>
      <div class="sub-title">{{ data.taskName }}</div>
      @if (record.value; as record) {
        <table>
          <thead>
            <tr>
              <th style="width: 50%">评价项目</th>
              <th>权重</th>
              <th>得分</th>
            </tr>
          </thead>
          <tbody>
            @for (row of record.detail.details; track row.categoryId) {
              <tr>
                <td class="wording">
                  <button (click)="goSafeScoreReport(row)">{{ row.categoryName }}</button>
                </td>
                <td>{{ weightOf(row) }}</td>
                <td>{{ scoreOf(row) }}</td>
              </tr>
            }
          </tbody>
          <tfoot>
            <tr>
              <td class="wording" colspan="2">总分</td>
              <td>{{ data.score }}</td>
            </tr>
          </tfoot>
        </table>
      }
      <load-state [of]="record" />
      <div class="list">
        @for (fact of facts; track fact[0]) {
          <div class="field">
            <span>{{ fact[0] }}</span>
            <span>{{ fact[1] }}</span>
          </div>
        }
      </div>
    </ion-content>
  `,
  styleUrl: '../../rated-tasks/score-table.css',
})
export default class SafetyEvaluationRecordPage implements OnInit {
  data!: EvaluationTaskRecord;

  facts: [label: string, value?: string][] = [];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * forkJoin gives a value once both requests have completed, and none if either fails, so whoever
   * reads record.value finds both parts. The function reads data, which is unset during
   * construction; that is why ngOnInit starts the load.
   */
  readonly record = loader(() =>
    forkJoin({
      detail: this.api.safe.querySafetyEvaluationRecordDetail(
        Velmor.enterpriseId,
        this.data.id,
        BatchType.SafetyEvaluation,
      ),
      problems: this.api.safe.queryProblemResult(Velmor.enterpriseId, this.data.id!),
    }),
  );

  ngOnInit(): void {
    const { data } = this;
    // The template tracks the rows by label, so the labels must differ. A name that the evaluation
    // lacks leaves the right side of its row blank.
    this.facts = [
      ['监督机构', data.superviseQuarterName],
      ['建设单位', data.buildUnitName],
      ['施工单位', data.mainUnitName],
      ['项目经理', data.projectManagerName],
      ['监理单位', data.superUnitName],
      ['项目总监', data.supervisorName],
    ];
    this.record.load();
  }

  weightOf({ categoryName, weights }: CategoryScore): string {
    // The bonus category is told by its name and shows a slash for its weight; a weight of 15 in
    // another category shows as 15%.
    return categoryName === BONUS.name ? '/' : `${weights}%`;
  }

  scoreOf({ categoryName, score }: CategoryScore): CategoryScore['score'] {
    // Caps the bonus alone: with a limit of 5, a score of 7 shows as 5 and a 3 stays 3. The
    // leading check passes 0, null and undefined through; Math.min would turn null into 0 and show
    // a score where there is none.
    return score && categoryName === BONUS.name ? Math.min(score, BONUS.limit) : score;
  }

  goSafeScoreReport(item: CategoryScore): void {
    // The loose comparison catches null and undefined, while a score of 0 still opens the page.
    if (item.score == null) return toast('暂无数据');
    // The buttons that lead here are drawn only when record.value is there, so the assertion
    // holds.
    const { detail, problems: all } = this.record.value!;
    // Cutting the last five characters leaves the id of the category: '1200003' belongs to '12'.
    // The comparison is strict, so both ids have to be text.
    const problems = all.filter(({ lib_CategoryId }) => lib_CategoryId?.slice(0, -5) === item.categoryId);
    this.nav.push(() => import('./safety-evaluation-score.page'), { data: detail, item, problems });
  }
}
