/*
 * Draws document problems as a column of buttons and hands the tapped one back whole through
 * `chosen`; it neither loads data nor navigates. A row starts with the picture at `url`, or a text
 * in its place when there is none. The bold headings depend on `rangeId` and `electronId`
 * separately, so a row can carry both, one or neither.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import type { DocumentProblem } from '@app/api/v2/safety/enforcement.model';
import { PreloadImageComponent } from '@app/media/viewer/preload-image.component';
import { checkContent } from '../station/document-names';

@Component({
  selector: 'problem-rows',
  imports: [PreloadImageComponent],
  template: `
    <div class="list">
      @for (problem of problems; track problem.id) {
        <button class="row arrow" (click)="chosen.emit(problem)">
          @if (problem.url) {
            <preload-image class="picture" [src]="problem.url" />
          } @else {
            <span class="picture">无照片</span>
          }
          <span class="text">
            @if (problem.rangeId) {
              <b>{{ problem.rangeName }}>{{ problem.contentName }}</b>
            }
            @if (problem.electronId) {
              <b>电子执法>{{ checkContent[problem.electronType!] }}</b>
            }
            {{ problem.position }}
            <small>{{ problem.situation }}</small>
          </span>
        </button>
      }
    </div>
  `,
  styles: `
    .picture {
      flex: none;
      width: 72px;
      border-radius: 6px;
      background: var(--page);
      color: var(--text-soft);
      font-size: 14px;
      line-height: 72px;
      text-align: center;
    }
    b {
      display: block;
      font-weight: 600;
    }
  `,
})
export class ProblemRows {
  /**
   * Rows are tracked by `id`, so the ids have to be unique within the list.
   */
  @Input({ required: true }) problems!: DocumentProblem[];
  @Output() readonly chosen = new EventEmitter<DocumentProblem>();

  /**
   * A template sees members of its class, not imports of the module, so the lookup is exposed here
   * for the heading of rows with an `electronId`.
   */
  protected readonly checkContent = checkContent;
}
