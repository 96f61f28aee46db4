import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Recorder } from '@app/api/v2/files/recorder.model';
import { PageHeader } from '@app/widgets/page-header.component';

/** Plays what a person's recorder recorded. */
@Component({
  selector: 'check-recording-instrument',
  imports: [IonContent, PageHeader],
  template: `
    <page-header [title]="personnel?.name ?? ''" />
    <ion-content>
      <p class="ion-padding-horizontal">录像查询:{{ item.takeTime1 }}</p>
      <video controls playsinline>
        <source type="video/mp4" [src]="item.playUrlBase64" (error)="isFailed = true" />
        您的浏览器不支持视频播放。
      </video>
      @if (isFailed) {
        <p class="form-error">录像加载失败，请稍后重试</p>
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
  item!: { takeTime1?: string; playUrlBase64?: string };
  personnel?: Pick<Recorder, 'name'>;

  isFailed = false;
}
