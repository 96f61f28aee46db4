/*
 * Shows a record's files as thumbnails, except videos still waiting on the phone, which play in
 * place, and lets the user add a photo or a video. Listing, capture and deletion come from the
 * base class; this class picks the source, decides which files play in their cells and keeps those
 * out of the viewer. The host hears the number of files after each change.
 */
import { Component, EventEmitter, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { isOnServer, isVideo } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { PhotoSource } from '@app/platform/camera/photo-source';
import type { AttachmentSource } from '../files/attachment-source';
import { AttachmentWidget } from './attachment-widget';
import { PhotoThumbComponent } from './photo-thumb.component';
import { VideoListComponent } from './video-list.component';

/** The photos of a record, and its videos, which play in their cells. */
@Component({
  selector: 'record-camera',
  imports: [IonIcon, PhotoThumbComponent, VideoListComponent],
  template: `
    @for (file of imgsContainer; track file.id) {
      @if (isClip(file)) {
        <video-list #clip [src]="file.url!" (click)="clip.start()"></video-list>
      } @else {
        <photo-thumb [of]="this" [file]="file"></photo-thumb>
      }
    }
    <button aria-label="拍照或视频" (click)="addPhoto()"><ion-icon name="qv-camera"></ion-icon></button>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
    }
    button {
      width: 64px;
      height: 64px;
      border: 1px solid var(--line);
      border-radius: 6px;
      background: var(--page);
      color: var(--text-soft);
      font-size: 26px;
    }
  `,
})
export class CameraComponent extends AttachmentWidget {
  /** How many files there are. */
  @Output() readonly imgsContLength = new EventEmitter<number>();

  addPhoto(): void {
    const choices = [
      { text: '拍照', value: PhotoSource.Camera },
      { text: '视频', value: PhotoSource.Video },
    ];
    this.dialogs.choose(choices, '拍照或视频').subscribe((source) => this.capture(source, { maxSeconds: 0 }));
  }

  /** The server's videos open in the viewer, like photos; one that has not reached it can be sent again, like them. */
  isClip(file: FileRecord): boolean {
    return isVideo(file) && !isOnServer(file) && !this.isFailed(file);
  }

  /**
   * Clips are left out before the position is computed, so the viewer's index and its delete
   * callback refer to the same shortened list. With a clip and photos p1 and p2, a tap on p2 opens
   * index 1, not 2.
   */
  override playPhoto(file?: FileRecord | null, event?: Event): void {
    event?.stopPropagation();
    this.viewPhotos(
      this.imgsContainer.filter((one) => !this.isClip(one)),
      file,
    );
  }

  protected openSource(): AttachmentSource {
    return this.local ? this.sources.local(this.local, true) : this.sources.fileServer();
  }

  /**
   * The event makes no difference here. Deleting one of three files emits 2 at once, and the
   * listing that follows emits again after its quiet time.
   */
  protected override tell(): void {
    this.imgsContLength.emit(this.imgsContainer.length);
  }
}
