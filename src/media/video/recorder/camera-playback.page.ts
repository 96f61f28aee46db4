/*
 * Lists the recordings of one person within a period that the user can change, and opens a
 * recording as video or as a track. The opener supplies personnel and time before ngOnInit, which
 * runs the first query. Later edits of the dates change time at once, but the list stays as it is
 * until the query button is pressed. Each recording gets its begin and end as text before it
 * reaches the template.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import type { Recorder, Recording } from '@app/api/v2/files/recorder.model';
import { VideoPlatform, type Period } from '@app/api/video-platform';
import { Navigator } from '@app/core/navigator';
import { DateField } from '@app/widgets/dates/date-field.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { spanOf } from './recorder-days';

/**
 * A recording with its display texts. In spite of its name, duration2 holds the moment of the end,
 * not a length.
 */
type ListedRecording = Recording & { takeTime1: string; duration2: string };

function listed(recording: Recording): ListedRecording {
  const { startDate, endDate } = spanOf(recording);
  // The spread keeps takeTime and duration, from which the track page works out the span again. A
  // recording taken at 2026-05-20 08:00:00 with duration 90 gets duration2 2026-05-20 08:01:30.
  return { ...recording, takeTime1: startDate, duration2: endDate };
}

/** What a person's recorder recorded in a period. */
@Component({
  selector: 'camera-playback',
  imports: [DateField, IonButton, IonContent, LoadState, PageHeader],
  template: `
    <page-header [title]="personnel.name" />
    <ion-content>
      <div class="period">
        <date-field
          label="开始日期"
          [canClear]="false"
          [max]="time.endDate"
          [value]="time.startDate"
          (valueChange)="time.startDate = $event!"
        />
        至
        <date-field
          label="结束日期"
          [canClear]="false"
          [min]="time.startDate"
          [value]="time.endDate"
          (valueChange)="time.endDate = $event!"
        />
        <ion-button size="small" (click)="query()">查询</ion-button>
      </div>
      <div class="list">
        @for (recording of recordings.value; track $index) {
          <div class="row">
            <span class="text">
              <time>{{ recording.takeTime1 }} -</time>
              <time>{{ recording.duration2 }}</time>
            </span>
            <ion-button size="small" fill="outline" (click)="gotoVideo(recording)">视频</ion-button>
            <ion-button size="small" fill="outline" (click)="gotoMap(recording)">轨迹</ion-button>
          </div>
        }
      </div>
      <load-state [of]="recordings" empty="该时段没有录像" icon="qv-video-surveillance" />
    </ion-content>
  `,
  styles: `
    time {
      display: block;
    }
    .period {
      display: flex;
      align-items: center;
      gap: 6px;
      padding: 8px var(--gap);
    }
    date-field {
      flex: 1;
    }
  `,
})
export default class CameraPlaybackPage implements OnInit {
  personnel!: Recorder;
  /**
   * Edited in place by the two date fields. Each field bounds the other, start by endDate and end
   * by startDate, and neither can be cleared, which is why the template may assert that $event is
   * set.
   */
  time!: Period;

  private readonly platform = inject(VideoPlatform);
  private readonly nav = inject(Navigator);

  /**
   * Reads personnel and time at the moment of the query, so that a press of the button uses the
   * dates as they stand then.
   */
  readonly recordings = loader(
    () => this.platform.recordings(this.personnel, this.time).pipe(map((all) => all.map(listed))),
    [],
  );

  ngOnInit(): void {
    this.query();
  }

  query(): void {
    this.recordings.load();
  }

  gotoVideo(item: ListedRecording): void {
    // The player page shows takeTime1 as its caption, so it needs the listed form of the recording
    // and not the bare one.
    this.nav.push(() => import('./check-recording-instrument.page'), { item, personnel: this.personnel });
  }

  gotoMap(item: ListedRecording): void {
    this.nav.push(() => import('./camera-track.page'), { item, personnel: this.personnel });
  }
}
