import { Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { SlicePipe } from '@angular/common';
import type { AttachmentWidget, Done } from './attachment-widget';
import { PreloadImageComponent } from './preload-image.component';

/** The thumbnails of an attachment widget, and the cell that takes another photo. */
@Component({
  selector: 'photo-grid',
  imports: [IonIcon, PreloadImageComponent, SlicePipe],
  template: `
    @for (file of of.imgsContainer | slice: 0 : max || undefined; track file.id) {
      <button [attr.aria-label]="file.name" (click)="of.open(file, $event)">
        <preload-image [src]="of.pictureOf(file)"></preload-image>
        @if (of.isFailed(file)) {
          <span class="failed">上传失败</span>
        }
      </button>
    }
    @if (!of.isView) {
      <button class="add" (click)="of.addPhoto()">
        <ion-icon name="qv-camera"></ion-icon>
        拍照
      </button>
    } @else if (!of.imgsContainer.length) {
      <p>{{ of.emptyText }}</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
    }
    button {
      position: relative;
      width: 64px;
      height: 64px;
      overflow: hidden;
      border: 1px solid var(--line);
      border-radius: 6px;
      background: var(--page);
    }
    .add {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      gap: 2px;
      color: var(--text-soft);
      font-size: 14px;
    }
    ion-icon {
      font-size: 26px;
    }
    .failed {
      position: absolute;
      inset: auto 0 0;
      background: var(--red);
      color: #fff;
      font-size: 12px;
      line-height: 20px;
    }
    p {
      margin: 8px 0;
      color: var(--text-soft);
      font-size: 15px;
    }
  `,
})
export class PhotoGridComponent {
  @Input({ required: true }) of!: AttachmentWidget & { addPhoto(done?: Done): void };
  /** Shows only so many of them. */
  @Input() max?: number | null;
}
