import { Component, Input, inject } from '@angular/core';
import { PhotoService } from '@app/media/capture/photo.service';
import { PreloadImageComponent } from '@app/media/viewer/preload-image.component';

/** Pictures of a document server that are only looked at. A tap opens the viewer over all of them. */
@Component({
  selector: 'photo-tiles',
  imports: [PreloadImageComponent],
  template: `
    @for (file of files; track file.url) {
      <button aria-label="查看照片" (click)="playPhoto($index)"><preload-image [src]="file.url" [width]="64" /></button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
    }
    preload-image {
      border-radius: 6px;
    }
  `,
})
export class PhotoTiles {
  @Input({ required: true }) files!: { url?: string }[];

  private readonly photos = inject(PhotoService);

  /** A signed address stays as it is. */
  playPhoto(index: number): void {
    const entries = this.files.map(({ url = '' }) => ({ url: url.replace(/content$/, 'thumb?size=2048'), alt: '-' }));
    this.photos.viewPhoto(entries, false, index);
  }
}
