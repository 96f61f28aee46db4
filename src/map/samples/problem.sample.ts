/*
 * Keeps one marked problem and shows it as JSON under a button. A press hands the problem held so
 * far to `markProblem`, and what that emits replaces it, so the next press starts from the last
 * answer.
 */
import { JsonPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { PageHeader } from '@app/widgets/page-header.component';
import type { DrawingStore } from '../drawing/drawing-marker.page';
import { markProblem, type MarkedProblem } from '../drawing/mark-problem';

/** Marks a problem on a drawing, and again where it was marked. */
@Component({
  selector: 'problem-sample',
  imports: [JsonPipe, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="问题位置" />
    <ion-content class="ion-padding">
      <ion-button (click)="mark()">标记位置</ion-button>
      <pre>{{ problem | json }}</pre>
    </ion-content>
  `,
})
export default class ProblemSample {
  /**
   * The class sets neither this nor `region`; both must be assigned from outside before `mark`
   * runs.
   */
  local!: DrawingStore;
  region!: { id: string; name: string };
  problem?: MarkedProblem;

  private readonly nav = inject(Navigator);

  mark(): void {
    const { local, region, problem } = this;
    // Before the first answer `problem` is undefined, and so are `value` and `drawing`.
    markProblem(this.nav, { local, region, value: problem, drawing: problem?.drawing }).subscribe(
      (marked) => (this.problem = marked),
    );
  }
}
