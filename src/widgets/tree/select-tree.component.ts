import { Component, EventEmitter, Input, Output, type OnChanges, type SimpleChanges } from '@angular/core';
import { Velmor } from '@app/core/velmor';
import { ColumnTree } from './column-tree';
import { FailedBranch } from './failed-branch.component';
import { childrenOf, type TreeItem, type TreeSelection } from './select-ctrl';
import { SelectListComponent, type ColumnChange } from './select-list.component';

/**
 * Picks from a tree. Shares one selection with the page, `[(selected)]`, and changes it in place. Fills the height that
 * it is given.
 */
@Component({
  selector: 'select-tree',
  imports: [FailedBranch, SelectListComponent],
  template: `
    @for (column of lists; track column) {
      <select-list
        [class.halfmore]="halfFlag"
        [class.last]="$last"
        [list]="column"
        [ctrl]="ctrl"
        [multiple]="isMultiple(column)"
        [selected]="selected[$index]"
        (selectedChange)="choose($index, $event)"
      ></select-list>
    }
    @if (retry; as askAgain) {
      <failed-branch (retry)="askAgain()" />
    }
  `,
  styles: `
    .halfmore {
      flex-basis: 50.1%;
    }
  `,
})
export class SelectTreeComponent extends ColumnTree implements OnChanges {
  /** The first column. A new list closes the others. */
  @Input() nodes?: TreeItem[];
  /** Wide columns: two fit side by side. */
  @Input() halfFlag = false;
  /** Also reports a selection that the page has set. */
  @Output() readonly selectedChange = new EventEmitter<TreeSelection>();
  /** Only what the user has tapped. */
  @Output() readonly tapped = new EventEmitter<TreeSelection>();

  private selection: TreeSelection = [];
  private isOther = false;

  @Input()
  get selected(): TreeSelection {
    return this.selection;
  }
  /** What the page only hands back, as it was or copied, is no news. */
  set selected(selection: TreeSelection | undefined) {
    this.isOther = !isSame(this.selection, selection ?? []);
    this.selection = selection ?? [];
  }

  ngOnChanges({ nodes, lists, selected }: SimpleChanges): void {
    if (nodes && this.nodes) this.lists = this.nodes.length ? [this.nodes] : [];
    const isOther = selected && this.isOther;
    // The page can't take the answer while it is being drawn.
    if (isOther && selected.currentValue) queueMicrotask(() => this.selectedChange.emit(this.selection));
    if (isOther || lists || nodes) this.openPath(++this.taps);
  }

  choose(position: number, { item, items }: ColumnChange): void {
    this.selection.splice(position, Infinity, items);
    this.openBranch(position, item);
    this.selectedChange.emit(this.selection);
    this.tapped.emit(this.selection);
  }

  /** Opens the columns that lead to what is chosen. */
  private openPath(tap: number, position = 0, parent?: TreeItem): void {
    const chosen = this.selection[position]?.[0];
    if (!chosen || tap !== this.taps) return;
    const goOn = () => {
      const item = this.lists[position].find(({ id }) => id == chosen.id);
      this.openPath(tap, position + 1, item);
    };
    if (this.lists[position]) return goOn();
    if (!parent) return;
    childrenOf(this.ctrl, parent).subscribe({
      next: (children) => {
        const column = children?.length ? children : parent.children;
        if (!column || tap !== this.taps) return;
        this.openColumn(column);
        goOn();
      },
      error: Velmor.error(),
    });
  }
}

function isSame(selection: TreeSelection, other: TreeSelection): boolean {
  return (
    selection.length === other.length &&
    selection.every((chosen, i) => chosen.length === other[i].length && chosen.every((item, j) => item === other[i][j]))
  );
}
