/*
 * Loads a problem's photos once and shows them as full-width slides with a page counter. The list
 * comes from the local files, or from the file server if there are none, and both are mapped to
 * the same viewer entries. The slides, the counter and the full-screen viewer share that one list,
 * so an index means the same photo in all three. Without photos nothing is drawn.
 */
import { Component, Input, inject, type OnInit } from '@angular/core';
import dayjs from 'dayjs';
import { concatMap, map, of } from 'rxjs';
import { PhotoService } from '@app/media/capture/photo.service';
import type { AttachmentSource } from '@app/media/files/attachment-source';
import { AttachmentSources } from '@app/media/files/attachment-sources';
import type { FilesModule } from '@app/media/files/files-module';
import type { ViewerEntry } from '@app/media/viewer/viewer-entry';
import { loader } from '@app/widgets/loading/loader';

/** The photos of a problem as slides: those that its package brought, else the server's. */
@Component({
  selector: 'photo-strip',
  template: `
    @if (imgsContainer.value.length) {
      <div #slides class="slides" (scroll)="turned(slides)">
        @for (photo of imgsContainer.value; track $index) {
          <button (click)="openFilePhoto($index)"><img alt="问题照片" [src]="photo.thumb" /></button>
        }
      </div>
      <span class="pager">{{ shown + 1 }}/{{ imgsContainer.value.length }}</span>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
    }
    .slides {
      display: flex;
      overflow-x: auto;
      background: var(--text);
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }
    button {
      flex: 0 0 100%;
      scroll-snap-align: start;
    }
    img {
      display: block;
      width: 100%;
      height: 180px;
      object-fit: contain;
    }
    .pager {
      position: absolute;
      right: 12px;
      bottom: 8px;
      padding: 2px 10px;
      border-radius: 12px;
      background: var(--surface);
      font-size: 14px;
    }
  `,
})
export class PhotoStrip implements OnInit {
  @Input({ required: true }) group!: string;
  @Input({ required: true }) local!: FilesModule;

  /**
   * Counts from 0; the pager adds 1.
   */
  protected shown = 0;
  private readonly sources = inject(AttachmentSources);
  private readonly photos = inject(PhotoService);

  /**
   * Starts as an empty list, because the template reads its length before anything has loaded.
   */
  readonly imgsContainer = loader<ViewerEntry[]>(() => this.getImgs(), []);

  ngOnInit(): void {
    // The inputs are set by now, which they are not in the constructor. A later change of `group`
    // does not start another load here.
    this.imgsContainer.load();
  }

  openFilePhoto(index: number): void {
    this.photos.viewPhoto(this.imgsContainer.value, false, index);
  }

  protected turned({ scrollLeft, clientWidth }: HTMLElement): void {
    // A slide is as wide as the strip, so the quotient is the slide's index. At a width of 375, a
    // scroll of 560 gives 1.49 and index 1, while 570 gives 1.52 and index 2.
    this.shown = Math.round(scrollLeft / clientWidth);
  }

  private getImgs() {
    // The two sources are never mixed: a single local photo is enough to leave the server out. An
    // error from the local source is passed on and does not lead to the server.
    return this.entriesIn(this.sources.local(this.local, false)).pipe(
      concatMap((stored) => (stored.length ? of(stored) : this.entriesIn(this.sources.fileServer()))),
    );
  }

  /**
   * The same source must list the files and form their viewer addresses, hence it is passed in
   * whole.
   */
  private entriesIn(source: AttachmentSource) {
    return source.list(this.group).pipe(
      map((files) =>
        files.map((file) => ({
          thumb: file.url,
          url: source.viewerAddress(file),
          alt: dayjs(file.creationTime).format('YYYY年M月D日'),
        })),
      ),
    );
  }
}
