/*
 * Loads one result of a batch and shows its rectification records as a timeline, oldest first. The
 * same loader supplies the lines and drives the loading and empty states.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { logLine, oldestFirst } from './record-line';
import { RecordTimeline } from './record-timeline.component';

/** The history of one result of a batch. */
@Component({
  selector: 'batch-rectify-records',
  imports: [IonContent, LoadState, PageHeader, RecordTimeline],
  template: `
    <page-header title="问题日志" />
    <ion-content class="plain">
      <record-timeline [lines]="recordList.value" />
      <load-state [of]="recordList" empty="暂无数据" />
    </ion-content>
  `,
})
export default class BatchRectifyRecordsPage implements OnInit {
  /**
   * Must be set before `ngOnInit`, which starts the request.
   */
  id!: string;

  private readonly api = inject(Api);

  /**
   * The id is read inside the function because it isn't set yet when this field is initialised. A
   * missing result passes undefined on to `oldestFirst`.
   */
  readonly recordList = loader(
    () =>
      this.api.batchs
        .batchResultsGet(Velmor.enterpriseId, this.id)
        .pipe(map((problem) => oldestFirst(problem?.rectifyRecords).map(logLine))),
    [],
  );

  ngOnInit(): void {
    this.recordList.load();
  }
}
