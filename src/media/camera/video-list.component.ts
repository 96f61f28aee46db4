/*
 * Plays one clip with the browser's own controls; a parent can also start it by `start()`, and an
 * error of the element becomes a toast.
 */
import { Component, ElementRef, Input, ViewChild } from '@angular/core';
import { Velmor } from '@app/core/velmor';

/** A clip that plays in its place. */
@Component({
  selector: 'video-list',
  template: `
    <video #video controls playsinline preload="metadata" [src]="src" (error)="fail()"></video>
  `,
  styles: `
    video {
      display: block;
      width: 64px;
      height: 64px;
      background: #000;
    }
  `,
})
export class VideoListComponent {
  @Input({ required: true }) src!: string;

  @ViewChild('video') private readonly video!: ElementRef<HTMLVideoElement>;

  /**
   * Needs a rendered view, since `video` is not set before.
   */
  start(): void {
    this.video.nativeElement.play().catch(Velmor.error());
  }

  fail(): void {
    Velmor.events.emit('error:toast', { message: '播放视频失败，请稍后重试！' });
  }
}
