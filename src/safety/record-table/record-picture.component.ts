import { Component, Input } from '@angular/core';
import { isVideo } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { PreloadImageComponent } from '@app/media/viewer/preload-image.component';
import { videoPicture } from '@app/media/viewer/video-picture';

/** The square at the start of a record's row. It stays empty for a record without a file. */
@Component({
  selector: 'record-picture',
  imports: [PreloadImageComponent],
  template: `
    @if (address) {
      <preload-image [src]="address" />
    }
  `,
  styles: `
    :host {
      flex: none;
      width: 64px;
      height: 64px;
      overflow: hidden;
      border-radius: 6px;
      background: var(--page);
    }
  `,
})
export class RecordPicture {
  address?: string;

  @Input({ required: true }) set file(file: FileRecord | undefined) {
    this.address = file && isVideo(file) ? videoPicture() : file?.url;
  }
}
