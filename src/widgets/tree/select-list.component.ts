/*
 * Shows the visible items of one column and keeps the picks in `selectedList`. Taps and the event
 * both end in `select`, which edits that array in place, puts it in column order and then emits
 * it, so a parent that passed the array in already holds the new picks when the event arrives.
 */
import { SlicePipe } from '@angular/common';
import { Component, EventEmitter, Input, Output, type OnInit } from '@angular/core';
import { listen } from '../listen';
import { MoreRows } from '../loading/more-rows.component';
import { RowsAbove } from '../loading/rows-above.component';
import { isEqual, isVisible, type SelectCtrl, type TreeItem } from './select-ctrl';
import { SelectItemComponent } from './select-item.component';

export interface ColumnChange {
  item: TreeItem;
  /** The state that the tap asked for. */
  selected: boolean;
  /** What is chosen in the column now. */
  items: TreeItem[];
}

/**
 * One column of a tree. Changes the list of chosen items that it is given. The event "select-item:select" with an id
 * chooses that item as a tap would.
 */
@Component({
  selector: 'select-list',
  imports: [MoreRows, RowsAbove, SelectItemComponent, SlicePipe],
  template: `
    @let items = getList();
    <rows-above #above [chosen]="chosen" />
    <div class="list">
      @for (item of items | slice: above.start : above.first + more.shown; track item) {
        <select-item
          [ctrl]="ctrl"
          [item]="item"
          [multiple]="multiple"
          [isSelected]="isSelected(item)"
          (selectedChange)="select(item, $event)"
        ></select-item>
      }
    </div>
    <more-rows #more [of]="items.length - above.first" />
  `,
})
export class SelectListComponent implements OnInit {
  @Input({ required: true }) list!: TreeItem[];
  @Input({ required: true }) ctrl!: SelectCtrl;
  @Input() multiple = false;
  @Output() readonly selectedChange = new EventEmitter<ColumnChange>();
  selectedList: TreeItem[] = [];
  /** What was chosen before may lie further down. */
  protected chosen = -1;

  @Input()
  set selected(items: TreeItem[] | undefined) {
    // Kept by reference, so `select` writes into the parent's own array. When none is given, the
    // picks reach the parent only through `selectedChange`.
    this.selectedList = items ?? [];
  }

  constructor() {
    listen('select-item:select', (payload) => this.selectById(payload?.id));
  }

  ngOnInit(): void {
    // Looked up once, at the start, and counted among the visible items, because the template
    // slices those. It stays -1 when nothing is chosen.
    this.chosen = this.getList().findIndex((item) => this.isSelected(item));
  }

  getList(): TreeItem[] {
    return this.list.filter((item) => isVisible(this.ctrl, item));
  }

  isSelected(item: TreeItem): boolean {
    return this.selectedList.some((chosen) => isEqual(this.ctrl, item, chosen));
  }

  select(item: TreeItem, selected: boolean): void {
    const items = this.selectedList;
    // A column with one pick ignores `selected`: a second tap on the chosen item keeps it and
    // emits again.
    if (!this.multiple) items.splice(0, Infinity, item);
    else if (selected) items.push(item);
    else {
      // Compared with `isEqual`, because the chosen record may be another object with the same id.
      const position = items.findIndex((chosen) => isEqual(this.ctrl, item, chosen));
      if (position >= 0) items.splice(position, 1);
    }
    // Picks follow the order of the column and not of the taps: the third item and then the first
    // gives first, third. A pick that is not the same object as in `list` has index -1 and goes to
    // the front.
    items.sort((a, b) => this.list.indexOf(a) - this.list.indexOf(b));
    this.selectedChange.emit({ item, selected, items });
  }

  private selectById(id?: TreeItem['id']): void {
    // The loose comparison lets the text "7" find the id 7. Disabled items are passed over here
    // because `select` itself does not ask.
    for (const item of id ? this.getList() : [])
      if (item.id == id && !this.ctrl.isDisabled?.(item, this.isSelected(item))) this.select(item, true);
  }
}
