import { Component, type OnInit } from '@angular/core';

export interface ProgressItem {
  id: string;
  name: string;
  checked?: boolean;
  check?: boolean;
}

/** For `Dialogs.popover`: highlights the item that was chosen before, and answers the one that is tapped. */
@Component({
  selector: 'progress-item-select',
  templateUrl: './progress-item-list.html',
  styleUrl: '../../widgets/popover/popover.css',
})
export class ProgressItemSelectPage implements OnInit {
  items: ProgressItem[] = [];
  item?: Pick<ProgressItem, 'id'>;
  close!: (answer?: ProgressItem) => void;

  protected readonly flag: 'checked' | 'check' = 'checked';

  ngOnInit(): void {
    for (const entry of this.items) entry[this.flag] = entry.id === this.item?.id;
  }

  itemSelected(item: ProgressItem): void {
    this.close(item);
  }
}
