import { Component, EventEmitter, Input, Output } from '@angular/core';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';

export interface TitledGroup {
  group: string;
  TipsMessage: string;
}

/** Takes attachments for one group, or for each of several under its title. */
@Component({
  selector: 'attachment-panel',
  imports: [ImagesCameraComponent],
  template: `
    @for (entry of fzimglist; track entry.group) {
      @if (fzimglist.length > 1) {
        <div class="title">{{ entry.TipsMessage }}</div>
      }
      <images-camera
        [group]="entry.group"
        (imgsContLength)="counted.emit({ group: entry.group, imageLength: $event })"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      padding: 10px var(--gap);
      background: var(--surface);
    }
    .title {
      font-size: 15px;
      line-height: 30px;
    }
  `,
})
export class AttachmentPanel {
  @Input({ required: true }) fzimglist!: TitledGroup[];
  @Output() readonly counted = new EventEmitter<{ group: string; imageLength: number }>();
}
