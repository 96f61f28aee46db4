import {
  Component,
  EventEmitter,
  Input,
  Output,
  ViewChildren,
  inject,
  type OnDestroy,
  type QueryList,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isOnServer } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { AttachmentSources } from '@app/media/files/attachment-sources';
import { PendingUploads } from '@app/media/files/pending-uploads';
import { notDone } from '@app/widgets/loading/not-loaded';

export interface TitledGroup {
  group: string;
  TipsMessage: string;
}

/**
 * Takes attachments for one group, or for each of several under its title. They go to the server at once, and leave it
 * again with the panel unless the host keeps them.
 */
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
export class AttachmentPanel implements OnDestroy {
  /** The groups of photos, each with its title. */
  @Input({ required: true }) fzimglist!: TitledGroup[];
  @Output() readonly counted = new EventEmitter<{ group: string; imageLength: number }>();

  @ViewChildren(ImagesCameraComponent) private readonly lists!: QueryList<ImagesCameraComponent>;
  private readonly kept = new Set<string>();
  /** The ids of those that have come to the server since the panel opened. */
  private readonly arrived = new Set<string>();
  private readonly server = inject(AttachmentSources).fileServer();

  constructor() {
    inject(PendingUploads)
      .arrivals.pipe(takeUntilDestroyed())
      .subscribe(({ id }) => this.arrived.add(id));
  }

  ngOnDestroy(): void {
    for (const file of this.added) this.server.remove(file).subscribe({ error: notDone('照片删除失败') });
  }

  /** What was taken here and is not kept. */
  get added(): FileRecord[] {
    return this.lists
      .filter(({ group }) => !this.kept.has(group!))
      .flatMap(({ imgsContainer }) => imgsContainer.filter((file) => !isOnServer(file) || this.arrived.has(file.id)));
  }

  keep(group: string): void {
    this.kept.add(group);
  }
}
