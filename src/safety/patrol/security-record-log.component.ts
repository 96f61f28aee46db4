/*
 * Loads the rectify records of one problem and draws them as a timeline. The answer passes through
 * `firstOfEachAction` before it reaches the template, which relies on that twice: a status occurs
 * once, so it can serve as the tracking key, and the order is ascending, so the accented last
 * entry is the newest step.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { RectifyAction } from '@app/api/v2/checks/problem.model';
import { patrolLogLabel } from '@app/core/problems/problem-labels';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { failureText } from '@app/widgets/sender';
import { firstOfEachAction } from './patrol-texts';

/** What was done about a problem that a patrol found. */
@Component({
  selector: 'security-record-log',
  imports: [ImagesCameraComponent, IonContent, LoadState, PageHeader, TimelineEntry],
  template: `
    <page-header title="问题日志" />
    <ion-content class="plain">
      @for (step of recordList.value; track step.status) {
        <timeline-entry
          class="divided"
          [time]="step.creationTime"
          [actor]="[step.creatorUserName, step.enterpriseName].join('-')"
          [label]="labelOf(step.status)"
          [isAccented]="$last"
          [isClosing]="step.status === closing"
        >
          @if (step.drawingId || step.groupId; as group) {
            <images-camera [group]="group" [isView]="true" />
          }
          @if (step.remark) {
            <div>备注：{{ step.remark }}</div>
          }
        </timeline-entry>
      }
      <load-state [of]="recordList" />
    </ion-content>
  `,
  styles: `
    timeline-entry {
      --accent: #ff9500;
    }
  `,
})
export default class SecurityRecordLogComponent implements OnInit {
  /** Of the result. */
  id!: string;

  protected readonly labelOf = patrolLogLabel;
  /**
   * Lets the template compare a step's status with the enum value, which it can't reach by itself.
   */
  protected readonly closing = RectifyAction.Close;
  private readonly api = inject(Api);

  /**
   * The enterprise and the id are read when a load runs, not when the field is created, so `id`
   * may be set after construction. An empty answer becomes an empty list. `tap` only shows the
   * toast: the error still goes on to the loader.
   */
  readonly recordList = loader(
    () =>
      this.api.batchs.queryCoreBatchsRectifyRecord(Velmor.enterpriseId, this.id).pipe(
        map((records) => firstOfEachAction(records || [])),
        tap({ error: (failure) => toast(failureText(failure, '发生错误')) }),
      ),
    [],
  );

  /**
   * Loading waits for this hook because `id` isn't there yet while the constructor runs.
   */
  ngOnInit(): void {
    this.recordList.load();
  }
}
