/*
 * Shows how the targets of one category were scored. The caller passes the evaluation, the
 * category and its problems; ngOnInit then loads the rows of the category, which are joined with
 * the problems into lines and summed up for the template. From there goTo opens the photo list for
 * the problems it is given.
 */
import { DatePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { BONUS, type EvaluationDetail, type EvaluationProblem } from '@app/api/v2/safety/safety-evaluation.model';
import type { CategoryScore } from '@app/api/v2/safety/safety-scoring.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { checkPhotoGroup } from '../check-photo-group';
import { scoreLines, scoreSums } from './score-lines';

/** One category of an evaluation, target by target, with the check photos. */
@Component({
  selector: 'safety-evaluation-score',
  imports: [DatePipe, ImagesCameraComponent, IonContent, LoadState, PageHeader],
  templateUrl: './safety-evaluation-score.page.html',
  styleUrl: '../../rated-tasks/score-table.css',
})
export default class SafetyEvaluationScorePage implements OnInit {
  data!: EvaluationDetail;
  item!: CategoryScore;
  /** Those of the category. */
  problems: EvaluationProblem[] = [];

  /**
   * A template reaches only members of its class, so the imported function is put on it.
   */
  protected readonly photoGroup = checkPhotoGroup;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  /**
   * The function reads data, item and problems when it runs, so they must be set before ngOnInit.
   * The sums are spread in last: one named rows or lines would replace the entry before it.
   */
  readonly scores = loader(() =>
    this.api.safe
      .querySafetyEvaluationScore(Velmor.enterpriseId, this.data.id, this.item.categoryId)
      .pipe(map((rows) => ({ rows, lines: scoreLines(rows, this.problems), ...scoreSums(rows) }))),
  );

  get isBonus(): boolean {
    // Told by the name, as on the record page, so both follow the same constant.
    return this.item.categoryName === BONUS.name;
  }

  ngOnInit(): void {
    this.scores.load();
  }

  goTo(data: EvaluationProblem[]): void {
    this.nav.push(() => import('../../six-percent/report/six-percent-photo-list.page'), { data });
  }
}
