/*
 * Shows what an inspection has recorded about a problem, as labelled rows, a period for its
 * rectification and the service's photos. The parent hands in the task and the problem, and
 * ngOnChanges() derives from both what the template reads. The photos are fetched by the image
 * component from the group id, with the server index and file address that CheckTaskApi supplies.
 */
import { DatePipe } from '@angular/common';
import { Component, Input, inject, type OnChanges } from '@angular/core';
import type { CheckTask, CheckTaskProblem } from '@app/api/v2/safety/check-task.model';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { CheckTaskApi } from './check-task-api';
import { albumGroup, periodOf, riskLabels, stateLabels, taskTypeLabels } from './check-task-rules';

/** A problem as the service has found it. */
@Component({
  selector: 'check-task-facts',
  imports: [DatePipe, RemarkImagesCameraComponent],
  template: `
    @for (line of lines; track line[0]) {
      <div class="field">
        <span>{{ line[0] }}</span>
        <span>{{ line[1] }}</span>
      </div>
    }
    <div class="field">
      <span>整改期限</span>
      <span>{{ period.days }}天（{{ period.zgDate | date: 'yyyy-MM-dd' }}）</span>
    </div>
    <div class="field">
      <span>问题描述</span>
      <span>{{ problem.problemDescription }}</span>
    </div>
    <div class="field stacked">
      <span>问题照片</span>
      <images-camera [group]="groupId" [isView]="true" [webIndex]="service.webIndex" [fileUrl]="service.fileUrl" />
    </div>
  `,
  host: { class: 'list', style: 'display: block' },
})
export class CheckTaskFacts implements OnChanges {
  @Input({ required: true }) task!: CheckTask;
  @Input({ required: true }) problem!: CheckTaskProblem;

  protected readonly service = inject(CheckTaskApi);
  /**
   * A value may be undefined, as the label tables have no text for a number that they don't know.
   */
  protected lines: [label: string, value?: string][] = [];
  protected period!: ReturnType<typeof periodOf>;
  protected groupId = '';

  ngOnChanges(): void {
    const { task, problem } = this;
    this.lines = [
      ['工程名称', task.engineeringName],
      ['问题状态', stateLabels[problem.state]],
      ['问题来源', taskTypeLabels[task.taskType]],
      ['检查项', problem.targetName],
      ['风险等级', riskLabels[problem.riskLevel]],
      ['隐患判定依据', problem.dangerBasis],
      ['位置', problem.position],
    ];
    // For a check on 2026-03-01 at 10:00 with a limit of 15 days, a plan for 2026-03-21 gives 19
    // days; once the problem is back in the state to rectify, the 15 days count again.
    this.period = periodOf(task, problem);
    this.groupId = albumGroup(task, problem);
  }
}
