import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { DocumentServerIndex } from '@app/api/station/document-servers';
import { RectifyState, type PlanContent } from '@app/api/v2/progress/daily-plan.model';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';
import { loader } from '@app/widgets/loading/loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { DailySupervisionApi } from './daily-supervision-api';

/** The history of one problem of a daily-supervision plan. */
@Component({
  selector: 'problem-log',
  imports: [IonContent, PageHeader, RemarkImagesCameraComponent, StationLoadState, TimelineEntry],
  template: `
    <page-header title="日志" />
    <ion-content class="plain">
      <div>
        @for (record of recordList.value; track record) {
          <timeline-entry
            [time]="record.operateDateTime"
            [actor]="record.operateUserName"
            [label]="record.operateUserPhone"
          >
            <span end>{{ labels[record.operateAction] }}</span>
            <div>备注：{{ record.operateDescribe }}</div>
            @if (record.fileGroup) {
              <images-camera
                [group]="record.fileGroup"
                [startWith]="true"
                [isView]="true"
                [webIndex]="webIndex"
                [fileUrl]="fileUrl"
              />
            }
          </timeline-entry>
        }
      </div>
      <station-load-state [server]="api.server" [of]="recordList" />
    </ion-content>
  `,
})
export default class ProblemLogComponent implements OnInit {
  item!: Pick<PlanContent, 'id' | 'planId'>;

  protected readonly api = inject(DailySupervisionApi);
  protected readonly webIndex = DocumentServerIndex.DailySupervision;
  protected readonly fileUrl = this.api.fileUrl;
  protected readonly labels: Record<number, string> = {
    [RectifyState.ToRectify]: '待整改',
    [RectifyState.ToVerify]: '待验证',
    [RectifyState.Closed]: '关闭',
    [RectifyState.Returned]: '退回',
  };

  readonly recordList = loader(() => this.api.log(this.item), []);

  ngOnInit(): void {
    this.recordList.load();
  }
}
