import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { Recorder, Recording } from '@app/api/v2/recorder.model';
import { VideoPlatform, type Period } from '@app/api/video-platform';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { EmptyState } from '@app/widgets/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { spanOf } from './recorder-days';

type ListedRecording = Recording & { takeTime1: string; duration2: string };

/** What a person's recorder recorded in a period. */
@Component({
  selector: 'camera-playback',
  imports: [EmptyState, FormsModule, IonButton, IonContent, PageHeader],
  template: `
    <page-header [title]="personnel.name" />
    <ion-content>
      <div class="period">
        <input type="date" aria-label="开始日期" [(ngModel)]="time.startDate" />
        至
        <input type="date" aria-label="结束日期" [(ngModel)]="time.endDate" />
        <ion-button size="small" [disabled]="!time.startDate || !time.endDate" (click)="query()">查询</ion-button>
      </div>
      <div class="list">
        @for (recording of recordings; track $index) {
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
      @if (isLoaded && !recordings.length) {
        <empty-state text="该时段没有录像" icon="qv-video-surveillance" />
      }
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
    input {
      flex: 1;
      min-width: 0;
      height: 44px;
      padding: 0 6px;
      border: 1px solid var(--line-strong);
      border-radius: var(--radius);
      background: var(--surface);
      font-size: 15px;
    }
  `,
})
export default class CameraPlaybackPage implements OnInit {
  personnel!: Recorder;
  time!: Period;

  recordings: ListedRecording[] = [];
  isLoaded = false;

  private readonly platform = inject(VideoPlatform);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    this.query();
  }

  query(): void {
    this.platform
      .recordings(this.personnel, this.time)
      .pipe(this.dialogs.loading())
      .subscribe({
        next: (recordings) => {
          this.isLoaded = true;
          this.recordings = recordings.map((recording) => {
            const { startDate, endDate } = spanOf(recording);
            return { ...recording, takeTime1: startDate, duration2: endDate };
          });
        },
        error: Velmor.error(() => this.dialogs.toast('加载失败')),
      });
  }

  gotoVideo(item: ListedRecording): void {
    this.nav.push(() => import('./check-recording-instrument.page'), { item, personnel: this.personnel });
  }

  gotoMap(item: ListedRecording): void {
    this.nav.push(() => import('./camera-track.page'), { item, personnel: this.personnel });
  }
}
