/*
 * Puts two cameras for the same group of photos under one label, the upper one for viewing only,
 * and passes on the count of each separately. The upper one is hidden while it holds no photos,
 * but it is still created: its own `imgsContainer` decides whether it shows, so leaving it out
 * would keep it from ever appearing.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import type { LocalMaterial } from '../store/local-material';

/** The photos of a group: those that the server has, and below them those that are taken now. */
@Component({
  selector: 'photo-pair',
  imports: [RemarkImagesCameraComponent],
  template: `
    <div class="field stacked">
      <span>{{ label }}</span>
      <div>
        <div class="stored" [hidden]="!stored.imgsContainer.length">
          <images-camera #stored [group]="group" [isView]="true" (imgsContLength)="storedCount.emit($event)" />
        </div>
        <images-camera
          [group]="group"
          [local]="local"
          [sourceType]="sourceType"
          [remark]="remark"
          (imgsContLength)="newCount.emit($event)"
        />
      </div>
    </div>
  `,
  styles: `
    .stored {
      margin-bottom: 8px;
    }
  `,
})
export class PhotoPair {
  @Input({ required: true }) label!: string;
  @Input({ required: true }) group!: string;
  /**
   * This, `sourceType` and `remark` go only to the lower camera; the upper one gets no more than
   * the group.
   */
  @Input({ required: true }) local!: LocalMaterial;
  @Input({ required: true }) sourceType!: number;
  @Input({ required: true }) remark!: string;
  @Output() readonly storedCount = new EventEmitter<number>();
  @Output() readonly newCount = new EventEmitter<number>();
}
