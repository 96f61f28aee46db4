import { Component, ElementRef, EventEmitter, Input, Output, inject, type AfterViewInit } from '@angular/core';
import { isEqual, isVisible, type SelectCtrl, type TreeItem } from './select-ctrl';
import { SelectItemComponent } from './select-item.component';

export interface ColumnChange {
  item: TreeItem;
  /** The state that the tap asked for. */
  selected: boolean;
  /** What is chosen in the column now. */
  items: TreeItem[];
}

/** One column of a tree. Changes the list of chosen items that it is given. */
@Component({
  selector: 'select-list',
  imports: [SelectItemComponent],
  template: `
    @for (item of getList(); track $index) {
      <select-item
        [ctrl]="ctrl"
        [item]="item"
        [multiple]="multiple"
        [isSelected]="isSelected(item)"
        (selectedChange)="select(item, $event)"
      ></select-item>
    }
  `,
})
export class SelectListComponent implements AfterViewInit {
  @Input({ required: true }) list!: TreeItem[];
  @Input({ required: true }) ctrl!: SelectCtrl;
  @Input() multiple = false;
  @Output() readonly selectedChange = new EventEmitter<ColumnChange>();
  selectedList: TreeItem[] = [];

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  @Input()
  set selected(items: TreeItem[] | undefined) {
    this.selectedList = items ?? [];
  }

  /** What was chosen before may lie further down. The list of a new page has no height yet. */
  ngAfterViewInit(): void {
    const { host } = this;
    const sizes = new ResizeObserver(() => {
      sizes.disconnect();
      const chosen = host.querySelector<HTMLElement>('.selected');
      if (chosen) host.scrollTop = chosen.offsetTop - host.offsetTop - host.clientHeight / 2;
    });
    sizes.observe(host);
  }

  getList(): TreeItem[] {
    return this.list.filter((item) => isVisible(this.ctrl, item));
  }

  isSelected(item: TreeItem): boolean {
    return this.selectedList.some((chosen) => isEqual(this.ctrl, item, chosen));
  }

  select(item: TreeItem, selected: boolean): void {
    const items = this.selectedList;
    if (!this.multiple) items.splice(0, Infinity, item);
    else if (selected) items.push(item);
    else {
      const position = items.findIndex((chosen) => isEqual(this.ctrl, item, chosen));
      if (position >= 0) items.splice(position, 1);
    }
    items.sort((a, b) => this.list.indexOf(a) - this.list.indexOf(b));
    this.selectedChange.emit({ item, selected, items });
  }
}
