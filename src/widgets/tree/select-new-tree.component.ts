/*
 * Draws the open columns of a tree and keeps the picks in two places: as `selected` on the records
 * where a column allows several, otherwise in `single`, by column position. The mark, an unpicked
 * name and the event lead to `pick`, which records the choice and calls `open`; the name of a
 * picked item goes straight to `open`. That forgets the single picks further right and has
 * `openBranch` of `ColumnTree` replace those columns with the item's children.
 */
import { SlicePipe } from '@angular/common';
import { Component, Input, type OnChanges, type OnDestroy, type OnInit, type SimpleChanges } from '@angular/core';
import { Velmor } from '@app/core/velmor';
import { ChoiceMark } from '../form/choice-mark.component';
import { MoreRows } from '../loading/more-rows.component';
import { ColumnTree } from './column-tree';
import { FailedBranch } from './failed-branch.component';
import { ItemLabelComponent } from './item-label.component';
import { isEqual, isVisible, type TreeItem } from './select-ctrl';

interface MarkedItem extends TreeItem {
  /** Picked, in a column that allows several picks. */
  selected?: boolean;
  children?: MarkedItem[];
}

/**
 * A tree in columns where whole branches are picked: the page reads `selected` on its own records. The mark picks and
 * unpicks, the name picks or shows the branch again. The event "select-new-item:select" with an id picks that item.
 */
@Component({
  selector: 'select-new-tree',
  imports: [ChoiceMark, FailedBranch, ItemLabelComponent, MoreRows, SlicePipe],
  template: `
    @for (column of lists; track column; let position = $index) {
      <div [class.last]="$last">
        @let items = visibleOf(column);
        @for (item of items | slice: 0 : more.shown; track $index) {
          <div class="row" [class.selected]="isSelected(position, item)" [class.disabled]="isDisabled(position, item)">
            <button class="text" (click)="change(position, item)">
              <item-label [ctrl]="ctrl" [item]="item"></item-label>
            </button>
            @if (ctrl.canSelect?.(item)) {
              <button [attr.aria-label]="item.name" (click)="toggle(position, item)">
                <choice-mark [checked]="isSelected(position, item)" [several]="isMultiple(column)" />
              </button>
            }
          </div>
        }
        <more-rows #more [of]="items.length" />
      </div>
    }
    @if (retry; as askAgain) {
      <failed-branch (retry)="askAgain()" />
    }
  `,
  styles: `
    .row {
      gap: 0;
      padding: 0;
    }
    button {
      display: flex;
      min-height: var(--row);
      align-items: center;
      padding: 10px 12px;
    }
    .text {
      text-align: start;
    }
    .text:not(:last-child) {
      padding-right: 0;
    }
  `,
})
export class SelectNewTreeComponent extends ColumnTree<MarkedItem> implements OnInit, OnChanges, OnDestroy {
  @Input() nodes?: MarkedItem[];

  /** The picks of the columns that allow only one. */
  private single: (MarkedItem | undefined)[] = [];
  private stopListening?: () => void;

  ngOnInit(): void {
    this.stopListening = Velmor.events.on('select-new-item:select', (item) => this.pickById(item?.id), this);
  }

  ngOnChanges({ nodes }: SimpleChanges): void {
    // Only a new `nodes` array takes the tree back to its first column. As `lists` is then another
    // array, `retry` no longer offers a branch that failed before.
    if (nodes && this.nodes) this.lists = [this.nodes];
  }

  ngOnDestroy(): void {
    this.stopListening?.();
  }

  visibleOf(column: MarkedItem[]): MarkedItem[] {
    return column.filter((item) => isVisible(this.ctrl, item));
  }

  isSelected(position: number, item: MarkedItem): boolean {
    // The column decides which of the two stores is read, so `position` must be that of an open
    // column.
    if (this.isMultiple(this.lists[position])) return !!item.selected;
    const chosen = this.single[position];
    return !!chosen && isEqual(this.ctrl, item, chosen);
  }

  isDisabled(position: number, item: MarkedItem): boolean {
    return this.ctrl.isDisabled?.(item, this.isSelected(position, item)) ?? false;
  }

  toggle(position: number, item: MarkedItem): void {
    this.pick(position, item, !this.isSelected(position, item));
  }

  change(position: number, item: MarkedItem): void {
    if (this.isSelected(position, item)) this.open(position, item);
    else this.pick(position, item, true);
  }

  private pickById(id: unknown): void {
    if (!id) return;
    this.lists.forEach((column, position) => {
      // Finds at most one item in a column, and no hidden one. The loose comparison lets the text
      // "7" find the id 7.
      const item = this.visibleOf(column).find((item) => item.id == id);
      if (item) this.pick(position, item, true);
    });
  }

  private pick(position: number, item: MarkedItem, isPicked: boolean): void {
    if (this.isDisabled(position, item)) return;
    // A column with one pick ignores `isPicked`, so a tap on the mark of the chosen item keeps it
    // and shows its branch again.
    if (!this.isMultiple(this.lists[position])) this.single[position] = item;
    else if (isPicked) item.selected = true;
    else unmark(item);
    // Runs after an unpick too, so the next column belongs to the item that was tapped last.
    this.open(position, item);
  }

  private open(position: number, item: MarkedItem): void {
    // A tap in column 1 keeps the picks of columns 0 and 1 and drops those further right, whose
    // columns are about to go. The length may also grow; the empty slots then read as not chosen.
    this.single.length = position + 1;
    this.openBranch(position, item);
  }
}

/**
 * Clears the item and the records below it in `children`. Marks left further down would still be
 * read as picks by the page, although their branch was unpicked.
 */
function unmark(item: MarkedItem): void {
  item.selected = false;
  item.children?.forEach(unmark);
}
