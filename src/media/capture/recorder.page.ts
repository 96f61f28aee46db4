/*
 * Opens a clip recorder when the page starts and closes the page with the clip it yields. The
 * start button stays disabled until ngOnInit has set `recorder`; record() then waits while the
 * finish button or the timer stops the recorder. Leaving the page closes the recorder, even one
 * that opens late.
 */
import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Navigator } from '@app/core/navigator';
import { ClipRecorder } from '@app/platform/camera/clip-recorder';

/** Records one clip, and answers with it. */
@Component({
  selector: 'recorder-page',
  imports: [IonButton, IonContent, IonIcon],
  template: `
    <ion-content [scrollY]="false">
      <div>
        @if (failure) {
          <p>{{ failure }}</p>
        } @else if (isVideo) {
          <video autoplay playsinline [muted]="true" [srcObject]="recorder?.stream ?? null"></video>
        } @else {
          <ion-icon name="qv-microphone"></ion-icon>
        }
        <time>{{ seconds }} 秒{{ maxSeconds ? ' / ' + maxSeconds + ' 秒' : '' }}</time>
      </div>
    </ion-content>
    <footer>
      <ion-button fill="outline" color="light" (click)="nav.close()">取消</ion-button>
      @if (isRecording) {
        <ion-button color="danger" (click)="recorder!.stop()">完成</ion-button>
      } @else {
        <ion-button [disabled]="!recorder" (click)="record()">开始</ion-button>
      }
    </footer>
  `,
  styles: `
    :host {
      background: #000;
    }
    ion-content {
      --background: #000;
      --color: #fff;
      font-size: 17px;
    }
    div {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      gap: 16px;
      height: 100%;
    }
    video {
      flex: 1;
      width: 100%;
      min-height: 0;
    }
    ion-icon {
      font-size: 96px;
    }
    footer {
      display: flex;
      gap: 12px;
      width: 100%;
      padding: 8px 16px calc(16px + var(--ion-safe-area-bottom, 0px));
    }
    ion-button {
      flex: 1;
    }
  `,
})
export default class RecorderPage implements OnInit, OnDestroy {
  /**
   * Has to be set before ngOnInit, which opens the recorder by it; a later change would reach the
   * template but not the recorder.
   */
  isVideo = false;
  maxSeconds?: number;

  recorder?: ClipRecorder;
  isRecording = false;
  seconds = 0;
  failure = '';

  protected readonly nav = inject(Navigator);
  private timer?: ReturnType<typeof setInterval>;
  private isGone = false;

  async ngOnInit(): Promise<void> {
    try {
      const recorder = await ClipRecorder.open(this.isVideo);
      // The page can be left while open() is pending. ngOnDestroy then finds no `recorder` to
      // close, so the late one is closed here.
      if (this.isGone) recorder.close();
      else this.recorder = recorder;
    } catch (error) {
      console.warn('cannot record:', error);
      this.failure = `无法使用${this.isVideo ? '相机和' : ''}麦克风，请检查权限`;
    }
  }

  ngOnDestroy(): void {
    this.isGone = true;
    clearInterval(this.timer);
    this.recorder?.close();
  }

  async record(): Promise<void> {
    this.isRecording = true;
    this.failure = '';
    this.seconds = 0;
    this.timer = setInterval(() => {
      this.seconds++;
      // With a limit of 30 the thirtieth tick stops the recorder, and equality keeps later ticks
      // from stopping it again. Without a limit, or with 0, no tick matches.
      if (this.seconds === this.maxSeconds) this.recorder!.stop();
    }, 1000);
    try {
      this.nav.close(await this.recorder!.record());
    } catch (error) {
      console.warn('the recording broke off:', error);
      this.failure = '录制失败，请重试';
    }
    // After a failure the page stays open, and this brings the start button back for another try.
    this.isRecording = false;
    clearInterval(this.timer);
  }
}
