/*
 * Draws the fields of a reply that belong to its situation, for the detail pages and for the log.
 * A change of the inputs makes ngOnChanges() choose the fields, and the template then picks a form
 * for each: photos for the group id, a date cut to the day on request, plain text otherwise. An
 * empty text gets a placeholder through the stylesheet.
 */
import { DatePipe } from '@angular/common';
import { Component, Input, inject, type OnChanges } from '@angular/core';
import type { CheckTaskReply } from '@app/api/v2/safety/check-task.model';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { CheckTaskApi } from './check-task-api';
import { fieldsOf, situationLabels, type ReplyField } from './check-task-rules';

/** A reply that was submitted. */
@Component({
  selector: 'check-task-reply',
  imports: [DatePipe, RemarkImagesCameraComponent],
  template: `
    @if (isNamed) {
      <small>整改情况</small>
      <p>{{ situations[reply.rectifySituation ?? 0] }}</p>
    }
    @for (field of fields; track field.name) {
      <small>{{ field.label }}</small>
      @if (field.name === 'groupId') {
        <images-camera
          [group]="reply.groupId"
          [isView]="true"
          [webIndex]="service.webIndex"
          [fileUrl]="service.fileUrl"
        />
      } @else if (field.name === 'rectifyPlanDate' && cutsDate) {
        <p>{{ reply.rectifyPlanDate | date: 'yyyy-MM-dd' }}</p>
      } @else {
        <p>{{ reply[field.name] }}</p>
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
    small {
      display: block;
      margin-top: 8px;
      color: var(--text-soft);
      font-size: 14px;
    }
    p {
      margin: 2px 0;
      overflow-wrap: anywhere;
    }
    p:empty::before {
      color: var(--text-faint);
      content: '未填写';
    }
  `,
})
export class CheckTaskReplyComponent implements OnChanges {
  @Input({ required: true }) reply!: CheckTaskReply;
  /** Shows only the day of the planned date, instead of what the service sends. */
  @Input() cutsDate = false;
  /** Its situation stands above its fields. */
  @Input() isNamed = true;

  protected readonly service = inject(CheckTaskApi);
  /**
   * A reply without a situation is looked up as 0, which has no label, so the placeholder stands
   * there.
   */
  protected readonly situations = situationLabels;
  protected fields: ReplyField[] = [];

  ngOnChanges(): void {
    // Situation 1 selects the person, the reason, the measures and the photos; without a situation
    // no field is left. Changing the reply in place wouldn't call this, so a parent has to pass a
    // new object.
    this.fields = fieldsOf(this.reply);
  }
}
