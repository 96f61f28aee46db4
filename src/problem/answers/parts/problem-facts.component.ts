/*
 * Turns a problem into rows of label and text, with its photos on top if the configuration asks
 * for them and the problem has a group. The derived texts are worked out when an input changes and
 * kept in fields, while the place and the tag's look are read from the problem directly. The row
 * for the result is left out when its text is empty.
 */
import { Component, Input, type OnChanges } from '@angular/core';
import { BatchType } from '@app/api/v2/checks/batch.model';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { lookOf } from '@app/core/problems/problem-looks';
import { Velmor } from '@app/core/velmor';
import type { FilesModule } from '@app/media/files/files-module';
import { itemLabel, resultText, timeLimitText } from '../problem-texts';
import { PhotoStrip } from './photo-strip.component';

/** What is wrong where, and until when it must be put right. Further rows are its content. */
@Component({
  selector: 'problem-facts',
  imports: [PhotoStrip],
  template: `
    @if (topImg && problem.groupId) {
      <photo-strip [group]="problem.groupId" [local]="local" />
    }
    <div class="list">
      <div class="field">
        <span>{{ itemLabel }}</span>
        <b>{{ name }}</b>
        @if (state) {
          <span class="tag" [class]="lookOf(problem.compareValue).tag">{{ state }}</span>
        }
      </div>
      <div class="field">
        <span>部位</span>
        <span>{{ problem.regionName }}</span>
      </div>
      @if (result) {
        <div class="field">
          <span>{{ resultLabel }}</span>
          <span>{{ result }}</span>
        </div>
      }
      <div class="field">
        <span>整改时限</span>
        <span>{{ timeLimit || '-' }}</span>
      </div>
      <ng-content />
    </div>
  `,
})
export class ProblemFacts implements OnChanges {
  @Input({ required: true }) problem!: ProblemResult;
  /**
   * The problems answered together; the result text is made from them as well as from `problem`.
   */
  @Input({ required: true }) items!: ProblemResult[];
  @Input({ required: true }) local!: FilesModule;
  @Input() name = '';
  /**
   * Only the words of the tag, which is hidden when they are empty; its look follows
   * `problem.compareValue`.
   */
  @Input() state = '';

  /**
   * Read once per component, so a later change of the setting shows only in a new one.
   */
  protected readonly topImg = !!Velmor.config.get('problemOff:imges:top');
  protected readonly lookOf = lookOf;
  protected itemLabel = '';
  protected resultLabel = '';
  protected result = '';
  protected timeLimit = '';

  /**
   * Runs before the first rendering and again when an input gets a new reference. A problem
   * changed in place keeps its old label, result and time limit here.
   */
  ngOnChanges(): void {
    const { problem } = this;
    this.itemLabel = itemLabel(problem);
    this.resultLabel = problem.batchType === BatchType.DailySafetyCheck ? '检查结果' : '测量结果';
    this.result = resultText(problem, this.items);
    // An empty text is shown as "-", so this row stays, unlike the result's.
    this.timeLimit = timeLimitText(problem);
  }
}
