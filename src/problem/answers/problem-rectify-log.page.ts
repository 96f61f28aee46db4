import { Component, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import type { FilesModule } from '@app/media/files/files-module';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { RecordLine } from '../records/record-line';
import { RecordTimeline } from '../records/record-timeline.component';
import { answerLog } from './problem-texts';

/** The history of a problem as the stage's package brought it. */
@Component({
  selector: 'problem-rectify-log',
  imports: [EmptyState, IonContent, PageHeader, RecordTimeline],
  template: `
    <page-header title="问题日志" />
    <ion-content class="plain">
      <record-timeline [lines]="recordList" [local]="local" />
      @if (!recordList.length) {
        <empty-state text="暂无数据" />
      }
    </ion-content>
  `,
})
export default class ProblemRectifyLogPage implements OnInit {
  navData!: ProblemResult;
  /** The problems that are answered with it. */
  items: ProblemResult[] = [];
  /** Holds the photos, so that they show without a connection. */
  local?: FilesModule;

  recordList: RecordLine[] = [];

  ngOnInit(): void {
    this.recordList = answerLog(this.navData, this.items);
  }
}
