/*
 * Shows one step as a button with its photo count and state, above a body that folds. The photos'
 * component is created even while the body is folded, as only styles hide it, so its count does
 * not depend on unfolding. Both the tap and the count are passed on, and the step itself is
 * changed by the handlers.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import type { ProcessStep } from './process-steps';

/** A step of a pile, which unfolds to its photos. */
@Component({
  selector: 'process-step-row',
  imports: [ImagesCameraComponent],
  template: `
    @let isOpen = step.ts === 'true';
    <button class="row fold" [attr.aria-expanded]="isOpen" (click)="toggled.emit()">
      <span class="text">
        {{ step.name }}
        @if (step.piclength || !step.disable) {
          <small>已拍 {{ step.piclength }} 张{{ step.flags ? '，需 ' + step.flags + ' 张' : '' }}</small>
        }
      </span>
      @if (step.disable) {
        <span class="tag closed">已上传</span>
      } @else if (step.result) {
        <span class="tag pass">已完成</span>
      } @else if (step.piclength) {
        <span class="tag waiting">照片不足</span>
      }
    </button>
    <div class="body" [class.open]="isOpen">
      <images-camera [group]="step.group" [local]="local" (imgsContLength)="counted.emit($event)" />
    </div>
  `,
  styles: `
    :host {
      display: block;
      border-bottom: 1px solid var(--line);
    }
    .body {
      display: grid;
      grid-template-rows: 0fr;
      padding: 0 var(--gap);
      visibility: hidden;
      transition: all 100ms;
    }
    .open {
      grid-template-rows: 1fr;
      padding-bottom: 12px;
      visibility: visible;
    }
    images-camera {
      display: block;
      min-height: 0;
      overflow: hidden;
    }
  `,
})
export class ProcessStepRow {
  /**
   * The tags are tried in order: uploaded, then done, then too few photos. With one photo of two
   * it reads 照片不足, and with none there is no tag.
   */
  @Input({ required: true }) step!: ProcessStep;
  @Input({ required: true }) local!: LocalMeasure;
  /**
   * Whoever handles it flips `step.ts`, as `toggleSH` does; the row stays folded otherwise.
   */
  @Output() readonly toggled = new EventEmitter<void>();
  /** The number of its photos. */
  @Output() readonly counted = new EventEmitter<number>();
}
