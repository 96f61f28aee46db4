import { Component, Input } from '@angular/core';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { PreloadImageComponent } from '../viewer/preload-image.component';
import type { AttachmentWidget } from './attachment-widget';

/**
 * One file of an attachment widget, which tells when it has not reached its server. A tap opens it. Pages may set another
 * `--photo-size`.
 */
@Component({
  selector: 'photo-thumb',
  imports: [PreloadImageComponent],
  template: `
    <button [attr.aria-label]="file.name" [class.leaving]="of.isLeaving(file)" (click)="of.open(file, $event)">
      <preload-image [src]="of.pictureOf(file)"></preload-image>
      @if (of.isFailed(file)) {
        <span>上传失败</span>
      }
    </button>
  `,
  styles: `
    button {
      position: relative;
      display: block;
      width: var(--photo-size, 64px);
      height: var(--photo-size, 64px);
      overflow: hidden;
      border-radius: 6px;
    }
    .leaving {
      opacity: 0.3;
    }
    span {
      position: absolute;
      inset: auto 0 0;
      background: var(--red);
      color: #fff;
      font-size: 14px;
      line-height: 20px;
    }
  `,
})
export class PhotoThumbComponent {
  @Input({ required: true }) of!: AttachmentWidget;
  @Input({ required: true }) file!: FileRecord;
}
