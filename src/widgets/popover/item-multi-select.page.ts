/*
 * Lets several records be checked and keeps them in the order of their choice. The marks on the
 * records drive the display, `selected` is the answer, and `choose` changes both together, so a
 * choice has to go through it. The template holds the limit: while `isFull`, unchecked rows are
 * disabled and checked ones stay active, so that a place can be freed.
 */
import { Component, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ChoiceMark } from '../form/choice-mark.component';
import type { SelectableItem } from '../picker/selectable-item.model';

const MOST = 4;

/** For `Dialogs.popover`: answers up to four records, in the order in which they were chosen. */
@Component({
  selector: 'item-multi-select',
  imports: [ChoiceMark, IonButton],
  template: `
    <div class="list">
      @for (entry of items; track $index) {
        <button
          class="row"
          [class.selected]="entry.checked"
          [class.disabled]="isFull && !entry.checked"
          [disabled]="isFull && !entry.checked"
          (click)="choose(entry)"
        >
          <span class="text">{{ entry.name }}</span>
          <choice-mark [checked]="entry.checked" [several]="true" />
        </button>
      }
    </div>
    <ion-button expand="full" fill="clear" (click)="dismiss()">确定</ion-button>
  `,
  styleUrl: './popover.css',
})
export class ItemMultiSelectPage implements OnInit {
  items: SelectableItem[] = [];
  /** The records chosen before. */
  item?: { id: SelectableItem['id'] }[];
  close!: (answer?: SelectableItem[]) => void;
  selected: SelectableItem[] = [];

  get isFull(): boolean {
    return this.selected.length >= MOST;
  }

  ngOnInit(): void {
    // Old marks go first, because `choose` flips a mark and would take a leftover one away.
    for (const entry of this.items) entry.checked = false;
    for (const { id } of this.item ?? []) {
      const entry = this.items.find((other) => other.id == id);
      // An id that is no longer offered is skipped. One that is named twice counts once; a second
      // `choose` would uncheck it again.
      if (entry && !entry.checked) this.choose(entry);
    }
  }

  choose(entry: SelectableItem): void {
    entry.checked = !entry.checked;
    // A record that is unchecked and checked again moves to the end: A, B, C becomes B, C, A.
    this.selected = entry.checked ? [...this.selected, entry] : this.selected.filter((other) => other !== entry);
  }

  dismiss(): void {
    this.close(this.selected);
  }
}
