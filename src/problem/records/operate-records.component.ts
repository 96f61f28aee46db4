/*
 * Fetches the rectification entries of one measuring point and shows them as a divided timeline
 * below a page header. The opener has to set item before initialisation, because ngOnInit starts
 * the loader and the loader reads the ids from it.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { failureText } from '@app/widgets/sender';
import { operationLines } from './record-line';
import { RecordTimeline } from './record-timeline.component';

/** What was done at one measuring point. It is also the `RectifyRecordPopupPage` of the point popups. */
@Component({
  selector: 'operate-records',
  imports: [IonContent, LoadState, PageHeader, RecordTimeline],
  template: `
    <page-header title="问题日志" />
    <ion-content class="plain">
      <record-timeline [lines]="recordList.value" [isDivided]="true" />
      <load-state [of]="recordList" empty="暂无数据" />
    </ion-content>
  `,
})
export default class OperateRecordsComponent implements OnInit {
  /** The point; the ids of its results are joined by ",". */
  item!: { geomeryPointId?: string; resultId?: string; formula?: number | string };
  batchType?: number;

  private readonly api = inject(Api);

  /**
   * A missing answer counts as an empty list, so operationLines gets an array. The formula goes
   * along because under a pass/fail formula the stored "1,1" has to read 合格 instead of the codes.
   * tap only reports a failure in a toast; the error still travels on to the loader.
   */
  readonly recordList = loader(
    () =>
      this.api.reports.rectifyRecord(Velmor.enterpriseId, this.item.geomeryPointId, this.item.resultId).pipe(
        map((entries) => operationLines(entries ?? [], this.item.formula)),
        tap({ error: (failure) => toast(failureText(failure, '发生错误')) }),
      ),
    [],
  );

  ngOnInit(): void {
    this.recordList.load();
  }
}
