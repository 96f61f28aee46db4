/*
 * Puts one step of a problem on the screen as a titled list of action, measured values, remark and
 * photos. ngOnChanges works the shown fields out of the inputs, and the template does nothing but
 * read them. Position 0 stands for the raising step and gets special treatment: it has no action
 * row, and it may borrow the photo group of the problem itself.
 */
import { Component, Input, type OnChanges } from '@angular/core';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { rectifyPageLabel } from '@app/core/problems/problem-labels';
import { recordGroup } from '@app/core/problems/problem-photos';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import type { FilesModule } from '@app/media/files/files-module';
import type { Remark } from '../../records/remark';
import { stepRemark, stepValues, type StepPosition } from '../problem-texts';

/** The step that raised a problem, or the latest one after it. */
@Component({
  selector: 'problem-step',
  imports: [RemarkImagesCameraComponent],
  template: `
    @if (isShown) {
      <div class="sub-title">{{ heading }}</div>
      <div class="list">
        @if (position) {
          <div class="field">
            <span>操作</span>
            <span>{{ label }}</span>
          </div>
        }
        @if (values) {
          <div class="field">
            <span>测量值</span>
            <span>{{ values }}</span>
          </div>
        }
        @if (remark.isStructured) {
          <div class="field">
            <span>备注</span>
            <span [innerHTML]="remark.note"></span>
          </div>
          <div class="field">
            <span>问题标准</span>
            <span [innerHTML]="remark.standard"></span>
          </div>
        } @else if (remark.note) {
          <div class="field">
            <span>备注</span>
            <span>{{ remark.note }}</span>
          </div>
        }
        @if (group) {
          <div class="field">
            <span>照片</span>
            <images-camera [group]="group" [local]="local" [isView]="true" [maxShowLen]="maxPhotos" />
          </div>
        }
      </div>
    }
  `,
})
export class ProblemStep implements OnChanges {
  @Input({ required: true }) heading!: string;
  @Input({ required: true }) position!: StepPosition;
  @Input({ required: true }) problem!: ProblemResult;
  @Input({ required: true }) items!: ProblemResult[];
  @Input({ required: true }) local!: FilesModule;
  @Input() maxPhotos?: number;

  protected isShown = false;
  protected label = '';
  protected values = '';
  protected remark!: Remark;
  protected group = '';

  /**
   * Angular calls this when an input gets a new value or reference, so a problem that is changed
   * in place does not refresh the step.
   */
  ngOnChanges(): void {
    const { position, problem } = this;
    const steps = problem.rectifyRecords ?? [];
    // A negative position counts from the end. An empty list gives undefined, which the lines
    // below put up with.
    const step = steps.at(position);
    this.label = rectifyPageLabel(step?.status);
    this.values = stepValues(position, problem, this.items);
    this.remark = stepRemark(position, problem);
    // A later step without photos gets an empty group, which hides the photo row, instead of the
    // photos of the raising step.
    this.group = recordGroup(step) || (position ? '' : problem.groupId);
    // With a single record, `at(0)` and `at(-1)` are the same entry, so a later step needs two
    // records before it is shown. The raising step needs something to show.
    this.isShown = position ? steps.length > 1 : !!(this.values || this.remark.note || this.group);
  }
}
