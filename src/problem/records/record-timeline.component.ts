import { Component, Input } from '@angular/core';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import type { FilesModule } from '@app/media/files/files-module';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';
import type { RecordLine } from './record-line';

/** The history of a problem with the values, photos and remark of each step. */
@Component({
  selector: 'record-timeline',
  imports: [RemarkImagesCameraComponent, TimelineEntry],
  template: `
    @for (line of lines; track $index) {
      <timeline-entry
        [class.divided]="isDivided && !$last"
        [time]="line.time"
        [actor]="line.actor"
        [label]="line.label"
        [isAccented]="$last"
        [isClosing]="line.isClosing"
      >
        @if (line.values) {
          <p>{{ line.values }}</p>
        }
        @if (line.group) {
          <images-camera [group]="line.group" [local]="local" [isView]="true" />
        }
        @if (line.remark) {
          <p>备注：{{ line.remark }}</p>
        }
      </timeline-entry>
    }
  `,
  styles: `
    :host {
      display: block;
      background: var(--surface);
    }
  `,
})
export class RecordTimeline {
  @Input({ required: true }) lines!: RecordLine[];
  @Input() isDivided = false;
  /** Holds the photos on the phone; without it they come from the server. */
  @Input() local?: FilesModule;
}
