/*
 * Lists groups with their buildings beneath them and answers with the row that is tapped.
 * `ngOnInit` marks the row chosen before, and `itemSelected` closes the popover with the value of
 * the row and that of its group.
 */
import { Component, type OnInit } from '@angular/core';

export interface SelectItem {
  value: string | number;
  label: string;
  /**
   * Worked out in `ngOnInit`; a value given by the opener is overwritten.
   */
  check?: boolean;
}

export interface SelectGroup extends SelectItem {
  /** Its buildings. */
  build?: SelectItem[];
}

export interface SelectedItem {
  /** The value of the group. */
  pid: SelectItem['value'];
  name: string;
  id: SelectItem['value'];
  /** True for a building, false for the group itself. */
  type: boolean;
}

/** For `Dialogs.popover`: answers the group, or the building of a group, that is tapped. */
@Component({
  selector: 'item-select-popover',
  template: `
    <div class="list">
      @for (group of data; track $index) {
        <button
          class="row"
          [class.selected]="group.check"
          [attr.aria-current]="group.check"
          (click)="itemSelected(group, group, false)"
        >
          {{ group.label }}
        </button>
        @for (item of group.build; track $index) {
          <button
            class="row below"
            [class.selected]="item.check"
            [attr.aria-current]="item.check"
            (click)="itemSelected(group, item, true)"
          >
            {{ item.label }}
          </button>
        }
      }
    </div>
  `,
  styleUrl: '../../../widgets/popover/popover.css',
  styles: `
    .below {
      padding-left: calc(2 * var(--gap));
    }
  `,
})
export class ItemSelectPopover implements OnInit {
  data: SelectGroup[] = [];
  /** The value chosen before. */
  id?: SelectItem['value'];
  /**
   * Supplied by the opener, like `data` and `id`; the answer is optional in its type.
   */
  close!: (answer?: SelectedItem) => void;

  ngOnInit(): void {
    // Groups and buildings are checked in one pass, and the mark is written into the objects of
    // the opener. The loose `==` lets the number 7 match the string "7". Without an id nothing is
    // marked, not even an item that has no value.
    for (const item of this.data.flatMap((group) => [group, ...(group.build ?? [])]))
      item.check = this.id != null && item.value == this.id;
  }

  itemSelected(group: SelectGroup, { label, value }: SelectItem, type: boolean): void {
    // A tap on a group passes it as the item too, so `pid` and `id` are then equal. For a
    // building, `pid` tells which group it was listed under.
    this.close({ pid: group.value, name: label, id: value, type });
  }
}
