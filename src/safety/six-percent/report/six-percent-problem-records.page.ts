/*
 * Draws the log of one problem as a timeline from the records its opener passes in, without
 * requesting them itself. The last record is accented, so the order given decides which one stands
 * out. Photos are shown for records that have a photo group, and for viewing only. Missing records
 * and an empty list both lead to the empty state.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { RectifyRecord } from '@app/api/v2/checks/problem.model';
import { safetyLogLabel } from '@app/core/problems/problem-labels';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';

/** What was done about a problem, in the order given. */
@Component({
  selector: 'six-percent-problem-records',
  imports: [EmptyState, ImagesCameraComponent, IonContent, PageHeader, TimelineEntry],
  template: `
    <page-header title="问题日志" />
    <ion-content class="plain">
      @for (record of daysnav; track $index) {
        <timeline-entry
          [time]="record.creationTime"
          [actor]="record.creatorUserName"
          [label]="actionOf(record.status)"
          [isAccented]="$last"
        >
          @if (record.groupId) {
            <images-camera [group]="record.groupId" [isView]="true" />
          }
          <p>备注：{{ record.remark }}</p>
        </timeline-entry>
      } @empty {
        <empty-state text="暂无数据" />
      }
    </ion-content>
  `,
})
export default class SixPercentProblemRecordsComponent {
  /** What has been done about the problem. */
  daysnav?: RectifyRecord[];

  /**
   * Kept as a member because the template can't reach an imported function directly.
   */
  protected readonly actionOf = safetyLogLabel;
}
