import { Component, Input, type OnChanges } from '@angular/core';
import dayjs from 'dayjs';

/**
 * One step of a history. Entries that stand side by side in an element are joined by a line, which ends at the last.
 * What has the attribute `end` stands at the right of actor and label, all other content below them.
 * The class `divided` rules an entry off from the next, and the style `--accent` colours the accented dot.
 */
@Component({
  selector: 'timeline-entry',
  template: `
    <time>{{ shownTime }}</time>
    <div class="head">
      <span>
        <b>{{ actor }}</b>
        {{ label }}
      </span>
      <ng-content select="[end]"></ng-content>
    </div>
    <ng-content></ng-content>
  `,
  styleUrl: './timeline-entry.component.css',
  host: { '[class.accented]': 'isAccented', '[class.closing]': 'isClosing' },
})
export class TimelineEntry implements OnChanges {
  @Input() time?: string | number | Date | null;
  @Input() timeFormat = 'YYYY-MM-DD HH:mm';
  @Input() actor?: string | null;
  @Input() label?: string | null;
  /** Marks the newest state: `$last` or `$first`. */
  @Input() isAccented = false;
  /** No line leads on from it, even when entries follow. */
  @Input() isClosing = false;

  protected shownTime = '';

  ngOnChanges(): void {
    const time = dayjs(this.time ?? null);
    this.shownTime = time.isValid() ? time.format(this.timeFormat) : '';
  }
}
