/*
 * Draws a widget's group as a single box and passes taps back to that widget; it keeps no list of
 * its own. A tap on the upper part calls the widget's addPhoto, even when a picture is shown. A
 * tap on the caption opens the viewer at the first file, unless an upload has failed: then the
 * caption turns red and the tap opens the failed file, which offers to send it again.
 */
import { Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { PreloadImageComponent } from '../viewer/preload-image.component';
import type { AttachmentWidget, Done } from './attachment-widget';

/** A whole group in one box: its first picture, a caption and the number of files. */
@Component({
  selector: 'photo-cell',
  imports: [IonIcon, PreloadImageComponent],
  template: `
    <button class="picture" [attr.aria-label]="of.imgsContainer.length ? '照片' : null" (click)="of.addPhoto()">
      @if (of.imgsContainer[0]; as first) {
        <preload-image [width]="90" [src]="of.pictureOf(first)"></preload-image>
      } @else if (of.isView) {
        暂无照片
      } @else {
        <ion-icon name="qv-camera"></ion-icon>
        拍照
      }
    </button>
    <button
      class="caption"
      [class.failed]="of.failed"
      (click)="of.failed ? of.open(of.failed) : of.playPhoto(null, $event)"
    >
      <span>{{ of.failed ? '上传失败' : text }}</span>
      {{ of.imgsContainer.length }}
    </button>
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      width: 90px;
      height: 90px;
      overflow: hidden;
      border: 1px solid var(--line);
      border-radius: 6px;
      background: var(--page);
      color: var(--text-soft);
      font-size: 14px;
    }
    .picture {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      gap: 2px;
      width: 100%;
      height: 100%;
      padding-bottom: 32px;
    }
    .picture:has(preload-image) {
      padding: 0;
    }
    ion-icon {
      font-size: 26px;
    }
    .caption {
      position: absolute;
      inset: auto 0 0;
      display: flex;
      gap: 4px;
      height: 32px;
      padding: 0 6px;
      background: rgb(0 0 0 / 60%);
      color: #fff;
      font-size: 14px;
      line-height: 32px;
    }
    .caption::after {
      content: '';
      position: absolute;
      inset: -12px 0 0;
    }
    .failed {
      background: var(--red);
    }
    span {
      flex: 1;
      overflow: hidden;
      text-align: start;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class PhotoCellComponent {
  /**
   * The base widget declares no addPhoto, so the type asks for it separately. The template reads
   * the list and the failed file from this object directly, so both follow the widget.
   */
  @Input({ required: true }) of!: AttachmentWidget & { addPhoto(done?: Done): void };
  /**
   * The caption while no file has failed; a failure puts its own words in this place.
   */
  @Input() text = '';
}
