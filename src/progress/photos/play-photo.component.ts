/*
 * Adapts the shared attachment widget to a list that the host already holds, so nothing is fetched
 * here. The widget works on a copy, and tell carries deletions back to the host's array and
 * reports the current count.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { AttachmentWidget } from '@app/media/camera/attachment-widget';
import type { AttachmentSource } from '@app/media/files/attachment-source';
import { PreloadImageComponent } from '@app/media/viewer/preload-image.component';

/** Photos that the host has listed already. They can be looked at and deleted. */
@Component({
  selector: 'play-photo',
  imports: [PreloadImageComponent],
  template: `
    @for (photo of imgsContainer; track photo.id) {
      <button [attr.aria-label]="photo.name" (click)="playPhoto(photo)">
        <preload-image [src]="pictureOf(photo)" [width]="64" />
      </button>
    } @empty {
      {{ emptyText }}
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
      padding: 12px var(--gap);
      background: var(--surface);
      color: var(--text-soft);
    }
    button {
      overflow: hidden;
      border-radius: 6px;
    }
  `,
})
export class PlayPhotoComponent extends AttachmentWidget {
  /** A photo that is deleted leaves this very list. */
  @Input({ required: true, alias: 'source' }) photos!: FileRecord[];
  @Output() readonly imgsContLength = new EventEmitter<number>();

  override ngOnChanges(): void {
    this.source = this.openSource();
    this.emptyText = '未上传照片';
    // A copy keeps the widget's own list apart from the host's, which changes only in tell.
    this.show([...this.photos]);
    this.tell('listed');
  }

  protected openSource(): AttachmentSource {
    return this.sources.local(this.local!, true);
  }

  protected override tell(event: 'listed' | 'added' | 'deleted'): void {
    const { photos, imgsContainer } = this;
    // Replaces the contents in place: if b is deleted from [a, b, c], the host's same array
    // becomes [a, c]. As the reference stays the same, Angular does not call ngOnChanges for it.
    if (event === 'deleted') photos.splice(0, photos.length, ...imgsContainer);
    this.imgsContLength.emit(imgsContainer.length);
  }
}
