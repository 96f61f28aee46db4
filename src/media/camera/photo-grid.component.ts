/*
 * Lays out the records in `of.imgsContainer` as thumbnails, followed by a cell that calls
 * `of.addPhoto()` unless the widget is view-only. `max` cuts the list: of five files, 3 shows
 * three, while 0, null or no value shows all five. The note appears when listing has failed, or
 * when a view-only widget has no files; an empty widget that can be edited shows just the cell.
 */
import { Component, Input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { SlicePipe } from '@angular/common';
import type { AttachmentWidget, Done } from './attachment-widget';
import { PhotoThumbComponent } from './photo-thumb.component';

/** The thumbnails of an attachment widget, and the cell that takes another photo. */
@Component({
  selector: 'photo-grid',
  imports: [IonIcon, PhotoThumbComponent, SlicePipe],
  template: `
    @for (file of of.imgsContainer | slice: 0 : max || undefined; track file.id) {
      <photo-thumb [of]="of" [file]="file"></photo-thumb>
    }
    @if (!of.isView) {
      <button class="add" (click)="of.addPhoto()">
        <ion-icon name="qv-camera"></ion-icon>
        {{ of.addLabel ?? '拍照' }}
      </button>
    }
    @if (of.isListingFailed || (of.isView && !of.imgsContainer.length)) {
      <p>{{ of.emptyNote }}</p>
    }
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
    p {
      margin: 8px 0;
      color: var(--text-soft);
      font-size: 15px;
    }
  `,
})
export class PhotoGridComponent {
  /**
   * The whole widget is handed on to each thumbnail, which asks it for the picture and its state.
   */
  @Input({ required: true }) of!: AttachmentWidget & { addPhoto(done?: Done): void; addLabel?: string };
  /** Shows only so many of them. */
  @Input() max?: number | null;
}
