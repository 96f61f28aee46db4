/*
 * Shows the update history of one sub-project as a timeline. The records are asked from the server
 * when the page opens, and `stepOf` turns each into what the template needs: a word for the
 * action, the level and the group of its photos. Nothing is sorted here, so the steps stand in the
 * order in which they were received.
 */
import { DatePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import {
  DangerousAction,
  type DangerousOperationRecord,
  type DangerousProject,
} from '@app/api/v2/safety/dangerous.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { dynamicLabel, staticLabel } from '../grading/levels';
import { operationGroup } from '../store/photo-groups';

/**
 * Elimination has no entry; `stepOf` supplies its word as the fallback.
 */
const ACTIONS: Record<number, string> = { [DangerousAction.Report]: '上报', [DangerousAction.Update]: '更新' };

/**
 * An elimination shows only its head: level, place, dates and photos belong to the other steps.
 * The photos are for viewing only.
 */
@Component({
  selector: 'dangerous-project-log',
  imports: [DatePipe, ImagesCameraComponent, IonContent, LoadState, PageHeader, TimelineEntry],
  template: `
    <page-header title="危大工程更新日志" />
    <ion-content>
      <div>
        @for (step of recordList.value; track step.id) {
          <timeline-entry
            timeFormat="YYYY-MM-DD HH:mm:ss"
            [time]="step.creationTime"
            [actor]="step.creationName"
            [label]="step.word"
          >
            @if (!step.isElimination) {
              <b end>{{ step.level }}</b>
            }
            @if (!step.isElimination) {
              <p>实施部位：{{ step.implementName }}</p>
              <p>
                实施时间：{{ step.implementDate1 | date: 'yyyy/MM/dd' }}-{{ step.implementDate2 | date: 'yyyy/MM/dd' }}
              </p>
              <images-camera [group]="step.group" [isView]="true" />
            }
          </timeline-entry>
        }
      </div>
      <load-state [of]="recordList" empty="暂无更新记录" />
    </ion-content>
  `,
  styles: `
    p {
      margin: 0 0 6px;
    }
  `,
})
export default class DangerousProjectLogComponent implements OnInit {
  /**
   * Two fields are enough: the id to ask for the records, and the static level, which the page
   * takes from the project and not from the records.
   */
  data!: Pick<DangerousProject, 'id' | 'staticLevel'>;

  private readonly api = inject(Api);

  readonly recordList = loader(
    () =>
      listOf(this.api.dangerous.queryDangerousRecord(Velmor.enterpriseId, this.data.id)).pipe(
        map((records) => records.map((record) => this.stepOf(record))),
      ),
    [],
  );

  ngOnInit(): void {
    this.recordList.load();
  }

  /**
   * Each step joins the project's static level with the record's own dynamic level, so along the
   * timeline only the dynamic part can differ. The photo group is built from the project's id and
   * the record's id, just as on the report page, or the photos uploaded there would not be found.
   * `Number` lets an action that arrives as text compare equal to the enum.
   */
  private stepOf(record: DangerousOperationRecord) {
    return {
      ...record,
      word: ACTIONS[record.action] ?? '消除',
      isElimination: Number(record.action) === DangerousAction.Eliminate,
      level: `${staticLabel(this.data.staticLevel)}${dynamicLabel(record.dynamicLevel)}级`,
      group: operationGroup(record.dangerousId, record.id),
    };
  }
}
