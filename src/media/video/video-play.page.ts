/*
 * Plays one video in the page and closes the page again when that fails. A timer starts playback
 * shortly after the view exists, and from then on the video element's own events flip `videoplay`,
 * which swaps the spinner for the picture. A missing address and the element's error event both
 * end in `error()`, which acts once.
 */
import { Component, ElementRef, ViewChild, inject, type AfterViewInit, type OnDestroy } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';

/** Plays one video; opened as a modal. */
@Component({
  selector: 'video-play',
  imports: [IonContent, IonSpinner, PageHeader],
  template: `
    <page-header title="现场监控" />
    <ion-content [scrollY]="false">
      @if (!videoplay) {
        <div class="waiting">
          <ion-spinner></ion-spinner>
          正在加载视频……
        </div>
      }
      <video
        #player
        controls
        playsinline
        [class.hidden]="!videoplay"
        [attr.src]="uri || null"
        (waiting)="videoplay = false"
        (playing)="videoplay = true"
        (error)="error()"
      ></video>
    </ion-content>
  `,
  styles: `
    video {
      display: block;
      width: 100%;
      height: 100%;
      background: #000;
    }
    .hidden {
      visibility: hidden;
    }
    .waiting {
      position: absolute;
      inset: 0;
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      gap: 12px;
    }
  `,
})
export default class VideoPlayPage implements AfterViewInit, OnDestroy {
  /** The video's address. */
  uri?: string;
  /**
   * False also while the video stalls: the spinner returns and the element keeps its place, only
   * invisible.
   */
  videoplay = false;

  @ViewChild('player') private readonly player!: ElementRef<HTMLVideoElement>;
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private start?: ReturnType<typeof setTimeout>;
  private isClosed = false;

  ngAfterViewInit(): void {
    this.start = setTimeout(() => {
      // Without an address the element has no `src` and reports no error by itself, so the case is
      // caught here.
      if (!this.uri) return this.error();
      // Where the browser wants a tap first, the user gives it to the video's own controls.
      this.player.nativeElement.play().catch(({ name }) => (this.videoplay ||= name === 'NotAllowedError'));
    }, 300);
  }

  ngOnDestroy(): void {
    // A page closed within the 300 ms must neither start the video nor run `error()` afterwards.
    clearTimeout(this.start);
  }

  error(): void {
    // Later failures are ignored, so the navigator is not told to close twice.
    if (this.isClosed) return;
    this.isClosed = true;
    this.nav.close();
    if (!this.uri) this.dialogs.toast('没有配置视频url地址', 2000);
    Velmor.events.emit('error:toast', { message: '播放视频失败，请稍后重试！' });
  }
}
