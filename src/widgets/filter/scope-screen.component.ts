/*
 * Draws a list of choices as chips and keeps the mark in the `selected` flags of the items it was
 * given, so the page can read the choice from its own record or wait for the event.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';

export interface ScopeChoice<Id = string | number> {
  id: Id;
  name: string;
  selected?: boolean;
}

/** A block of a filter page: one of a few choices. Marks the choice in the page's record. */
@Component({
  selector: 'scope-screen',
  template: `
    @if (data) {
      <div class="sub-title">{{ data.title }}</div>
      <div class="chips four">
        @for (item of data.list; track $index) {
          <button class="chip" [class.selected]="item.selected" (click)="itemClick(item)">{{ item.name }}</button>
        }
      </div>
    }
  `,
})
export class ScopeScreenComponent<Id = string | number> {
  @Input() data?: { title: string; list: ScopeChoice<Id>[] };
  @Output() readonly selectComplelted = new EventEmitter<ScopeChoice<Id>>();

  itemClick({ id }: ScopeChoice<Id>): void {
    for (const item of this.data!.list) {
      // Compares loosely, so "2" and 2 are the same id. The event goes out inside the loop, when
      // later items still have their old marks.
      item.selected = item.id == id;
      if (item.selected) this.selectComplelted.emit(item);
    }
  }
}
