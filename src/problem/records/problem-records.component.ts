/*
 * Loads one problem by its id and shows its history as a divided timeline, with a button that
 * leads back to the report. The id has to be set before ngOnInit, which starts the request. The
 * button goes through askForReport, and the event and the pop follow only when that emits.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { askForReport } from './ask-for-report';
import { historyLines } from './record-line';
import { RecordTimeline } from './record-timeline.component';

/** The history of a problem that was opened from a report; the special inspections call it `ReportRectifyRecordsPage`. */
@Component({
  selector: 'problem-records',
  imports: [IonButton, IonContent, IonIcon, LoadState, PageHeader, RecordTimeline],
  template: `
    <page-header title="问题日志">
      <ion-button startButtons aria-label="回到报表" (click)="appCenter()">
        <ion-icon slot="icon-only" name="qv-close" />
      </ion-button>
    </page-header>
    <ion-content class="plain">
      <record-timeline [lines]="recordList.value" [isDivided]="true" />
      <load-state [of]="recordList" empty="暂无数据" />
    </ion-content>
  `,
})
export default class ProblemRecordsComponent implements OnInit {
  id!: string;
  /** Handed back when the user returns to the report. */
  tag?: unknown;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  /**
   * Only the history is taken from the answer. historyLines sorts it by creation time, oldest
   * first, and gives no lines when the problem or its records are missing.
   */
  readonly recordList = loader(
    () => this.api.batchs.batchResultsGet(Velmor.enterpriseId, this.id).pipe(map(historyLines)),
    [],
  );

  ngOnInit(): void {
    this.recordList.load();
  }

  appCenter(): void {
    askForReport(this.dialogs).subscribe(() => {
      // Emitted before the pop, with the opener's tag unchanged; if none was given, the event
      // carries undefined.
      Velmor.events.emit('offline:changed:measure', { tag: this.tag });
      this.nav.popTo(0);
    });
  }
}
