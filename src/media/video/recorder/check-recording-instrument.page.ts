/*
 * Plays one recording in the browser's own video element and offers a retry when it can't be
 * loaded.
 */
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import type { Recorder } from '@app/api/v2/files/recorder.model';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';

/** Plays what a person's recorder recorded. */
@Component({
  selector: 'check-recording-instrument',
  imports: [EmptyState, IonButton, IonContent, PageHeader],
  template: `
    <page-header [title]="personnel?.name ?? ''" />
    <ion-content>
      <p class="ion-padding-horizontal">录像查询:{{ item.takeTime1 }}</p>
      @if (isFailed) {
        <empty-state role="alert" text="录像加载失败" icon="qv-danger">
          <ion-button fill="outline" (click)="isFailed = false">重试</ion-button>
        </empty-state>
      } @else {
        <video controls playsinline>
          <source type="video/mp4" [src]="item.playUrlBase64" (error)="isFailed = true" />
          您的浏览器不支持视频播放。
        </video>
      }
    </ion-content>
  `,
  styles: `
    video {
      display: block;
      width: 100%;
      height: 300px;
      background: #000;
    }
  `,
})
export default class CheckRecordingInstrumentPage {
  /**
   * Only the caption and the address of the video are needed, so any object with these fields will
   * do.
   */
  item!: { takeTime1?: string; playUrlBase64?: string };
  personnel?: Pick<Recorder, 'name'>;

  /**
   * Set by the error event of the source element, which is where the browser reports a failed
   * source. While true, the video element is gone; the retry button sets it back, which creates a
   * new element and so a new attempt to load.
   */
  isFailed = false;
}
