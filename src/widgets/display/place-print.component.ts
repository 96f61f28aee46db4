/*
 * Renders places as buttons, each with a class looked up from its status, and emits the place that
 * is clicked. The emitted object is the element of the list itself, not a copy.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';

interface Place {
  name: string;
  /** How far its acceptance has come. */
  status?: number;
}

/**
 * A status without an entry here, 0 or a missing one included, gets the class "waiting", which has
 * no mark.
 */
const statusClasses: Record<number, string> = { 2: 'pass', 4: 'fail' };

/** Places as chips, coloured and marked by their state. */
@Component({
  selector: 'place-print',
  template: `
    @if (header) {
      <div class="sub-title">{{ header }}</div>
    }
    <div class="chips">
      @for (place of list; track $index) {
        <button class="chip {{ getStatusClass(place.status) }}" (click)="clickItem(place)">{{ place.name }}</button>
      }
    </div>
  `,
  styles: `
    .pass::before {
      content: '✓';
    }
    .fail::before {
      content: '✕';
    }
  `,
})
export class PlacePrintComponent<Item extends Place = Place> {
  @Input() header = '';
  @Input() list: Item[] = [];
  @Output() readonly selected = new EventEmitter<Item>();

  getStatusClass(status = 0): string {
    return statusClasses[status] ?? 'waiting';
  }

  clickItem(place: Item): void {
    this.selected.emit(place);
  }
}
