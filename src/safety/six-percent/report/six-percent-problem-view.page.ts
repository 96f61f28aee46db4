/*
 * Loads one problem by its id and shows it as rows of label and text, followed by dates, photos
 * and links. `factsOf` works out the plain rows once, when the answer arrives, and the template
 * puts a dash where a text is missing. The two links reuse what was loaded: the log opens with the
 * records that came with the problem, the drawing with the problem's own fields.
 */
import { DatePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import type { ProblemResult, RectifyRecord } from '@app/api/v2/checks/problem.model';
import { Navigator } from '@app/core/navigator';
import { problemStatusLabel } from '@app/core/problems/problem-labels';
import { problemState } from '@app/core/problems/problem-state';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';

/** One problem as the server has it, with the ways to its place and to its log. */
@Component({
  selector: 'six-percent-problem-view',
  imports: [DatePipe, ImagesCameraComponent, IonContent, LoadState, PageHeader],
  template: `
    <page-header title="问题详情" />
    <ion-content>
      @if (data.value; as problem) {
        <div class="list">
          @for (fact of problem.facts; track fact.label) {
            <div class="field">
              <span>{{ fact.label }}</span>
              <span>{{ fact.text || '-' }}</span>
            </div>
          }
          <div class="field">
            <span>检查时间</span>
            <span>{{ (problem.creationTime | date: 'yyyy-MM-dd HH:mm') || '-' }}</span>
          </div>
          <div class="field">
            <span>整改时限</span>
            <span>{{ (problem.rectificationTimeLimit | date: 'yyyy-MM-dd') || '-' }}</span>
          </div>
          <div class="field">
            <span>问题照片</span>
            <images-camera [group]="problem.groupId" [isView]="true" />
          </div>
          @if (problem.drawingId) {
            <button class="field arrow" (click)="goMap(problem)">
              <span>问题原位</span>
              <span>查看图纸</span>
            </button>
          }
          <button class="field arrow" (click)="viewLog(problem.rectifyRecords ?? [])">
            <span>问题日志</span>
            <span>{{ problem.rectifyRecords?.length ?? 0 }}条</span>
          </button>
        </div>
      }
      <load-state [of]="data" />
    </ion-content>
  `,
})
export default class SixPercentProblemViewComponent implements OnInit {
  /** The id of the problem's result record. */
  target!: string;

  /**
   * Runs only when `load` is called, by which time `target` and `api` are set. The facts are added
   * to a copy of the answer. If the server has no such problem the value stays undefined and the
   * template draws no rows.
   */
  readonly data = loader(() =>
    this.api.batchs
      .batchResultsGet(Velmor.enterpriseId, this.target)
      .pipe(map((problem) => (problem ? { ...problem, facts: factsOf(problem) } : undefined))),
  );

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.data.load();
  }

  /**
   * Offered only for a problem with a `drawingId`. The default gives `maps` a `geomeryPointId`
   * even where the problem has none; the other fields pass unchanged.
   */
  goMap({ geomeryPointId = '', ...position }: ProblemResult): void {
    this.nav.push(() => import('@app/map/drawing/in-situ-drawing.page'), { maps: { ...position, geomeryPointId } });
  }

  /**
   * The template passes an empty list when the problem has no records, so the log page opens with
   * its empty state.
   */
  viewLog(daysnav: RectifyRecord[]): void {
    this.nav.push(() => import('./six-percent-problem-records.page'), { daysnav });
  }
}

/**
 * May stand below the class since it is first read when an answer arrives, after the module has
 * run. The labels must differ from each other, because the template tracks the rows by them. The
 * status isn't taken from one field but derived by `problemState` and then worded.
 */
const factsOf = (problem: ProblemResult) => [
  { label: '检查内容', text: problem.targetName },
  { label: '问题描述', text: problem.description },
  { label: '部位', text: problem.regionName },
  { label: '状态', text: problemStatusLabel(problemState(problem)) },
  { label: '责任单位', text: problem.accountabilityUnitName },
  { label: '责任人', text: problem.liabilityName },
];
