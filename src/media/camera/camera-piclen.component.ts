import { Component, Input, type SimpleChanges } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { PhotoSource } from '@app/platform/camera/photo-source';
import type { AttachmentSource } from '../files/attachment-source';
import { AttachmentWidget, type Done } from './attachment-widget';

/** The number of photos of one measured value, and a button that takes another one. Its content follows them. */
@Component({
  selector: 'camera-piclen',
  imports: [IonIcon],
  template: `
    @if (imgsContainer.length) {
      <button aria-label="查看照片" (click)="open(failed ?? imgsContainer[0], $event)">
        <span class="count">{{ imgsContainer.length }}</span>
      </button>
    }
    <button aria-label="拍照" (click)="addPhoto($event)"><ion-icon name="qv-camera"></ion-icon></button>
    <ng-content></ng-content>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: flex-end;
    }
    button {
      min-width: 44px;
      height: 44px;
      color: var(--primary);
    }
    ion-icon {
      font-size: 24px;
    }
  `,
})
export class CameraPiclenComponent extends AttachmentWidget {
  /** Opens the camera once, each time it turns true, when the group has no photo yet. */
  @Input() autoTake = false;

  private isDue = false;

  override ngOnChanges(changes?: SimpleChanges): void {
    if (changes?.['autoTake']) this.isDue = this.autoTake;
    super.ngOnChanges();
  }

  addPhoto(event?: Event | null, done?: Done): void {
    event?.stopPropagation();
    this.capture(PhotoSource.Camera, undefined, done);
  }

  /** The photos of a value share its note. */
  protected override completion(): (file: FileRecord) => FileRecord {
    const remark = this.imgsContainer[0]?.remark;
    return (file) => ({ ...file, remark });
  }

  protected openSource(): AttachmentSource {
    return this.local ? this.sources.local(this.local, !this.isView) : this.sources.fileServer();
  }

  protected override show(files: FileRecord[]): void {
    super.show(files);
    const isDue = this.isDue && this.local && !files.length && !this.filePhoto.isTaking;
    this.isDue = false;
    if (isDue) this.addPhoto();
  }
}
