import { Component, EventEmitter, Input, Output } from '@angular/core';

export interface ScopeChoice {
  id: string | number | null;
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
export class ScopeScreenComponent {
  @Input() data?: { title: string; list: ScopeChoice[] };
  @Output() readonly selectComplelted = new EventEmitter<ScopeChoice>();

  itemClick({ id }: ScopeChoice): void {
    for (const item of this.data!.list) {
      item.selected = item.id == id;
      if (item.selected) this.selectComplelted.emit(item);
    }
  }
}
