/*
 * Marks the records whose id matches the earlier choice, then moves the mark to the tapped record
 * and closes with it. The marks are written on the objects in `items` themselves, not on copies.
 */
import { Component, type OnInit } from '@angular/core';
import { ChoiceMark } from '../form/choice-mark.component';
import type { SelectableItem } from '../picker/selectable-item.model';

/** For `Dialogs.popover`: answers the record that is tapped. */
@Component({
  selector: 'choice-popover',
  imports: [ChoiceMark],
  template: `
    <div class="list">
      @for (entry of items; track $index) {
        <button class="row" [class.selected]="entry.checked" (click)="choose(entry)">
          <span class="text">{{ entry.name }}</span>
          <choice-mark [checked]="entry.checked" />
        </button>
      }
    </div>
  `,
  styleUrl: './popover.css',
})
export class ChoicePopoverPage implements OnInit {
  items: SelectableItem[] = [];
  /** The record chosen before. */
  item?: { id: SelectableItem['id'] };
  close!: (answer?: SelectableItem) => void;

  ngOnInit(): void {
    // The loose `==` lets an id 7 match "7". Marks left from an earlier use are overwritten too.
    for (const entry of this.items) entry.checked = entry.id == this.item?.id;
  }

  choose(chosen: SelectableItem): void {
    // Compares objects, not ids, so of two records with one id just the tapped one stays marked.
    for (const entry of this.items) entry.checked = entry === chosen;
    this.close(chosen);
  }
}
