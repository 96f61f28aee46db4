import { Component, Input, type OnChanges } from '@angular/core';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';

/** Shows the files of all groups that begin with one of the names. That there are none is said once. */
@Component({
  selector: 'group-photos',
  imports: [ImagesCameraComponent],
  template: `
    @for (group of groups; track group) {
      <images-camera
        [class.away]="empty.has(group) && !($first && isEmpty)"
        [group]="group"
        [isView]="true"
        [startWith]="true"
        (imgsContLength)="$event ? empty.delete(group) : empty.add(group)"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
      padding: 8px var(--gap);
      background: var(--surface);
    }
    images-camera.away {
      display: none;
    }
  `,
  host: { '[class.no-photos]': 'isEmpty' },
})
export class GroupPhotos implements OnChanges {
  @Input({ required: true }) groups: string[] = [];

  protected empty = new Set<string>();

  /** Every group has answered that it holds nothing. */
  get isEmpty(): boolean {
    return this.empty.size === this.groups.length;
  }

  ngOnChanges(): void {
    this.empty = new Set(this.groups.filter((group) => this.empty.has(group)));
  }
}
